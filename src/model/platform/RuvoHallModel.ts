import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { operationEvents } from '../../core/events/operationEvents';
import { allBy } from '../../core/lookups';
import { Observer } from '../../core/Observer';
import { numberOf, parseObject } from '../../core/parseJson';
import { RoleModel } from '../role/RoleModel';
import { memberBuffs } from '../skill/memberBuffs';
import { type Gifts, isClaimed } from './gifts';
import { RuvoHallEvent } from './platEvents';

/** A gift for players who come from the platform's game hall, or who have a Sardo membership. */
export interface RuvoPlatRow {
  id: number;
  /** A value of `HallGift`. */
  type: number;
  /** What the player needs, for example a level. A reincarnation level is multiplied by `TURN`. */
  parameters: number;
  items: Gifts;
  /** `parameters` as windows show it. */
  num: number;
}

/** An offer for members of the platform. */
export interface RuvoMemberRow {
  id: number;
  /** 1 for a gift, 2 and 3 for offers that cost something. */
  type: number;
  /** Membership levels that get this offer. */
  level: readonly [lowest: number, highest: number];
  item: Gifts;
  /** Id of the title that the offer contains; 0 for none. */
  iconid: number;
  hp: number;
  battle: number;
  sprice: number;
  cprice: number;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    RuvoPlat: Table<RuvoPlatRow>;
    RuvoMember: Table<RuvoMemberRow>;
  }
}

/** What the gifts are for. The last two are for Sardo members, the others for players from the game hall. */
export const HallGift = { first: 1, login: 2, level: 3, hall: 4, sardo: 5, sardoMonth: 6 } as const;
/** Factor of reincarnation levels in `parameters`. Smaller values are levels. */
export const TURN = 10_000;
/** The buff that shows a Sardo membership, by the lowest level that gets it. */
const BUFFS = [
  [9, 549],
  [6, 548],
  [2, 547],
] as const;
/** Number of gifts on each page of the window for members. */
const GIFTS_A_PAGE = 2;
/** Index of the last page, which holds all further gifts. */
const LAST_PAGE = 2;

/** The gifts of the platform Ruvo: for players from its game hall, for Sardo members and for its own members. */
export class RuvoHallModel extends BaseClass {
  /** Whether the player comes from the game hall. */
  isRuvoHallUser = false;
  /** Number of days on which the player came from the game hall. */
  hallloginday = 0;
  halllevel = 0;
  /** Level of the Sardo membership. */
  sardolevel = 0;
  /** One bit for each claimed gift of `RuvoPlat`. */
  getFlag = 0;
  /** Whether the main window shows the icon of the game hall. */
  iconhallshow = false;
  memberlevel = 0;
  /** One bit for each claimed gift of `RuvoMember`. */
  memberFlag = 0;
  /** Whether a gift can be claimed, for each of the first four kinds of `HallGift`. */
  readonly hallReds = [false, false, false, false];
  /** Whether a gift can be claimed, for each of the last two kinds of `HallGift`. */
  readonly sardoReds = [false, false];
  /** Whether a gift for members can be claimed, for each page of their window. */
  readonly memberReds = [false, false, false];

  /** Whether the player can claim the gifts of the game hall. */
  get isHallOpen(): boolean {
    return this.iconhallshow && this.isRuvoHallUser;
  }

  /** Reads the server's message about the player's memberships. */
  setSerData(text: string): void {
    const state = parseObject(text);
    if (!state) return;
    const sardoLevelBefore = this.sardolevel;
    this.halllevel = numberOf(state.hall_level);
    this.sardolevel = numberOf(state.sardo_level);
    this.hallloginday = numberOf(state.login_day);
    this.getFlag = numberOf(state.flag);
    this.memberlevel = numberOf(state.vip_level);
    this.memberFlag = numberOf(state.vip_flag);
    const buff = BUFFS.find(([lowest]) => this.sardolevel >= lowest);
    if (this.sardolevel !== sardoLevelBefore && buff) memberBuffs.addFakeBuff(buff[1], 0);
    this.checkRuvohallRed();
  }

  getCfgDataArr(type: number): readonly RuvoPlatRow[] {
    return allBy(ConfigData.ins().RuvoPlat, { type });
  }

  isClaimed(row: RuvoPlatRow): boolean {
    return isClaimed(this.getFlag, row);
  }

  /** Whether the player has what a gift asks for. */
  isReached({ type, parameters }: RuvoPlatRow): boolean {
    const { level, zslevel } = RoleModel.ins().info;
    if (type === HallGift.first) return true;
    if (type === HallGift.login) return this.hallloginday >= parameters;
    if (type === HallGift.hall) return this.halllevel >= parameters;
    if (type !== HallGift.level) return this.sardolevel >= parameters;
    return parameters < TURN ? level >= parameters : zslevel >= Math.floor(parameters / TURN);
  }

  /** Checks again which gifts can be claimed, and announces the new state. */
  checkRuvohallRed(): void {
    this.updateHallReds();
    this.updateMemberReds();
    Observer.ins().notify(RuvoHallEvent.RUVO_HALL_SARDO_INFO);
    Observer.ins().notify(operationEvents.ACTIVITY_RED_UPDATE);
  }

  /** Updates `hallReds` and `sardoReds`. When all gifts of the game hall are claimed, its icon disappears. */
  private updateHallReds(): void {
    const unclaimed = Object.values(ConfigData.ins().RuvoPlat).filter((row) => !this.isClaimed(row));
    const canClaim = (type: number) => unclaimed.some((row) => row.type === type && this.isReached(row));
    for (const i of this.hallReds.keys()) this.hallReds[i] = this.isHallOpen && canClaim(HallGift.first + i);
    for (const i of this.sardoReds.keys()) this.sardoReds[i] = canClaim(HallGift.sardo + i);
    const hasHallGifts = unclaimed.some(({ type }) => type <= HallGift.hall);
    if (this.isHallOpen && !hasHallGifts) this.iconhallshow = false;
  }

  private updateMemberReds(): void {
    this.memberReds.fill(false);
    for (const row of allBy(ConfigData.ins().RuvoMember, { type: 1 })) {
      if (isClaimed(this.memberFlag, row) || row.level[0] > this.memberlevel) continue;
      const page = Math.min(Math.floor((row.id - 1) / GIFTS_A_PAGE), LAST_PAGE);
      this.memberReds[page] = true;
    }
  }

  getHallRed(): boolean {
    return this.iconhallshow && this.hallReds.includes(true);
  }

  getSardoRed(): boolean {
    return this.sardoReds.includes(true);
  }

  getMemberRed(): boolean {
    return this.memberReds.includes(true);
  }
}
