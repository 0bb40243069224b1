import { notices } from '../../../core/notices';
import { Lang } from '../../../core/texts/Lang';
import { BaseView } from '../../../core/windows/BaseView';
import { UI_ChangeGuildname } from '../../../gen/Bag';
import { ItemService } from '../../../model/item/ItemService';
import { RoleModel } from '../../../model/role/RoleModel';
import { GuildServer } from '../../social/guild/GuildServer';

/** Characters that names can't contain. */
const FORBIDDEN = /[`~!@#$%^&*()_+<>?:"{},./;'[\]]/;
/** The highest number of characters in a name. */
const LONGEST = 6;

/** The texts for the name of the guild and for that of the player. `error` begins the keys of the error texts. */
const KINDS = [
  { title: '修改公会名', prompt: '请输入新公会名', error: 'guild_chanage_err' },
  { title: '修改名字', prompt: '请输入新名字', error: 'player_chanage_err' },
] as const;
/** Index in `KINDS` of the player's name. */
const PLAYER = 1;

/**
 * The window in which the player changes his own name or that of his guild. It stays open until the server accepts the
 * name.
 */
export class ChangeNameAlert extends BaseView<UI_ChangeGuildname> {
  /** Index in `KINDS`; −1 until `setType` is called. */
  private _type = -1;

  constructor() {
    super(UI_ChangeGuildname);
    this.modal = true;
    this.isClearRes = false;
    this.center(true);
  }

  override InitUI(): void {
    this.view.m_name.text = '';
    this.view.m_getbtn.onClick(this, this.onSure);
    this.fill();
  }

  setType(type: number): void {
    this._type = type;
    if (this.view) this.fill();
  }

  override onHide(): void {
    this.view.m_name.text = '';
  }

  private fill(): void {
    const kind = KINDS[this._type];
    if (!kind) return;
    this.view.m_frame.text = kind.title;
    this.view.m_titleTxt.text = kind.prompt;
    this.view.m_name.prompt = kind.prompt;
  }

  private onSure(): void {
    const name = this.view.m_name.text;
    const error = this.findError(name);
    if (error) notices.tip(Lang.get(error));
    else if (this._type === PLAYER) ItemService.ins().renamePlayer(name);
    else GuildServer.ins().renameGuild(name);
  }

  /** The key of a text that says why the name isn't allowed; empty for an allowed name. */
  private findError(name: string): string {
    const { error } = KINDS[this._type];
    if (name === '') return 'name_err';
    if (FORBIDDEN.test(name)) return `${error}3`;
    if (name.length > LONGEST) return `${error}2`;
    const isUnchanged = this._type === PLAYER && name === RoleModel.ins().info.name;
    return isUnchanged ? `${error}4` : '';
  }
}
