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
import { escapeMarkup, type ItemClick } from '../../../toolkit';
import { OperateMenuView } from '../../../ui/menus/OperateMenuView';
import { PopMenuManager } from '../../../ui/menus/PopMenuManager';
import { createOwnTeam } from './createOwnTeam';

/** The actions in a member's menu. The numbers are the keys in `playerActions.ts`. */
const Action = { askToLead: 19, handOver: 38, leave: 44 } as const;
const LABELS: Record<number, string> = {
  [Action.askToLead]: '申请带队',
  [Action.handOver]: '转让队长',
  [Action.leave]: '离开队伍',
};
const RowLook = { captain: 0, member: 1 } as const;
/** Pixels between the click and the upper edge of the menu. */
const MENU_OFFSET = 150;
/** Pixels between the list and the buttons below it. */
const BUTTONS_OFFSET = 4;
/** Health that is shown for a member until the server has sent the real values. */
const FULL_HEALTH = { hp: 100, maxHp: 100 };

/** After these events, the panel is drawn again with the data in `TeamModel`. */
const TEAM_CHANGES = [
  TeamEvent.GET_TEAM_LEAVE_RESULT,
  TeamEvent.GET_TEAM_NAME_UPDATE,
  TeamEvent.QUITTHETEAM,
  TeamEvent.GET_TEAM_KICKED_OUT_RESULT,
] as unknown as readonly EventName[];
/** After these events, the data about the own team are out of date, and the client asks the server for them. */
const OUTDATING_EVENTS = [
  TeamEvent.GET_TEAM_CREATE_RESULT,
  TeamEvent.GET_TEAM_NEW_CAPTAIN,
] as unknown as readonly EventName[];

/** The entries in the menu of a team member. `member` and `leader` are ids of players. */
export function memberActions(member: number, leader: number): number[] {
  const ownId = RoleModel.ins().info.id;
  if (ownId !== leader) return [Action.askToLead, Action.leave];
  return member === ownId ? [Action.leave] : [Action.handOver, Action.leave];
}

/** The list of team members in the main window. It is shown in the same place as the list of tasks. */
export class TeamSmallSubPanel extends UI_TeamSmallSubPanel {
  private team: TeamVo | null = null;
  private menu: OperateMenuView | null = null;
  private readonly scope = new Scope(this);

  onAdd(): void {
    const { scope } = this;
    scope.release();
    this.m_listItem.renderOwner = this;
    this.m_listItem.itemRenderer = this.showRow;
    scope.listen(this.m_listItem, 'clickItem', this.openMenu);
    scope.on(TeamEvent.GET_TEAM_LIST, (_command, team) => this.setData(team));
    scope.on(TeamEvent.GET_TEAM_DISMISS_RESULT, this.onDismissed);
    for (const event of TEAM_CHANGES) scope.on(event, this.showOwnTeam);
    for (const event of OUTDATING_EVENTS) scope.on(event, this.ask);
    scope.listen(this.m_btnTeamList, 'click', this.openTeamWindow);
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
      button.y = this.m_listItem.height + BUTTONS_OFFSET;
  }

  override dispose(): void {
    this.onRemove();
    super.dispose();
  }

  private ask(): void {
    TeamService.ins().sendTeamList();
  }

  private openTeamWindow(): void {
    ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_TEAM);
  }

  private onDismissed(_command: number, result: number, team: TeamVo | null): void {
    if (result === 0) notices.tip("<font color='#ffcc33'>队伍已解散</font>");
    this.setData(team);
  }

  private showOwnTeam(): void {
    // Close the menu, because its member may have left the team.
    this.menu?.hideImmediately();
    this.setData(TeamModel.ins().myTeamList);
  }

  /** Whether a row shows its member. The rows of a team without a type stay empty. */
  private isDrawn(index: number): boolean {
    return (this.team?.type ?? 0) > 0 && index < TeamModel.ins().size;
  }

  private showRow(index: number, row: UI_TeamSmallItem): void {
    const member = this.team?.members[index];
    row.m_txtName.text = '';
    // A negative index marks the row as empty.
    row.data = this.isDrawn(index) ? index : -index;
    if (!member || !this.isDrawn(index)) return;
    const server = GConst.IS_SPANBATTLE ? `<font color='#b57afa'>s${member.serviceId}·</font>` : '';
    const { hp, maxHp } = TeamModel.ins().getTeamMemberVo(member.id) ?? FULL_HEALTH;
    row.m_txtName.text = server + escapeMarkup(member.name);
    row.m_job.url = `ui://Main/bg_mb_img${member.job}`;
    row.m_level.text = `${member.level}级`;
    row.m_c1.selectedIndex = member.isleader === 1 ? RowLook.captain : RowLook.member;
    row.m_pro.max = maxHp;
    row.m_pro.value = hp;
  }

  private openMenu({ index, stageX, stageY }: ItemClick): void {
    const { team } = this;
    const member = team?.members[index];
    if (!team || !member || !this.isDrawn(index)) return;
    this.menu ??= new OperateMenuView();
    const actions = memberActions(member.id, team.leader);
    this.menu.onSetList(actions.map((data) => ({ label: LABELS[data], data })));
    const { x, y } = (this.parent ?? this).fromStage(stageX, stageY);
    this.menu.setPos(x, y + MENU_OFFSET);
    PopMenuManager.ins().setdata(member);
    if (!this.menu.isShowing) this.menu.show();
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_TeamSmallSubPanel.URL]: TeamSmallSubPanel;
  }
}
