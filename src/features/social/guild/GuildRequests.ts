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
  protected readonly applications = this.requestQueue<number>();
  protected readonly withdrawals = this.requestQueue<number>();
  protected readonly admissions = this.requestQueue<{ level: number; power: number; isAuto: boolean }>();

  constructor() {
    super();
    this.regOnce(Commands.C1870, Commands.C1871, Commands.C1872, Commands.C1873, Commands.C1874);
    this.regOnce(Commands.C1877, Commands.C1878, Commands.C1880, Commands.C1886, Commands.C1893);
    this.regOnce(Commands.C1894, Commands.C1896, Commands.C1898, Commands.C1899, Commands.C1907);
    this.regOnce(Commands.C1909, Commands.C1910, Commands.C1914, Commands.C1930, Commands.C2204);
    // The same request begins and stops it: what holds now must be known before the next.
    this.regOnceUntil(Commands.C1912, Commands.C1881);
  }

  // Guilds

  /** Founds a guild. */
  send2200(name: string, notice: string): void {
    this.isSendCreate = true;
    this.sendToServer(Commands.C1870, this.getBytes().writeUTFString(name).writeUTFString(notice));
  }

  /** Raises the guild's level. */
  send1871(): void {
    this.sendToServer(Commands.C1871, this.getBytes().writeByte(RAISE));
  }

  /** Asks a guild to take the player in. */
  send2202(guild: number, flag = 0): void {
    const payload = this.getBytes().writeUint32(guild).writeUint8(flag);
    if (this.sendToServer(Commands.C1872, payload)) this.applications.add(guild);
  }

  /** Takes that back. */
  send2203(guild: number): void {
    if (this.sendToServer(Commands.C1873, this.getBytes().writeUint32(guild))) this.withdrawals.add(guild);
  }

  /** Changes what the guild tells its members. */
  send2208(kind: number, notice: string): void {
    this.sendToServer(Commands.C1878, this.getBytes().writeUint8(kind).writeUTFString(notice));
  }

  sendNotice(notice: string): void {
    this.send2208(NOTICE, notice);
  }

  /** Leaves the guild. */
  send1880(): void {
    this.sendToServer(Commands.C1880);
  }

  /** Begins to end the guild, or stops that. */
  send1881(): void {
    this.sendToServer(Commands.C1881);
  }

  /** Asks which guilds there are. */
  send2212(size = PAGE_SIZE, page = FIRST_PAGE): void {
    this.sendPage(Commands.C1882, size, page);
  }

  /** Asks for a guild; 0 for the own one. */
  send1884(guild = 0, flag = 1): void {
    this.sendToServer(Commands.C1884, this.getBytes().writeUint32(guild).writeUint8(flag));
  }

  /** Asks how far the guild has come. */
  send1904(): void {
    this.sendToServer(Commands.C1904);
  }

  /** Asks for the guild's log. */
  send1906(): void {
    this.sendPage(Commands.C1906, LOG_PAGE, FIRST_PAGE);
  }

  send2236(): void {
    this.sendToServer(Commands.C1907);
  }

  /** Gives the guild another name. */
  send1910(name: string): void {
    this.isSendCreate = true;
    this.sendToServer(Commands.C1910, this.getBytes().writeUTFString(name));
  }

  /** Asks when the guild ends, if the player may decide on that. */
  send1912(): void {
    if (this.model.checkHasAuthority(AuthorityType.Disband)) this.sendToServer(Commands.C1912);
  }

  /** Asks what a guild says of itself. */
  send1913(guild: number): void {
    this.sendToServer(Commands.C1913, this.getBytes().writeInt32(guild));
  }

  /** Gives to the guild. */
  send1899(kind: number): void {
    this.sendToServer(Commands.C1899, this.getBytes().writeUint32(kind));
  }

  /** Makes equipment; the piece that goes into it is named by its id in the bag. */
  send2204(recipe: number, piece = 0): void {
    this.sendToServer(Commands.C2204, this.getBytes().writeUint32(recipe).writeUint32(piece));
  }

  // Members

  /** Answers who wants to join: 0 takes him in. */
  send1874(player: number, answer: number): void {
    this.sendToServer(Commands.C1874, this.getBytes().writeUint32(player).writeUint8(answer));
  }

  /** Answers several at once. */
  send2228(answer: number, players: readonly number[]): void {
    const bytes = this.getBytes().writeUint8(answer).writeUint16(players.length);
    for (const id of players) bytes.writeUint32(id);
    this.sendToServer(Commands.C1898, bytes);
  }

  /** Says who comes in without being asked. */
  send2238(level: number, power: number, isAuto: boolean): void {
    const flag = isAuto ? 1 : 0;
    const payload = this.getBytes().writeUint16(level).writeUint32(power).writeUint16(flag);
    if (this.sendToServer(Commands.C1909, payload)) this.admissions.add({ level, power, isAuto });
  }

  /** Turns members out. */
  send2207(players: readonly number[]): void {
    const bytes = this.getBytes().writeUint32(players.length);
    for (const id of players) bytes.writeUint32(id);
    this.sendToServer(Commands.C1877, bytes);
  }

  /** Asks who belongs to the guild. */
  send1885(size = PAGE_SIZE, page = FIRST_PAGE, flag = 0): void {
    this.sendToServer(Commands.C1885, this.getBytes().writeUint8(size).writeUint8(page).writeUint8(flag));
  }

  /** Gives a member another post; 0 hands the leadership over. */
  send2216(player: number, post: number): void {
    this.sendToServer(Commands.C1886, this.getBytes().writeUint32(player).writeUint8(post));
  }

  /** Asks who wants to join. */
  send1887(size = PAGE_SIZE, page = FIRST_PAGE): void {
    this.sendPage(Commands.C1887, size, page);
  }

  /** Accuses a leader who stays away. */
  send1914(): void {
    this.sendToServer(Commands.C1914);
  }

  // Alliances

  /** Asks for the allies. */
  send2222(size = PAGE_SIZE, page = FIRST_PAGE): void {
    this.sendPage(Commands.C1892, size, page);
  }

  /** Offers a guild an alliance. */
  send2223(guild: number): void {
    this.sendToServer(Commands.C1893, this.getBytes().writeUint32(guild));
  }

  /** Answers a guild that offers an alliance: 0 agrees. */
  send2224(guild: number, answer: number): void {
    this.sendToServer(Commands.C1894, this.getBytes().writeUint32(guild).writeUint8(answer));
  }

  /** Ends an alliance. */
  send2226(guild: number): void {
    this.sendToServer(Commands.C1896, this.getBytes().writeUint32(guild));
  }

  /** Asks whose heads are those of allies. */
  send2227(): void {
    this.sendToServer(Commands.C1897);
  }

  // The siege

  /** Asks who holds the city. */
  reqSwarDetail(): void {
    this.sendToServer(Commands.C1928);
  }

  /** Claims a reward. */
  send1930(reward: number): void {
    this.sendToServer(Commands.C1930, this.getBytes().writeUint32(reward));
  }

  send1931(): void {
    this.sendToServer(Commands.C1931);
  }

  protected get model(): GuildModel {
    return GuildModel.ins;
  }

  protected get role() {
    return RoleModel.ins().info;
  }

  private sendPage(command: Commands, size: number, page: number): void {
    this.sendToServer(command, this.getBytes().writeUint8(size).writeUint8(page));
  }
}
