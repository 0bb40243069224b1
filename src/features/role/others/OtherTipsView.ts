import { ConfigData } from '../../../core/ConfigData';
import { ChatStart } from '../../../core/enums';
import { operationEvents } from '../../../core/events/operationEvents';
import { GConst } from '../../../core/GConst';
import { eventName } from '../../../core/Observer';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { ResUrl } from '../../../core/ResUrl';
import { registries } from '../../../core/registries';
import { BaseView } from '../../../core/windows/BaseView';
import { WindowManager } from '../../../core/windows/WindowManager';
import { type PointerInfo, Stage } from '../../../engine';
import type { BuffEntry } from '../../../figures/records';
import type { ScenePlayerPro } from '../../../figures/records/ScenePlayerPro';
import { OtherRoleBinder, type UI_BuffItem, UI_OtherTipsView } from '../../../gen/OtherRole';
import { RoleModel } from '../../../model/role/RoleModel';
import { SkillEvent } from '../../../model/skill/SkillEvent';
import { TeamModel } from '../../../model/team/TeamModel';
import { BossBloodEvent } from '../../../play/battle/BossBloodEvent';
import { TargetSelectManager } from '../../../play/target/TargetSelectManager';
import { BossBuffTips } from '../../../ui/buffs/BossBuffTips';
import { showHead } from '../../../ui/exhibits/playerHead';
import { choices } from '../../../ui/menus/choices';
import { OperateMenuView } from '../../../ui/menus/OperateMenuView';
import { PopMenuManager } from '../../../ui/menus/PopMenuManager';
import { BaseSceneManager } from '../../../world/BaseSceneManager';
import { SceneEvent } from '../../../world/events';
import { lead } from '../../../world/lead';
import { FriendModel } from '../../social/friends/FriendModel';
import { FriendService } from '../../social/friends/FriendService';

const OtherRoleEvent = {
  UPDATE_OTHER_ROLE_INFO:
    eventName<[id: number, hp: number, maxhp: number, maxmp: number, mp: number]>('update_other_role_info'),
};

/** What the menu offers in this order, by the keys of the menus of players. */
const Choice = { view: 2, chat: 1, befriend: 3, invite: 11 } as const;

/** The small card of the player who is the target. */
export class OtherTipsView extends BaseView<UI_OtherTipsView> {
  declare data: ScenePlayerPro;
  private otherId = 0;
  private otherName = '';
  private buffList: BuffEntry[] = [];
  private menu: OperateMenuView | null = null;
  private readonly buffTips = new BossBuffTips();

  constructor() {
    super(UI_OtherTipsView);
    OtherRoleBinder.bindAll();
  }

  override InitUI(): void {
    const { view } = this;
    this.setDragArea(view);
    view.m_group.onClick(this, this.openMenu);
    view.m_btnCha.onClick(this, this.look);
    view.m_btnLiao.onClick(this, this.chat);
    view.m_btnYou.onClick(this, () => FriendService.ins().reqFriendAdd(this.otherName, this.otherId));
    view.m_btnClose.onClick(this, this.hide);
    view.m_list.onClick(this, () => this.buffTips.showUnder(view.m_list, this.buffList));
    view.m_list.itemRenderer = (i, cell) => {
      const [id] = this.buffList[i];
      const { display } = ConfigData.ins().Buff[id];
      (cell as UI_BuffItem).m_icon.url = ResUrl.getBuffUrl(display);
    };
  }

  override onShown(): void {
    const { scope } = this;
    scope.on(OtherRoleEvent.UPDATE_OTHER_ROLE_INFO, this.showHealth);
    scope.on(BossBloodEvent.UPDATE_MONSTER_HP, this.showHealth);
    scope.on(SkillEvent.BUFF_ALL_UPDATE, this.showBuffs);
    scope.on(operationEvents.REMOVE_MONSTER, ([, id]) => {
      if (id === this.otherId) this.visible = false;
    });
    scope.on(SceneEvent.GET_OBJ_APPEAR, ({ id }) => this.onAppear(id));
    scope.on(SceneEvent.GET_OBJ_DEADED, (...[id]) => {
      if (id === this.otherId) this.hide();
    });
  }

  override onUpdate(): void {
    const { data, view } = this;
    if (!data) return;
    // The target before may have gone out of view.
    this.visible = true;
    this.otherId = data.id;
    this.otherName = data.name;
    this.setXY(Stage.width / 2 - 100, 30);
    view.m_txtLevel.text = `${data.level}级`;
    view.m_txtName.text = data.name;
    showHead(view.m_imgIcon, { job: data.job });
    this.showBars(data.hp, data.maxhp, data.mp, data.maxmp);
    this.showBuffs();
  }

  override onHide(): void {
    TargetSelectManager.ins().lock(this.otherId, false);
    this.menu?.hideImmediately();
  }

  private get target(): ScenePlayerPro | null {
    return (BaseSceneManager.assets.getAvatarFight(this.otherId)?.info as ScenePlayerPro | undefined) ?? null;
  }

  private onAppear(id: number): void {
    if (id !== this.otherId) return;
    this.visible = true;
    if (lead.type === null) TargetSelectManager.ins().lock(id, true);
  }

  private showHealth(id: number, hp: number, maxhp: number, maxmp: number, mp: number): void {
    if (id !== this.otherId) return;
    const { target } = this;
    if (!target) return;
    this.view.m_txtLevel.text = `${target.level}级`;
    this.showBars(hp, maxhp, mp || 0, maxmp);
    this.showBuffs();
  }

  private showBars(hp: number, maxhp: number, mp: number, maxmp: number): void {
    const { m_pbHp, m_pbMp } = this.view;
    m_pbHp.max = maxhp;
    m_pbHp.value = hp;
    m_pbMp.max = maxmp;
    m_pbMp.value = mp;
  }

  private showBuffs(): void {
    const isShown = ([id]: BuffEntry) => (ConfigData.ins().Buff[id]?.display ?? 0) !== 0;
    this.buffList = [...(this.target?.buffList ?? [])].filter(isShown);
    this.view.m_list.numItems = this.buffList.length;
  }

  private look(): void {
    WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_CHECH_PLAYER);
    const { otherId: id, otherName: name } = this;
    ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_CHECH_PLAYER, { id, name });
  }

  private chat(): void {
    const { windows } = registries;
    if (windows.get(GConst.WINDOW_MODULE_EMAIL)) {
      WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_EMAIL);
      WindowManager.ins().openWindow(GConst.WINDOW_MODULE_EMAIL, [1, 1, this.data]);
      return;
    }
    // Until there are friends' pages, whispers go through the chat.
    const whisper = [ChatStart.Whisper, this.otherId, this.otherName];
    WindowManager.ins().openWindow(GConst.WINDOW_MODULE_CHAT, whisper);
  }

  /** A second click closes the menu. */
  private openMenu({ stageX, stageY }: PointerInfo): void {
    this.menu ??= new OperateMenuView();
    if (this.menu.isShowing) {
      this.menu.hideImmediately();
      return;
    }
    const { info } = RoleModel.ins();
    info.groupid = Math.max(info.groupid, TeamModel.ins().teamId);
    const offers = (key: number) => {
      if (key === Choice.chat) return !FriendModel.ins().hasBlack(this.otherId);
      if (key === Choice.invite) return !this.data.groupid && info.groupid > 0;
      return key === Choice.view || key === Choice.befriend;
    };
    this.menu.onSetList(choices(Object.values(Choice).filter(offers)));
    this.menu.setPos(stageX, stageY);
    PopMenuManager.ins().setdata(this.data);
    this.menu.show();
  }
}
