/*
 * Keeps a sorted copy of the nearby teams from `TeamModel` and offers to create, join or leave a
 * team. Showing the panel sends a request; the reply raises `GET_NEARBY_TEAM_LIST`, which sorts
 * and draws. Changes to teams or the guild lead to a new request instead of a direct redraw.
 * `hide` must follow `show`, because it releases the listeners.
 */
import { FactionEvent } from '../../../core/events/FactionEvent';
import { notices } from '../../../core/notices';
import type { EventName } from '../../../core/Observer';
import { Scope } from '../../../core/Scope';
import { UI_NearTeamSubPanel } from '../../../gen/Team';
import { RoleModel } from '../../../model/role/RoleModel';
import type { TeamVo } from '../../../model/team/records';
import { TeamEvent } from '../../../model/team/TeamEvent';
import { TeamModel } from '../../../model/team/TeamModel';
import { TeamService } from '../../../model/team/TeamService';
import { createOwnTeam } from './createOwnTeam';
import type { TeamSubItem } from './TeamSubItem';

/** After these events, the client asks the server again for the teams nearby. */
const CHANGES = [
  TeamEvent.GET_TEAM_CREATE_RESULT,
  TeamEvent.QUITTHETEAM,
  TeamEvent.GET_TEAM_KICKED_OUT_RESULT,
  TeamEvent.GET_TEAM_MEMBER_UPDATE,
  FactionEvent.GET_FACTIONINFO,
] as unknown as readonly EventName[];

/**
 * The model's `size` is the limit for all teams: with a size of 5, a team of 4 has room and a team
 * of 5 is full.
 */
const hasRoom = ({ members }: TeamVo) => members.length < TeamModel.ins().size;

/** Sorts the teams: the own team comes first, then those with a free place, then the full ones. */
function sortTeams(teams: readonly TeamVo[]): TeamVo[] {
  const ownTeam = RoleModel.ins().info.groupid;
  const rank = (team: TeamVo) => {
    if (team.teamId === ownTeam) return 0;
    return hasRoom(team) ? 1 : 2;
  };
  // `sort` works in place, so it gets a copy and the model's list keeps its order. A full team,
  // one with room and the own team rank 2, 1, 0 and come out reversed. Teams of equal rank stay in
  // the model's order.
  return [...teams].sort((one, other) => rank(one) - rank(other));
}

/** The tab with the teams nearby. The player can ask to join them. */
export class NearTeamSubPanel extends UI_NearTeamSubPanel {
  private teams: TeamVo[] = [];
  private readonly scope = new Scope(this);

  show(): void {
    const { scope } = this;
    for (const event of CHANGES) scope.on(event, this.ask);
    scope.on(TeamEvent.GET_NEARBY_TEAM_LIST, this.draw);
    scope.on(TeamEvent.GET_TEAM_JOIN_REQ_RESULT, this.draw);
    scope.listen(this.m_btnCreate, 'click', () => createOwnTeam());
    scope.listen(this.m_btnApply, 'click', this.applyToAll);
    scope.listen(this.m_btnExit, 'click', this.leave);
    // Stays hidden until the first draw decides by `groupid`.
    this.m_btnExit.visible = false;
    this.ask();
  }

  hide(): void {
    this.scope.release();
    this.m_listItem.numItems = 0;
  }

  protected override onConstruct(): void {
    // A virtual list reuses its rows while scrolling, so `showRow` has to set the click handler
    // along with the data.
    this.m_listItem.setVirtual();
    this.m_listItem.renderOwner = this;
    this.m_listItem.itemRenderer = this.showRow;
  }

  private ask(): void {
    TeamService.ins().sendTeamNearbyTeamList();
  }

  private draw(): void {
    this.teams = sortTeams(TeamModel.ins().teamList);
    const hasTeams = this.teams.length > 0;
    const isInTeam = RoleModel.ins().info.groupid > 0;
    this.m_c1.selectedIndex = hasTeams ? 1 : 0;
    this.m_btnCreate.visible = !isInTeam;
    this.m_btnExit.visible = isInTeam;
    // In a team, only the exit button shows. Without one, the create button shows, joined by this
    // one if there are teams to ask.
    this.m_btnApply.visible = !isInTeam && hasTeams;
    this.m_listItem.numItems = this.teams.length;
  }

  private showRow(index: number, row: TeamSubItem): void {
    const team = this.teams[index];
    row.setData(team);
    // The handler keeps this `team`, even if a later draw replaces `teams`. An id of 0 sends
    // nothing.
    row.m_btnCreate.setClick(this, () => {
      if (team.teamId) TeamService.ins().sendTeamJoinReq(team.teamId);
    });
  }

  /**
   * Sends one request for each team that has room in the list as last drawn. If all are full, the
   * notice appears and the loop does nothing.
   */
  private applyToAll(): void {
    const teamsWithRoom = this.teams.filter(hasRoom);
    if (teamsWithRoom.length === 0) notices.tip('队伍已满员');
    for (const { teamId } of teamsWithRoom) TeamService.ins().sendTeamJoinReq(teamId);
  }

  private leave(): void {
    TeamService.ins().sendTeamLeave();
  }
}

/**
 * This informs the type checker; at run time, `TeamBinderEx` ties the URL to the class.
 */
declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_NearTeamSubPanel.URL]: NearTeamSubPanel;
  }
}
