import { Logger } from '../../core/Logger';
import { notices } from '../../core/notices';
import { BaseService } from '../../net/BaseService';
import { Commands } from '../../net/Commands';
import { journey } from '../map/journey';
import { RoleModel } from '../role/RoleModel';
import { TeamModel } from './TeamModel';

/** The player's answer to an invitation or application. */
export enum TeamAnswer {
  Yes = 1,
  No = 2,
}

/** Who can join a team without the captain's consent: members of his guild, or his friends. The values are bits. */
export const MODE = { sameGuild: 4, friends: 8 } as const;

/** All requests that the player can send about teams. `TeamService` handles the answers. */
export abstract class TeamRequests extends BaseService {
  /** Requests to join a team. The subject is the team's id. */
  protected readonly applySend = this.question<number>(Commands.C1832, 'oncePerSubject');
  /** Invitations to the player's team. The subject is the invited player's id. */
  protected readonly InviteSend = this.question<number>(Commands.C1836, 'oncePerSubject');

  constructor() {
    super();
    this.regOnce(Commands.C1830, Commands.C1834);
    // The server answers with one command when it grants this request, and with another when it refuses.
    this.question(Commands.C1835, 'oncePerSubject', Commands.C1835, Commands.C1848);
    this.regOnce(Commands.C1838, Commands.C1840, Commands.C1842, Commands.C1852, Commands.C1854);
    this.regOnce(Commands.C1857);
    // Two answers are possible: the captain refuses, or the player becomes the captain.
    this.question(Commands.C1859, 'oneAtATime', Commands.C1860, Commands.C1843);
  }

  sendTeamCreate(type = 1, name = ''): void {
    this.sendToServer(Commands.C1830, this.getBytes().writeInt32(type).writeUTFString(name));
  }

  /** Sets who can join the team without the captain's consent. */
  sendTeamMode(sameGuild: boolean, friends: boolean): void {
    const mode = (sameGuild ? MODE.sameGuild : 0) | (friends ? MODE.friends : 0);
    this.sendToServer(Commands.C1831, this.getBytes().writeByte(mode));
  }

  sendTeamJoinReq(team: number): void {
    Logger.info(`我请求进入的队伍玩家id:${team}`);
    this.sendToServer(this.applySend, this.getBytes().writeInt32(team), team);
  }

  /** Answers a player who wants to join the player's team. */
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

  /** Answers a player who has invited the player. */
  sendTeamInviteHandle(player: number, answer: TeamAnswer): void {
    const isAnswered = this.sendToServer(
      Commands.C1838,
      this.getBytes().writeInt32(player).writeByte(answer),
    );
    if (isAnswered) this.model.removeInvitePlya(player);
  }

  /** Removes a member from the team. */
  sendTeamKickedOut(player: number): void {
    this.sendToServer(Commands.C1840, this.getBytes().writeInt32(player));
  }

  /** Asks for the data of the player's team. */
  sendTeamList(): void {
    this.sendToServer(Commands.C1841);
  }

  /** Makes another member the captain. */
  sendTeamChangeCaptain(player: number): void {
    this.sendToServer(Commands.C1842, this.getBytes().writeInt32(player));
  }

  sendTeamNearbyTeamList(count: number = TeamModel.EACH_NUM, page = 0): void {
    this.sendToServer(Commands.C1846, this.getBytes().writeByte(count).writeByte(page));
  }

  sendTeamNearbyPlayerList(count: number, page: number): void {
    this.sendToServer(Commands.C1847, this.getBytes().writeByte(count).writeByte(page));
  }

  /** Asks where the other members are. */
  sendTeammateList(): void {
    this.sendToServer(Commands.C1849);
  }

  reqGlobalData(): void {
    this.sendTeamList();
    this.sendTeammateList();
  }

  /** Takes the whole team to its dungeon. */
  sendTeamEnterCopy(): void {
    journey.leave(() => this.sendToServer(Commands.C1851));
  }

  /** Asks all members to come to the captain. */
  sendTeamCaptainCall(): void {
    this.sendToServer(Commands.C1852, this.getBytes().writeInt32(0));
  }

  /** Goes to the captain who has called. */
  followCaptain(): void {
    journey.leave(() => this.sendToServer(Commands.C1853));
  }

  /** Renames the team. */
  sendTeamEditInfo(name: string): void {
    this.sendToServer(Commands.C1854, this.getBytes().writeUTFString(name));
  }

  /** Goes to the place where the team meets. */
  sendTeamTransfer(): void {
    journey.leave(() => this.sendToServer(Commands.C1857));
  }

  /** Looks for members on a channel of the chat. */
  sendPublicChat(channel: number): void {
    this.sendToServer(Commands.C1768, this.getBytes().writeInt32(channel));
  }

  /** Asks which players want to join the player's team. */
  askForApplicants(): void {
    this.sendToServer(Commands.C1858);
  }

  /** Asks the captain to make the player the captain. */
  askForLead(): void {
    if (this.sendToServer(Commands.C1859)) notices.tip('已向队长提出申请');
  }

  /** Refuses to make another member the captain. */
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
