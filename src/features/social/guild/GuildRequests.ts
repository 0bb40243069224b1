import { RoleModel } from '../../../model/role/RoleModel';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import { AuthorityType, GuildModel } from './GuildModel';

/** The guild's level is raised by a request that holds this byte. */
const RAISE = 0x4f;
const NOTICE = 1;
const LOG_PAGE = 5;
const [PAGE_SIZE, FIRST_PAGE] = [255, 1];

/** What the player asks about guilds and does in his own. */
export abstract class GuildRequests extends BaseService {
  /** The player founds or renames a guild: the next welcome is his own doing. */
  isSendCreate = false;
  protected readonly applications = this.question<number>(Commands.C1872, 'oncePerSubject');
  protected readonly withdrawals = this.question<number>(Commands.C1873, 'oncePerSubject');
  /** Who comes in without being asked. */
  protected readonly admissions = this.question<{ level: number; power: number; isAuto: boolean }>(
    Commands.C1909,
    'oneAtATime',
  );

  constructor() {
    super();
    this.regOnce(Commands.C1870, Commands.C1871, Commands.C1874);
    this.regOnce(Commands.C1877, Commands.C1878, Commands.C1880, Commands.C1886, Commands.C1893);
    this.regOnce(Commands.C1894, Commands.C1896, Commands.C1898, Commands.C1899, Commands.C1907);
    this.regOnce(Commands.C1910, Commands.C1914, Commands.C1930, Commands.C2204);
    // The same request begins and stops it: what holds now must be known before the next.
    this.question(Commands.C1881, 'oneAtATime', Commands.C1881, Commands.C1912);
  }

  // Guilds

  /** Founds a guild. */
  found(name: string, notice: string): void {
    this.isSendCreate = true;
    this.sendToServer(Commands.C1870, this.getBytes().writeUTFString(name).writeUTFString(notice));
  }

  /** Raises the guild's level. */
  raiseGuild(): void {
    this.sendToServer(Commands.C1871, this.getBytes().writeByte(RAISE));
  }

  /** Asks a guild to take the player in. */
  apply(guild: number, flag = 0): void {
    const payload = this.getBytes().writeUint32(guild).writeUint8(flag);
    this.sendToServer(this.applications, payload, guild);
  }

  /** Takes that back. */
  withdraw(guild: number): void {
    this.sendToServer(this.withdrawals, this.getBytes().writeUint32(guild), guild);
  }

  /** Changes what the guild tells its members. */
  changeNotice(kind: number, notice: string): void {
    this.sendToServer(Commands.C1878, this.getBytes().writeUint8(kind).writeUTFString(notice));
  }

  sendNotice(notice: string): void {
    this.changeNotice(NOTICE, notice);
  }

  /** Leaves the guild. */
  leave(): void {
    this.sendToServer(Commands.C1880);
  }

  /** Begins to end the guild, or stops that. */
  disband(): void {
    this.sendToServer(Commands.C1881);
  }

  /** Asks which guilds there are. */
  askForGuilds(size = PAGE_SIZE, page = FIRST_PAGE): void {
    this.sendPage(Commands.C1882, size, page);
  }

  /** Asks for a guild; 0 for the own one. */
  askForGuild(guild = 0, flag = 1): void {
    this.sendToServer(Commands.C1884, this.getBytes().writeUint32(guild).writeUint8(flag));
  }

  /** Asks how far the guild has come. */
  askForProgress(): void {
    this.sendToServer(Commands.C1904);
  }

  /** Asks for the guild's log. */
  askForLog(): void {
    this.sendPage(Commands.C1906, LOG_PAGE, FIRST_PAGE);
  }

  lowerGuild(): void {
    this.sendToServer(Commands.C1907);
  }

  /** Gives the guild another name. */
  renameGuild(name: string): void {
    this.isSendCreate = true;
    this.sendToServer(Commands.C1910, this.getBytes().writeUTFString(name));
  }

  /** Asks when the guild ends, if the player may decide on that. */
  askForEnd(): void {
    if (this.model.checkHasAuthority(AuthorityType.Disband)) this.sendToServer(Commands.C1912);
  }

