import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import type { EventName } from '../../../core/Observer';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { Scope } from '../../../core/Scope';
import { featurePopups } from '../../../core/windows/featurePopups';
import { type UI_TeamSmallItem, UI_TeamSmallSubPanel } from '../../../gen/Main';
import { RoleModel } from '../../../model/role/RoleModel';
import type { TeamVo } from '../../../model/team/records';
import { TeamEvent } from '../../../model/team/TeamEvent';
import { TeamModel } from '../../../model/team/TeamModel';
import { TeamService } from '../../../model/team/TeamService';
import { escapeMarkup, type ItemClick, type UiObject } from '../../../toolkit';
import { OperateMenuView } from '../../../ui/menus/OperateMenuView';
import { PopMenuManager } from '../../../ui/menus/PopMenuManager';
import { createOwnTeam } from './createOwnTeam';

/** What a member's menu offers, by the keys of the menus of players. */
const Deed = { askToLead: 19, handOver: 38, leave: 44 } as const;
const LABELS: Record<number, string> = {
  [Deed.askToLead]: '申请带队',
  [Deed.handOver]: '转让队长',
  [Deed.leave]: '离开队伍',
};
const Row = { captain: 0, member: 1 } as const;
const MENU_BELOW = 150;
const BUTTONS_BELOW = 4;
const FULL = { hp: 100, maxHp: 100 };

/** After these the own team looks different. */
const CHANGES = [
  TeamEvent.GET_TEAM_LEAVE_RESULT,
  TeamEvent.GET_TEAM_NAME_UPDATE,
  TeamEvent.QUITTHETEAM,
  TeamEvent.GET_TEAM_KICKED_OUT_RESULT,
] as unknown as readonly EventName[];
/** After these the server must be asked. */
const QUESTIONS = [
  TeamEvent.GET_TEAM_CREATE_RESULT,
  TeamEvent.GET_TEAM_NEW_CAPTAIN,
] as unknown as readonly EventName[];

/** What the player can do about a member of its team. */
export function memberActions(member: number, leader: number): number[] {
  const own = RoleModel.ins().info.id;
  if (own !== leader) return [Deed.askToLead, Deed.leave];
  return member === own ? [Deed.leave] : [Deed.handOver, Deed.leave];
}

/** The own team beside the tasks of the main window. */
export class TeamSmallSubPanel extends UI_TeamSmallSubPanel {
  private team: TeamVo | null = null;
  private menu: OperateMenuView | null = null;
  private readonly scope = new Scope(this);

  onAdd(): void {
    const { scope } = this;
    scope.release();
    this.m_listItem.renderOwner = this;
    this.m_listItem.itemRenderer = this.showRow;
    scope.listen<ItemClick>(this.m_listItem, 'clickItem', this.openMenu);
    scope.on(TeamEvent.GET_TEAM_LIST, (_command, team) => this.setData(team));
    scope.on(TeamEvent.GET_TEAM_DISMISS_RESULT, (_command, result, team) => {
      if (result === 0) notices.tip("<font color='#ffcc33'>队伍已解散</font>");
      this.setData(team);
    });
    for (const event of CHANGES) scope.on(event, this.showOwn);
    for (const event of QUESTIONS) scope.on(event, this.ask);
    scope.listen(this.m_btnTeamList, 'click', () =>
      ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_TEAM),
    );
    scope.listen(this.m_btnCreate, 'click', createOwnTeam);
    scope.listen(this.m_addbtn, 'click', () => featurePopups.open('InviteTeamTips'));
    this.ask();
  }

  onRemove(): void {
    this.scope.release();
  }

  setData(team: TeamVo | null): void {
    if (!team) return;
    this.team = team;
    const { length } = team.members;
    this.m_c2.selectedIndex = length > 0 ? 1 : 0;
    this.m_addbtn.visible = length < TeamModel.ins().size;
    this.m_listItem.numItems = length;
    if (length === 0) return;
    this.m_listItem.resizeToFit();
    for (const button of [this.m_addbtn, this.m_btnTeamList])
      button.y = this.m_listItem.height + BUTTONS_BELOW;
  }

  override dispose(): void {
    this.onRemove();
    super.dispose();
  }

  private ask(): void {
    TeamService.ins().sendTeamList();
  }

  private showOwn(): void {
    // The menu was opened on a team that is another now.
    this.menu?.hideImmediately();
    this.setData(TeamModel.ins().myTeamList);
  }

  /** Teams without a purpose show no members. */
  private isDrawn(index: number): boolean {
    return (this.team?.type ?? 0) > 0 && index < TeamModel.ins().size;
  }

  private showRow(index: number, cell: UiObject): void {
    const row = cell as UI_TeamSmallItem;
    const member = this.team?.members[index];
    row.m_txtName.text = '';
    row.data = this.isDrawn(index) ? index : -index;
    if (!member || !this.isDrawn(index)) return;
    const home = GConst.IS_SPANBATTLE ? `<font color='#b57afa'>s${member.serviceId}·</font>` : '';
    const { hp, maxHp } = TeamModel.ins().getTeamMemberVo(member.id) ?? FULL;
    row.m_txtName.text = home + escapeMarkup(member.name);
    row.m_job.url = `ui://Main/bg_mb_img${member.job}`;
    row.m_level.text = `${member.level}级`;
    row.m_c1.selectedIndex = member.isleader === 1 ? Row.captain : Row.member;
    row.m_pro.max = maxHp;
    row.m_pro.value = hp;
  }

  private openMenu({ index, stageX, stageY }: ItemClick): void {
    const { team } = this;
    const member = team?.members[index];
    if (!team || !member || !this.isDrawn(index)) return;
    this.menu ??= new OperateMenuView();
    const deeds = memberActions(member.id, team.leader);
    this.menu.onSetList(deeds.map((data) => ({ label: LABELS[data], data })));
    const { x, y } = (this.parent ?? this).fromStage(stageX, stageY);
    this.menu.setPos(x, y + MENU_BELOW);
    PopMenuManager.ins().setdata(member);
    if (!this.menu.isShowing) this.menu.show();
  }
}
