import { notices } from '../../../core/notices';
import { serverNow } from '../../../core/serverDate';
import { TimerManager } from '../../../core/TimerManager';
import { Lang } from '../../../core/texts/Lang';
import { UI_TeamChatTips } from '../../../gen/Team';
import { RoleModel } from '../../../model/role/RoleModel';
import { TeamEvent } from '../../../model/team/TeamEvent';
import { TeamModel } from '../../../model/team/TeamModel';
import { TeamService } from '../../../model/team/TeamService';
import { escapeMarkup } from '../../../toolkit';
import { Chat } from '../../chat/Chat';
import { ChatModel } from '../../chat/ChatModel';
import { TeamPopup } from './TeamPopup';

/** Label of the button that sends the message. */
const SEND = '发送频道';
const SECOND_MS = 1000;
/** `checkChannelOpen` returns this value if the player can write to the channel. */
const CHANNEL_IS_OPEN = -1;

/**
 * A pop-up that sends a message to all players in the chat, to find members for the own team. It can be sent every 30
 * seconds.
 */
export class TeamChatTips extends TeamPopup<UI_TeamChatTips> {
  constructor() {
    super(UI_TeamChatTips);
  }

  override onShown(): void {
    const { m_chatBtn, m_chatTxt } = this.view;
    this.scope.on(TeamEvent.QUITTHETEAM, this.hide);
    this.scope.listen(m_chatBtn, 'click', this.recruit);
    this.updateButton();
    const model = TeamModel.ins();
    const { type = 0, leader = 0, teamId = 0 } = model.myTeamList ?? {};
    const name = escapeMarkup(RoleModel.ins().info.name);
    const goal = model.getTeamPanelType(type)?.name ?? '';
    const params = [name, goal, leader, name, type, teamId];
    m_chatTxt.text = Lang.get('team_recruit_tips', ...params);
  }

  /** Sends the message that looks for team members. If that isn't possible now, shows a notice with the reason. */
  private recruit(): void {
    const model = TeamModel.ins();
    const seconds = model.getChatCD();
    if (RoleModel.ins().info.groupid === 0) notices.tip('请先进行组队');
    else if ((model.getTeamMembers()?.length ?? 0) >= TeamModel.MAX_MEMBER_VALUE) notices.tip('队伍已满员');
    else if (seconds > 0) notices.tip(`${seconds}秒后可再次招募`);
    else this.send();
  }

  private send(): void {
    const model = TeamModel.ins();
    const channel = Chat.CHAT_CHANNEL_WORLD;
    if (ChatModel.ins().checkChannelOpen(channel) !== CHANNEL_IS_OPEN || !model.myTeamList) return;
    TeamService.ins().sendPublicChat(channel);
    model.chatCD = serverNow();
    this.updateButton();
  }

  private updateButton(): void {
    this.showCountdown();
    const { info } = RoleModel.ins();
    // `TeamModel` may know of a new team earlier than the player's record, so use the id from there.
    info.groupid = Math.max(info.groupid, TeamModel.ins().teamId);
    if (info.groupid === 0) this.view.m_chatBtn.grayed = true;
  }

  /** Shows on the button how many seconds the player must wait. The button is grey then, but a click still says why. */
  private showCountdown(): void {
    const { m_chatBtn } = this.view;
    const seconds = TeamModel.ins().getChatCD();
    m_chatBtn.grayed = seconds > 0;
    m_chatBtn.text = seconds > 0 ? `${SEND}(${seconds}s)` : SEND;
    if (seconds > 0) TimerManager.once(SECOND_MS, this, this.showCountdown);
  }
}
