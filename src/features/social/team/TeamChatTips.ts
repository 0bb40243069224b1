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

const SEND = '发送频道';
const SECOND = 1000;
const OPEN = -1;

/** Calls for members on the world channel, once in a while. */
export class TeamChatTips extends TeamPopup<UI_TeamChatTips> {
  constructor() {
    super(UI_TeamChatTips);
  }

  override onShown(): void {
    const { m_chatBtn, m_chatTxt } = this.view;
    this.scope.on(TeamEvent.QUITTHETEAM, this.hide);
    this.scope.listen(m_chatBtn, 'click', this.call);
    this.updateButton();
    const model = TeamModel.ins();
    const { type = 0, leader = 0, teamId = 0 } = model.myTeamList ?? {};
    const name = escapeMarkup(RoleModel.ins().info.name);
    const goal = model.getTeamPanelType(type)?.name ?? '';
    const params = [name, goal, leader, name, type, teamId];
    m_chatTxt.text = Lang.get('team_recruit_tips', ...params);
  }

  private call(): void {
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
    if (ChatModel.ins().checkChannelOpen(channel) !== OPEN || !model.myTeamList) return;
    TeamService.ins().sendPublicChat(channel);
    model.chatCD = serverNow();
    this.updateButton();
  }

  private updateButton(): void {
    this.showWait();
    const { info } = RoleModel.ins();
    info.groupid = Math.max(info.groupid, TeamModel.ins().teamId);
    if (info.groupid === 0) this.view.m_chatBtn.grayed = true;
  }

  /** Counts down on the button; grey it still says why nothing is sent. */
  private showWait(): void {
    const { m_chatBtn } = this.view;
    const seconds = TeamModel.ins().getChatCD();
    m_chatBtn.grayed = seconds > 0;
    m_chatBtn.text = seconds > 0 ? `${SEND}(${seconds}s)` : SEND;
    if (seconds > 0) TimerManager.once(SECOND, this, this.showWait);
  }
}
