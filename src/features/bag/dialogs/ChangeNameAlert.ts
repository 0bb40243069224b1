import { notices } from '../../../core/notices';
import { Lang } from '../../../core/texts/Lang';
import { BaseView } from '../../../core/windows/BaseView';
import { UI_ChangeGuildname } from '../../../gen/Bag';
import { ItemService } from '../../../model/item/ItemService';
import { RoleModel } from '../../../model/role/RoleModel';
import { GuildServer } from '../../social/guild/GuildServer';

const FORBIDDEN = /[`~!@#$%^&*()_+<>?:"{},./;'[\]]/;
const LONGEST = 6;

/** Whose name: what the dialog says, and the keys under which refusals stand. */
const KINDS = [
  { title: '修改公会名', prompt: '请输入新公会名', error: 'guild_chanage_err' },
  { title: '修改名字', prompt: '请输入新名字', error: 'player_chanage_err' },
] as const;
const ROLE = 1;

/** Takes a new name for the guild or the role; it stays until the server accepts one. */
export class ChangeNameAlert extends BaseView<UI_ChangeGuildname> {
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
    this.view.m_titleTxt.text = this.view.m_name.prompt = kind.prompt;
  }

  private onSure(): void {
    const name = this.view.m_name.text;
    const refusal = this.refusalOf(name);
    if (refusal) {
      notices.tip(Lang.get(refusal));
      return;
    }
    if (this._type === ROLE) ItemService.ins().renamePlayer(name);
    else GuildServer.ins().renameGuild(name);
  }

  private refusalOf(name: string): string {
    const { error } = KINDS[this._type];
    if (name === '') return 'name_err';
    if (FORBIDDEN.test(name)) return `${error}3`;
    if (name.length > LONGEST) return `${error}2`;
    return this._type === ROLE && name === RoleModel.ins().info.name ? `${error}4` : '';
  }
}
