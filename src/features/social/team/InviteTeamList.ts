/*
 * Lists the invitations held by `TeamModel` and sends a yes or no for each through `TeamService`.
 * `MESSAGE_UPDATE` draws the list again, and the pop-up closes itself once nothing is left to
 * answer.
 */
import { operationEvents } from '../../../core/events/operationEvents';
import { UI_InviteTeamList, type UI_TeamInviteItem } from '../../../gen/Team';
import { TeamModel } from '../../../model/team/TeamModel';
import { TeamAnswer } from '../../../model/team/TeamRequests';
import { TeamService } from '../../../model/team/TeamService';
import { escapeMarkup } from '../../../toolkit';
import { InviteRow } from './InviteTeamTips';
import { TeamPopup } from './TeamPopup';

/** The invitations into teams that the own player has received. */
export class InviteTeamList extends TeamPopup<UI_InviteTeamList> {
  constructor() {
    super(UI_InviteTeamList);
  }

  override InitUI(): void {
    super.InitUI();
    this.view.m_list.renderOwner = this;
    this.view.m_list.itemRenderer = this.showRow;
  }

  override onShown(): void {
    this.scope.on(operationEvents.MESSAGE_UPDATE, this.draw);
    // With no invitations, this first draw closes the pop-up as soon as it opens.
    this.draw();
  }

  override onHide(): void {
    this.view.m_list.numItems = 0;
  }

  /** Shows the invitations. Closes the pop-up if there are none. */
  private draw(): void {
    const { length } = TeamModel.ins().invitePlyaArr;
    if (length > 0) this.view.m_list.numItems = length;
    else this.hideImmediately();
  }

  private showRow(index: number, row: UI_TeamInviteItem): void {
    const { id, name, groupName, level, gende, job } = TeamModel.ins().invitePlyaArr[index];
    row.m_c1.selectedIndex = InviteRow.received;
    // The text contains markup for the colour, so the name is escaped. Otherwise a name with a tag
    // in it would change how the row looks.
    row.m_playName.text = `${escapeMarkup(name)}<font color='#ddccaa'>邀请您加入</font>`;
    row.m_guild.text = `[${groupName}]`;
    row.m_head.setData({ level, sex: gende, job });
    // `id` is fixed when the row is drawn, so the answer doesn't depend on the row's index at the
    // time of the click.
    const answer = (value: TeamAnswer) => TeamService.ins().sendTeamInviteHandle(id, value);
    row.m_noBtn.setClick(this, () => answer(TeamAnswer.No));
    row.m_yesBtn.setClick(this, () => answer(TeamAnswer.Yes));
  }
}
