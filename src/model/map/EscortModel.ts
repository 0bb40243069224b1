import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import { eventName } from '../../core/Observer';
import { serverDate } from '../../core/serverDate';
import type { Reward } from '../item/SItem';

/** A kind of cart that the player can hire for an escort. */
export interface EscortRow {
  /** Id of the cart, and of the creature that drives it. */
  id: number;
  name: string;
  cost: readonly [itemId: number, num: number];
  /** How many carts the player may escort in a day. */
  limit: number;
  /** How many carts the player may rob in a day. */
  robberyLimit: number;
  /** Reward for a cart that arrives. */
  win: readonly Reward[];
  /** Reward for a cart that was lost. */
  fail: readonly Reward[];
  /** Additional reward for a cart that arrives. The player must pay ingots for it. */
  winadditional: Reward;
  /** Additional reward for a cart that was lost. The player must pay ingots for it. */
  failadditional: Reward;
  /** Price of the additional reward in ingots. */
  Yuanbao: number;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    Escort: Table<EscortRow>;
  }
}

export const BiaoCheEvents = {
  UPDATE_YABIAO_INFO: eventName('UPDATE_YABIAO_INFO'),
  UPDATE_BIAOCHE_POS: eventName('UPDATE_BIAOCHE_POS'),
  /** The escort is over, and the player gets his reward without a walk to the NPC. */
  SHOW_REWARD: eventName('SHOW_REWARD'),
};

/** How an escort ended. */
export enum EscortResult {
  Arrived = 1,
  Lost = 2,
}

/** Row of `CommonParams` with the hours at which escorts are open, as hour × 100 + minute. */
const HOURS = 113;

/** The cart that the player escorts, and how many escorts and robberies he has left today. */
export class EscortModel extends BaseClass {
  /** Id of the cart that is on its way; 0 for none. */
  stateFlag = 0;
  /** Number of carts that the player has escorted today. */
  yabiaoNum = 0;
  /** Number of carts that the player has robbed today. */
  robbedcount = 10;
  /** Server second by which the cart must arrive. */
  biaoEndTime = 0;
  /** Id of the NPC who waits for the cart and pays for it. */
  readonly npcId = GConst.YaBiaoRewardNPC;
  /** The cart's present map and cell. */
  biaoChePosInfo: { map: number; x: number; y: number } | undefined;
  /** Result of the last escort, until the player has claimed his reward for it. */
  biaoCheResultInfo: { cart: number; result: EscortResult } | undefined;
  /** Whether the player walks beside the cart automatically. */
  autoFollowBiaoChe = false;

  /** The carts that can be hired. */
  get carts(): readonly EscortRow[] {
    return Object.values(ConfigData.ins().Escort);
  }

  get maxYabiaoTimes(): number {
    return this.carts.at(-1)?.limit ?? 0;
  }

  get maxRobTimes(): number {
    return this.carts.at(-1)?.robberyLimit ?? 0;
  }

  getLeftYaBiaoTimes(): number {
    return this.maxYabiaoTimes - this.yabiaoNum;
  }

  getLeftRobTimes(): number {
    return Math.max(this.maxRobTimes - this.robbedcount, 0);
  }

  /** Whether escorts are open now. Only the hours of the table count; minutes are ignored. */
  isYaBiaoOpenTime(): boolean {
    const times = ConfigData.ins().CommonParams[HOURS]?.Params ?? [];
    const [start = 0, end = 0] = times.map((time) => Math.floor(Number(time) / 100));
    const { hours } = serverDate();
    return hours >= start && hours < end;
  }

  /** Whether an NPC has a reward for the player. The NPC offers it until the player claims it. */
  isPaidBy(npc: number): boolean {
    return this.biaoCheResultInfo !== undefined && npc === this.npcId;
  }

  /** Whether the player escorts a cart now. */
  isYaBiaoing(): boolean {
    return this.stateFlag > 0;
  }

  /** Whether the player walks beside his cart automatically. */
  get followsCart(): boolean {
    return this.isYaBiaoing() && this.autoFollowBiaoChe;
  }

  /** Whether a map is the one on which the player's present escort ends. */
  isChangingSceneInYaBiao(scene = GConst.curSceneId): boolean {
    return this.isYaBiaoing() && scene === ConfigData.ins().CreatureNpc[this.npcId]?.map;
  }

  /** Whether an item pays for an escort. */
  isYaBiaoCostItem(itemId: number): boolean {
    return this.carts.some(({ cost }) => cost[0] === itemId);
  }

  /** Forgets the cart when the escort is over. */
  clearData(): void {
    this.biaoChePosInfo = undefined;
    this.biaoCheResultInfo = undefined;
    this.biaoEndTime = 0;
    this.autoFollowBiaoChe = false;
  }
}
