import { Logger } from '../../core/Logger';
import { notices } from '../../core/notices';
import { BaseService } from '../../net/BaseService';
import { Commands } from '../../net/Commands';
import { journey } from '../map/journey';
import { RoleModel } from '../role/RoleModel';
import { TeamModel } from './TeamModel';

export enum TeamAnswer {
  Yes = 1,
  No = 2,
}

/** Bits of the options of a team. */
export const MODE = { sameGuild: 4, friends: 8 } as const;

/** What the player asks about teams and does in his own. */
export abstract class TeamRequests extends BaseService {
  /** Teams that the player has asked to join, and people whom he has invited, until the server has heard it. */
  protected readonly applySend = this.question<number>(Commands.C1832, 'oncePerSubject');
  protected readonly InviteSend = this.question<number>(Commands.C1836, 'oncePerSubject');

  constructor() {
    super();
    this.regOnce(Commands.C1830, Commands.C1834);
    // Who may not leave is told by a command of its own.
    this.question(Commands.C1835, 'oncePerSubject', Commands.C1835, Commands.C1848);
    this.regOnce(Commands.C1838, Commands.C1840, Commands.C1842, Commands.C1852, Commands.C1854);
    this.regOnce(Commands.C1857);
    // The captain refuses, or another one leads from now on.
    this.question(Commands.C1859, 'oneAtATime', Commands.C1860, Commands.C1843);
  }

  sendTeamCreate(type = 1, name = ''): void {
    this.sendToServer(Commands.C1830, this.getBytes().writeInt32(type).writeUTFString(name));
  }

  /** Who may join without being asked. */
  sendTeamMode(sameGuild: boolean, friends: boolean): void {
    const mode = (sameGuild ? MODE.sameGuild : 0) | (friends ? MODE.friends : 0);
    this.sendToServer(Commands.C1831, this.getBytes().writeByte(mode));
  }

  /** Asks to join a team. */
  sendTeamJoinReq(team: number): void {
    Logger.info(`我请求进入的队伍玩家id:${team}`);
    this.sendToServer(this.applySend, this.getBytes().writeInt32(team), team);
  }

  /** Answers who wants to join. */
  sendTeamJoinHandle(player: number, answer: TeamAnswer): void {
    const isAnswered = this.sendToServer(
      Commands.C1834,
      this.getBytes().writeInt32(player).writeByte(answer),
    );
    if (isAnswered) this.model.getRemoveApplyID(player);
  }

  sendTeamLeave(): void {
    this.sendToServer(Commands.C1835);
  }

  sendTeamInviteReq(player: number): void {
    this.sendToServer(this.InviteSend, this.getBytes().writeInt32(player), player);
  }

  /** Answers who invites the player. */
  sendTeamInviteHandle(player: number, answer: TeamAnswer): void {
    const isAnswered = this.sendToServer(
      Commands.C1838,
      this.getBytes().writeInt32(player).writeByte(answer),
    );
    if (isAnswered) this.model.removeInvitePlya(player);
  }

  sendTeamKickedOut(player: number): void {
    this.sendToServer(Commands.C1840, this.getBytes().writeInt32(player));
  }

  /** Asks for the own team. */
  sendTeamList(): void {
    this.sendToServer(Commands.C1841);
  }

  sendTeamChangeCaptain(player: number): void {
    this.sendToServer(Commands.C1842, this.getBytes().writeInt32(player));
  }

  sendTeamNearbyTeamList(count: number = TeamModel.EACH_NUM, page = 0): void {
    this.sendToServer(Commands.C1846, this.getBytes().writeByte(count).writeByte(page));
  }

  sendTeamNearbyPlayerList(count: number, page: number): void {
    this.sendToServer(Commands.C1847, this.getBytes().writeByte(count).writeByte(page));
  }

  /** Asks where the others are. */
  sendTeammateList(): void {
    this.sendToServer(Commands.C1849);
  }

  reqGlobalData(): void {
    this.sendTeamList();
    this.sendTeammateList();
  }

  /** Leads the team into its copy. */
  sendTeamEnterCopy(): void {
    journey.leave(() => this.sendToServer(Commands.C1851));
  }

  /** Calls the team to the captain. */
  sendTeamCaptainCall(): void {
    this.sendToServer(Commands.C1852, this.getBytes().writeInt32(0));
  }

  /** Follows the captain's call. */
  followCaptain(): void {
    journey.leave(() => this.sendToServer(Commands.C1853));
  }

  sendTeamEditInfo(name: string): void {
    this.sendToServer(Commands.C1854, this.getBytes().writeUTFString(name));
  }

  /** Goes to where the team gathers. */
  sendTeamTransfer(): void {
    journey.leave(() => this.sendToServer(Commands.C1857));
  }

  /** Calls for members on a channel of the chat. */
  sendPublicChat(channel: number): void {
    this.sendToServer(Commands.C1768, this.getBytes().writeInt32(channel));
  }

  /** Asks who wants to join. */
  askForApplicants(): void {
    this.sendToServer(Commands.C1858);
  }

  /** Asks the captain for the lead. */
  askForLead(): void {
    if (this.sendToServer(Commands.C1859)) notices.tip('已向队长提出申请');
  }

  /** Refuses somebody the lead. */
  refuseLead(player: number): void {
    this.sendToServer(Commands.C1860, this.getBytes().writeInt32(player));
  }

  protected get model(): TeamModel {
    return TeamModel.ins();
  }

  protected get role() {
    return RoleModel.ins().info;
  }
}
