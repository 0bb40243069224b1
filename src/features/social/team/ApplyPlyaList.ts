/*
 * Shows the applicants held by `TeamModel` and passes the player's answers and join options to
 * `TeamService`. Opening draws what the model already holds and then asks the server;
 * `UPDATA_APPLY_PLAY` draws again. Rows read the model by index, so the row count must come from
 * the same array.
 */
import { type UI_TeamApplyItem, UI_TeamApplyList } from '../../../gen/Team';
import { TeamEvent } from '../../../model/team/TeamEvent';
import { TeamModel } from '../../../model/team/TeamModel';
import { MODE, TeamAnswer } from '../../../model/team/TeamRequests';
import { TeamService } from '../../../model/team/TeamService';
import { guildText } from '../friends/guildText';
import { TeamPopup } from './TeamPopup';

/** The players who want to join the own team. Two boxes to tick set who may join without asking. */
export class ApplyPlyaList extends TeamPopup<UI_TeamApplyList> {
  constructor() {
    super(UI_TeamApplyList);
  }

  override InitUI(): void {
    super.InitUI();
    this.view.m_list.renderOwner = this;
    this.view.m_list.itemRenderer = this.showRow;
  }

  override onShown(): void {
    const { scope, view } = this;
    // `mode` is a set of bits, so each box tests its own bit. Without a team it counts as 0 and
    // both boxes are unticked.
    const mode = TeamModel.ins().myTeamList?.mode ?? 0;
    view.m_selectFriend.selected = (mode & MODE.friends) !== 0;
    view.m_selectGuide.selected = (mode & MODE.sameGuild) !== 0;
    scope.on(TeamEvent.UPDATA_APPLY_PLAY, this.draw);
    scope.listen(view.m_selectFriend, 'click', this.saveOptions);
    scope.listen(view.m_selectGuide, 'click', this.saveOptions);
    this.draw();
    TeamService.ins().askForApplicants();
  }

  private draw(): void {
    const { length } = TeamModel.ins().applyPlyaArr;
    this.view.m_notData.visible = length === 0;
    this.view.m_list.numItems = length;
  }

  private showRow(index: number, row: UI_TeamApplyItem): void {
    const { playID, palyName, faction_name, level, gende, job } = TeamModel.ins().applyPlyaArr[index];
    row.m_playName.text = palyName;
    row.m_guild.text = guildText(faction_name);
    row.m_head.setData({ level, sex: gende, job });
    // The handlers keep the `playID` read here, so an answer goes to the player shown in the row
    // even if the array has shifted since.
    const answer = (value: TeamAnswer) => TeamService.ins().sendTeamJoinHandle(playID, value);
    row.m_refuseBtn.setClick(this, () => answer(TeamAnswer.No));
    row.m_consentBtn.setClick(this, () => answer(TeamAnswer.Yes));
  }

  /**
   * Sends the state of both boxes, whichever was clicked. The guild box is the first argument.
   */
  private saveOptions(): void {
    const { m_selectFriend, m_selectGuide } = this.view;
    TeamService.ins().sendTeamMode(m_selectGuide.selected, m_selectFriend.selected);
  }
}
