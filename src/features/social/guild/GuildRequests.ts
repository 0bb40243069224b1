import { RoleModel } from '../../../model/role/RoleModel';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import { AuthorityType, GuildModel } from './GuildModel';

/** A fixed byte that the server expects in the request to raise the guild's level. */
const RAISE = 0x4f;
/** Number of the notice that the guild window shows. The server uses it in requests to change a notice. */
const GUILD_NOTICE = 1;
/** Number of log entries on a page. */
const LOG_PAGE_SIZE = 5;
/** The server sends lists in pages. With pages of this size, the first page contains the whole list. */
export const PAGE_SIZE = 255;
export const FIRST_PAGE = 1;

/** The rules for players who want to join the guild without asking. */
interface Admission {
  /** The player must have at least this level. */
  level: number;
  /** The player must have at least this power. */
  power: number;
  /** Whether players can join without asking at all. */
  isAuto: boolean;
}

/** The part of the class `GuildServer` that sends requests. Requests about alliances are in `GuildAlliances`. */
export abstract class GuildRequests extends BaseService {
  /**
   * Whether the player has just founded or renamed a guild. The server then sends the same message as when a guild
   * accepts a player. This flag prevents the text that welcomes a new member.
   */
  isSendCreate = false;
  /** Applications to guilds that the server hasn't answered yet. Each one is identified by the guild's id. */
  protected readonly applications = this.question<number>(Commands.C1872, 'oncePerSubject');
  /** Withdrawn applications that the server hasn't confirmed yet. Each one is identified by the guild's id. */
  protected readonly withdrawals = this.question<number>(Commands.C1873, 'oncePerSubject');
  /** The request to change the rules for joining without asking, until the server has answered it. */
  protected readonly admissions = this.question<Admission>(Commands.C1909, 'oneAtATime');

  constructor() {
    super();
    this.regOnce(Commands.C1870, Commands.C1871, Commands.C1874, Commands.C1877, Commands.C1878);
    this.regOnce(Commands.C1880, Commands.C1886, Commands.C1898, Commands.C1899, Commands.C1907);
    this.regOnce(Commands.C1910, Commands.C1914, Commands.C1930, Commands.C2204);
    // The same request starts and cancels the disbanding of the guild. It is blocked until the server has sent the
    // new state (C1912). Otherwise a double click would start and cancel it.
    this.question(Commands.C1881, 'oneAtATime', Commands.C1881, Commands.C1912);
  }

  found(name: string, notice: string): void {
    this.isSendCreate = true;
    this.sendToServer(Commands.C1870, this.getBytes().writeUTFString(name).writeUTFString(notice));
  }

  raiseGuild(): void {
    this.sendToServer(Commands.C1871, this.getBytes().writeByte(RAISE));
  }

  apply(guild: number, flag = 0): void {
    const payload = this.getBytes().writeUint32(guild).writeUint8(flag);
    this.sendToServer(this.applications, payload, guild);
  }

  withdraw(guild: number): void {
    this.sendToServer(this.withdrawals, this.getBytes().writeUint32(guild), guild);
  }

  changeNotice(kind: number, notice: string): void {
    this.sendToServer(Commands.C1878, this.getBytes().writeUint8(kind).writeUTFString(notice));
  }

  sendNotice(notice: string): void {
    this.changeNotice(GUILD_NOTICE, notice);
  }

  leave(): void {
    this.sendToServer(Commands.C1880);
  }

  /** Starts the disbanding of the guild, which takes some time. If it has started already, this cancels it. */
  disband(): void {
    this.sendToServer(Commands.C1881);
  }

  /** Asks for the list of all guilds. */
  askForGuilds(size = PAGE_SIZE, page = FIRST_PAGE): void {
    this.sendPage(Commands.C1882, size, page);
  }

  /** Asks for the data of a guild. 0 stands for the own guild. */
  askForGuild(guild = 0, flag = 1): void {
    this.sendToServer(Commands.C1884, this.getBytes().writeUint32(guild).writeUint8(flag));
  }

  /** Asks for the level, the fund and the donations of the own guild. */
  askForProgress(): void {
    this.sendToServer(Commands.C1904);
  }

