import { UI_TeamSubItem } from '../../../gen/Team';
import type { TeamMemberVo, TeamVo } from '../../../model/team/records';
import { TeamModel } from '../../../model/team/TeamModel';

/** The looks of a row: without a button, with a button to join, "already asked", and "full". */
const Page = { noButton: 0, canJoin: 1, applied: 2, full: 3 } as const;

function pageOf({ teamId, members }: TeamVo): number {
  const { teamId: ownTeam, size, applyId } = TeamModel.ins();
  if (teamId !== ownTeam && members.length >= size) return Page.full;
  if (ownTeam > 0) return Page.noButton;
  return applyId.includes(teamId) ? Page.applied : Page.canJoin;
}

/** A row in the list of teams nearby, with the heads of the members. */
export class TeamSubItem extends UI_TeamSubItem {
  private members: readonly TeamMemberVo[] = [];

  initData(): void {
    this.m_headList.itemRenderer = (i, cell) => cell.setData(this.members[i]);
  }

  setData(team: TeamVo): void {
    this.members = team.members;
    this.m_txtTeamName.text = `${team.teamName}的队伍`;
    this.m_headList.numItems = team.members.length;
    this.m_myteam.visible = team.teamId === TeamModel.ins().teamId;
    this.m_c1.selectedIndex = pageOf(team);
  }

  protected override onConstruct(): void {
    this.initData();
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_TeamSubItem.URL]: TeamSubItem;
  }
}
