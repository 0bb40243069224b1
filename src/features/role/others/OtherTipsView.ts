/*
 * Keeps a card on screen for one selected player. `onUpdate` copies the id and name out of `data`,
 * and from then on events are matched against that stored id, so news about other figures is
 * dropped. Health numbers arrive with the events, while level and buffs are read from the player's
 * figure on the map. Losing sight of the player only makes the card invisible, so it can return
 * when he reappears; his death closes it, which also gives up the target lock.
 */
import { ConfigData } from '../../../core/ConfigData';
import { operationEvents } from '../../../core/events/operationEvents';
import { eventName } from '../../../core/Observer';
import { ResUrl } from '../../../core/ResUrl';
import { BaseView } from '../../../core/windows/BaseView';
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
import { inspectPlayer, openPrivateChat } from '../../social/menus/commonActions';

const OtherRoleEvent = {
  UPDATE_OTHER_ROLE_INFO:
    eventName<[id: number, hp: number, maxhp: number, maxmp: number, mp: number]>('update_other_role_info'),
};

/** The actions of the menu in their order, by their keys in the menus for players. */
const Action = { inspect: 2, chat: 1, befriend: 3, invite: 11 } as const;

/** The card at the top of the screen that shows the player whom the own player has selected. */
export class OtherTipsView extends BaseView<UI_OtherTipsView> {
  declare data: ScenePlayerPro;
  private otherId = 0;
  private otherName = '';
  /** The buffs that have an icon. */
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
    view.m_group.onClick(this, this.toggleMenu);
    view.m_btnCha.onClick(this, this.inspect);
    view.m_btnLiao.onClick(this, this.chat);
    view.m_btnYou.onClick(this, () => FriendService.ins().reqFriendAdd(this.otherName, this.otherId));
    view.m_btnClose.onClick(this, this.hide);
    view.m_list.onClick(this, () => this.buffTips.showUnder(view.m_list, this.buffList));
    view.m_list.itemRenderer = (i, cell) => this.showBuff(this.buffList[i], cell);
  }

  override onShown(): void {
    const { scope } = this;
    scope.on(OtherRoleEvent.UPDATE_OTHER_ROLE_INFO, this.showHealth);
    scope.on(BossBloodEvent.UPDATE_MONSTER_HP, this.showHealth);
    scope.on(SkillEvent.BUFF_ALL_UPDATE, this.showBuffs);
    // The event carries one array with the figure's id in second place, so `[1, 7]` reports figure
    // 7.
    scope.on(operationEvents.REMOVE_MONSTER, ([, id]) => this.onOutOfView(id));
    scope.on(SceneEvent.GET_OBJ_APPEAR, ({ id }) => this.onAppear(id));
    scope.on(SceneEvent.GET_OBJ_DEADED, (id) => this.onDeath(id));
  }

  /** Shows another player. */
  override onUpdate(): void {
    const { data, view } = this;
    if (!data) return;
    // The card is invisible if the previous player was out of view.
    this.visible = true;
    // Must be set before `showBuffs` below, because `target` finds the figure by this id.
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
    // Uses the stored id, so the lock that is released belongs to the player last shown by
    // `onUpdate`.
    TargetSelectManager.ins().lock(this.otherId, false);
    this.menu?.hideImmediately();
  }

  /** The data of the player's figure on the map; null while he is out of view. */
  private get target(): ScenePlayerPro | null {
    // Looked up afresh on each call, because the figure can leave the map and come back while the
    // card stays open.
    return (BaseSceneManager.assets.getAvatarFight(this.otherId)?.info as ScenePlayerPro | undefined) ?? null;
  }

  private onOutOfView(id: number): void {
    // Not `hide()`: that would run `onHide` and release the lock, and the card has to stay open
    // for `onAppear` to bring it back.
    if (id === this.otherId) this.visible = false;
  }

  /** The player is in view again. Selects him, unless an automatic fight chooses the targets. */
  private onAppear(id: number): void {
    if (id !== this.otherId) return;
    this.visible = true;
    if (lead.type === null) TargetSelectManager.ins().lock(id, true);
  }

  private onDeath(id: number): void {
    if (id === this.otherId) this.hide();
  }

  private showHealth(id: number, hp: number, maxhp: number, maxmp: number, mp: number): void {
    if (id !== this.otherId) return;
    const { target } = this;
    // While he is out of view the bars and the level keep their last values.
    if (!target) return;
    this.view.m_txtLevel.text = `${target.level}级`;
    // The event gives `maxmp` before `mp`, but `showBars` takes them the other way round: 7, 40,
    // 120, 60, 30 means 40 of 120 health and 30 of 60 mana. A missing `mp` counts as 0.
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
    // A buff without a row in the table is treated like one whose `display` is 0: both are left
    // out.
    const hasIcon = ([id]: BuffEntry) => (ConfigData.ins().Buff[id]?.display ?? 0) !== 0;
    // Has to be replaced before `numItems` is set, since the renderer takes its entries from this
    // list by index. Without a figure on the map the list is empty.
    this.buffList = [...(this.target?.buffList ?? [])].filter(hasIcon);
    this.view.m_list.numItems = this.buffList.length;
  }

  private showBuff([id]: BuffEntry, cell: UI_BuffItem): void {
    // Needs no check for a missing row, because `showBuffs` has already filtered such buffs out.
    const { display } = ConfigData.ins().Buff[id];
    cell.m_icon.url = ResUrl.getBuffUrl(display);
  }

  private inspect(): void {
    inspectPlayer({ id: this.otherId, name: this.otherName });
  }

  private chat(): void {
    openPrivateChat(this.data);
  }

  /** Opens the menu, or closes it if it is open. */
  private toggleMenu({ stageX, stageY }: PointerInfo): void {
    this.menu ??= new OperateMenuView();
    if (this.menu.isShowing) {
      this.menu.hideImmediately();
      return;
    }
    // The own player's data may not contain his new team yet.
    const { info } = RoleModel.ins();
    // Keeps the larger id, so 0 and a team id of 5 give 5. This must happen before `getActions`,
    // which reads the same field to decide whether an invitation is possible.
    info.groupid = Math.max(info.groupid, TeamModel.ins().teamId);
    this.menu.onSetList(choices(this.getActions()));
    this.menu.setPos(stageX, stageY);
    PopMenuManager.ins().setdata(this.data);
    this.menu.show();
  }

  /** Keys of the actions that the menu offers for this player. */
  private getActions(): number[] {
    const isBlocked = FriendModel.ins().hasBlack(this.otherId);
    const canInvite = !this.data.groupid && RoleModel.ins().info.groupid > 0;
    // Keeps the order in which `Action` is written, not the numeric one. For a blocked player
    // without a team, while the own player is in team 5, the result is 2, 3, 11.
    return Object.values(Action).filter((key) => {
      if (key === Action.chat) return !isBlocked;
      if (key === Action.invite) return canInvite;
      return true;
    });
  }
}