  /** Asks for the newest entries of the guild's log. */
  askForLog(): void {
    this.sendPage(Commands.C1906, LOG_PAGE_SIZE, FIRST_PAGE);
  }

  /** Belongs to the protocol, but no window sends it. */
  lowerGuild(): void {
    this.sendToServer(Commands.C1907);
  }

  renameGuild(name: string): void {
    this.isSendCreate = true;
    this.sendToServer(Commands.C1910, this.getBytes().writeUTFString(name));
  }

  /** Asks when the guild will be disbanded. Only players who may disband the guild ask for this. */
  askForEnd(): void {
    if (this.model.checkHasAuthority(AuthorityType.Disband)) this.sendToServer(Commands.C1912);
  }

  askForNotice(guild: number): void {
    this.sendToServer(Commands.C1913, this.getBytes().writeInt32(guild));
  }

  /** Donates money to the guild. `kind` is a row of the table `FactionDonate`. */
  donate(kind: number): void {
    this.sendToServer(Commands.C1899, this.getBytes().writeUint32(kind));
  }

  /**
   * Makes a piece of equipment. `piece` is the id of an older piece in the bag that some recipes use up; 0 for none.
   */
  makePiece(recipe: number, piece = 0): void {
    this.sendToServer(Commands.C2204, this.getBytes().writeUint32(recipe).writeUint32(piece));
  }

  /** Answers a player who has applied to join the guild; 0 accepts him. */
  answerApplicant(player: number, answer: number): void {
    this.sendToServer(Commands.C1874, this.getBytes().writeUint32(player).writeUint8(answer));
  }

  /** Gives several applicants the same answer; 0 accepts them. */
  answerApplicants(answer: number, players: readonly number[]): void {
    const bytes = this.getBytes().writeUint8(answer).writeUint16(players.length);
    for (const id of players) bytes.writeUint32(id);
    this.sendToServer(Commands.C1898, bytes);
  }

  /**
   * Sets the rules for joining without asking: the lowest level, the lowest power, and whether it is allowed at all.
   */
  setAdmission(level: number, power: number, isAuto: boolean): void {
    const flag = isAuto ? 1 : 0;
    const payload = this.getBytes().writeUint16(level).writeUint32(power).writeUint16(flag);
    this.sendToServer(this.admissions, payload, { level, power, isAuto });
  }

  expel(players: readonly number[]): void {
    const bytes = this.getBytes().writeUint32(players.length);
    for (const id of players) bytes.writeUint32(id);
    this.sendToServer(Commands.C1877, bytes);
  }

  askForMembers(size = PAGE_SIZE, page = FIRST_PAGE, flag = 0): void {
    this.sendToServer(Commands.C1885, this.getBytes().writeUint8(size).writeUint8(page).writeUint8(flag));
  }

  /** Gives a member another post. Post 0 makes him the leader, and the own player loses that post. */
  appoint(player: number, post: number): void {
    this.sendToServer(Commands.C1886, this.getBytes().writeUint32(player).writeUint8(post));
  }

  /** Asks for the players who want to join the guild. */
  askForApplicants(size = PAGE_SIZE, page = FIRST_PAGE): void {
    this.sendPage(Commands.C1887, size, page);
  }

  /** Asks the server to replace the guild's leader, who has been offline for too long. */
  accuseLeader(): void {
    this.sendToServer(Commands.C1914);
  }

  /** Asks which guild holds the city. */
  reqSwarDetail(): void {
    this.sendToServer(Commands.C1928);
  }

  /** Claims a reward of the siege. */
  claimReward(reward: number): void {
    this.sendToServer(Commands.C1930, this.getBytes().writeUint32(reward));
  }

  /** Stores on the server that the player has seen the announcement of the first siege. */
  saveAnnouncementSeen(): void {
    this.sendToServer(Commands.C1931);
  }

  protected get model(): GuildModel {
    return GuildModel.ins();
  }

  protected get role() {
    return RoleModel.ins().info;
  }

  /** If `result` is an error (greater than 0), shows its text and returns true. */
  protected showError(command: number, result: number): boolean {
    if (result > 0) this.showCmdError(command, result);
    return result > 0;
  }

  protected sendPage(command: Commands, size: number, page: number): void {
    this.sendToServer(command, this.getBytes().writeUint8(size).writeUint8(page));
  }
}
