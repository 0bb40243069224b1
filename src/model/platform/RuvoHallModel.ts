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

/** A gift for players of the game hall or for sardo members. */
export interface RuvoPlatRow {
  id: number;
  type: number;
  /** What it asks for; turns of the role are tens of thousands. */
  parameters: number;
  items: Gifts;
  /** The condition as it is told. */
  num: number;
}

/** What a member of the platform gets or may buy. */
export interface RuvoMemberRow {
  id: number;
  /** 1 for a gift, 2 and 3 for purchases. */
  type: number;
  level: readonly [lowest: number, highest: number];
  item: Gifts;
  /** A title, when above 0. */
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

export const HallGift = { first: 1, login: 2, level: 3, hall: 4, sardo: 5, sardoMonth: 6 } as const;
/** From here on a condition means turns. */
export const TURN = 10_000;
/** Memberships show as a buff, by the lowest level of each. */
const BUFFS = [
  [9, 549],
  [6, 548],
  [2, 547],
] as const;
/** The member window has a page for two gifts each. */
const GIFTS_A_PAGE = 2;
const LAST_PAGE = 2;

/** What the game hall and the memberships of one platform give. */
export class RuvoHallModel extends BaseClass {
  /** The player came in through the hall. */
  isRuvoHallUser = false;
  hallloginday = 0;
  halllevel = 0;
  sardolevel = 0;
  /** Claimed gifts of the hall and for sardo members. */
  getFlag = 0;
  iconhallshow = false;
  memberlevel = 0;
  memberFlag = 0;
  /** Which groups of gifts have one to be taken. */
  readonly hallReds = [false, false, false, false];
  readonly sardoReds = [false, false];
  readonly memberReds = [false, false, false];

  /** Offers the hall's gifts to those who came through it. */
  get isHallOpen(): boolean {
    return this.iconhallshow && this.isRuvoHallUser;
  }

  setSerData(text: string): void {
    const state = parseObject(text);
    if (!state) return;
    const before = this.sardolevel;
    this.halllevel = numberOf(state.hall_level);
    this.sardolevel = numberOf(state.sardo_level);
    this.hallloginday = numberOf(state.login_day);
    this.getFlag = numberOf(state.flag);
    this.memberlevel = numberOf(state.vip_level);
    this.memberFlag = numberOf(state.vip_flag);
    const buff = BUFFS.find(([lowest]) => this.sardolevel >= lowest);
    if (this.sardolevel !== before && buff) memberBuffs.addFakeBuff(buff[1], 0);
    this.checkRuvohallRed();
  }

  getCfgDataArr(type: number): readonly RuvoPlatRow[] {
    return allBy(ConfigData.ins().RuvoPlat, { type });
  }

  isClaimed(row: RuvoPlatRow): boolean {
    return isClaimed(this.getFlag, row);
  }

  /** The player has what the gift asks for. */
  isReached({ type, parameters }: RuvoPlatRow): boolean {
    const { level, zslevel } = RoleModel.ins().info;
    if (type === HallGift.first) return true;
    if (type === HallGift.login) return this.hallloginday >= parameters;
    if (type === HallGift.hall) return this.halllevel >= parameters;
    if (type !== HallGift.level) return this.sardolevel >= parameters;
    return parameters < TURN ? level >= parameters : zslevel >= Math.floor(parameters / TURN);
  }

  checkRuvohallRed(): void {
    const open = Object.values(ConfigData.ins().RuvoPlat).filter((row) => !this.isClaimed(row));
    const isDue = (type: number) => open.some((row) => row.type === type && this.isReached(row));
    for (const i of this.hallReds.keys()) this.hallReds[i] = this.isHallOpen && isDue(HallGift.first + i);
    for (const i of this.sardoReds.keys()) this.sardoReds[i] = isDue(HallGift.sardo + i);
    if (this.isHallOpen && !open.some(({ type }) => type <= HallGift.hall)) this.iconhallshow = false;
    this.memberReds.fill(false);
    for (const row of allBy(ConfigData.ins().RuvoMember, { type: 1 }))
      if (!isClaimed(this.memberFlag, row) && row.level[0] <= this.memberlevel)
        this.memberReds[Math.min(Math.floor((row.id - 1) / GIFTS_A_PAGE), LAST_PAGE)] = true;
    Observer.ins().notify(RuvoHallEvent.RUVO_HALL_SARDO_INFO);
    Observer.ins().notify(operationEvents.ACTIVITY_RED_UPDATE);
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