  /** Asks what a guild says of itself. */
  askForNotice(guild: number): void {
    this.sendToServer(Commands.C1913, this.getBytes().writeInt32(guild));
  }

  /** Gives to the guild. */
  donate(kind: number): void {
    this.sendToServer(Commands.C1899, this.getBytes().writeUint32(kind));
  }

  /** Makes equipment; the piece that goes into it is named by its id in the bag. */
  makePiece(recipe: number, piece = 0): void {
    this.sendToServer(Commands.C2204, this.getBytes().writeUint32(recipe).writeUint32(piece));
  }

  // Members

  /** Answers who wants to join: 0 takes him in. */
  answerApplicant(player: number, answer: number): void {
    this.sendToServer(Commands.C1874, this.getBytes().writeUint32(player).writeUint8(answer));
  }

  /** Answers several at once. */
  answerApplicants(answer: number, players: readonly number[]): void {
    const bytes = this.getBytes().writeUint8(answer).writeUint16(players.length);
    for (const id of players) bytes.writeUint32(id);
    this.sendToServer(Commands.C1898, bytes);
  }

  /** Says who comes in without being asked. */
  setAdmission(level: number, power: number, isAuto: boolean): void {
    const flag = isAuto ? 1 : 0;
    const payload = this.getBytes().writeUint16(level).writeUint32(power).writeUint16(flag);
    this.sendToServer(this.admissions, payload, { level, power, isAuto });
  }

  /** Turns members out. */
  expel(players: readonly number[]): void {
    const bytes = this.getBytes().writeUint32(players.length);
    for (const id of players) bytes.writeUint32(id);
    this.sendToServer(Commands.C1877, bytes);
  }

  /** Asks who belongs to the guild. */
  askForMembers(size = PAGE_SIZE, page = FIRST_PAGE, flag = 0): void {
    this.sendToServer(Commands.C1885, this.getBytes().writeUint8(size).writeUint8(page).writeUint8(flag));
  }

  /** Gives a member another post; 0 hands the leadership over. */
  appoint(player: number, post: number): void {
    this.sendToServer(Commands.C1886, this.getBytes().writeUint32(player).writeUint8(post));
  }

  /** Asks who wants to join. */
  askForApplicants(size = PAGE_SIZE, page = FIRST_PAGE): void {
    this.sendPage(Commands.C1887, size, page);
  }

  /** Accuses a leader who stays away. */
  accuseLeader(): void {
    this.sendToServer(Commands.C1914);
  }

  // Alliances

  /** Asks for the allies. */
  askForAllies(size = PAGE_SIZE, page = FIRST_PAGE): void {
    this.sendPage(Commands.C1892, size, page);
  }

  /** Offers a guild an alliance. */
  offerAlliance(guild: number): void {
    this.sendToServer(Commands.C1893, this.getBytes().writeUint32(guild));
  }

  /** Answers a guild that offers an alliance: 0 agrees. */
  answerAlliance(guild: number, answer: number): void {
    this.sendToServer(Commands.C1894, this.getBytes().writeUint32(guild).writeUint8(answer));
  }

  /** Ends an alliance. */
  endAlliance(guild: number): void {
    this.sendToServer(Commands.C1896, this.getBytes().writeUint32(guild));
  }

  /** Asks whose heads are those of allies. */
  askForAllyHeads(): void {
    this.sendToServer(Commands.C1897);
  }

  // The siege

  /** Asks who holds the city. */
  reqSwarDetail(): void {
    this.sendToServer(Commands.C1928);
  }

  /** Claims a reward. */
  claimReward(reward: number): void {
    this.sendToServer(Commands.C1930, this.getBytes().writeUint32(reward));
  }

  askForRewards(): void {
    this.sendToServer(Commands.C1931);
  }

  protected get model(): GuildModel {
    return GuildModel.ins();
  }

  protected get role() {
    return RoleModel.ins().info;
  }

  private sendPage(command: Commands, size: number, page: number): void {
    this.sendToServer(command, this.getBytes().writeUint8(size).writeUint8(page));
  }
}
