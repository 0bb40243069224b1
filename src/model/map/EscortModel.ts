import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import { eventName } from '../../core/Observer';
import { serverDate } from '../../core/serverDate';
import type { Reward } from '../item/SItem';

/** A cart that one may hire; its id is also the kind of monster that drives it. */
export interface EscortRow {
  id: number;
  name: string;
  cost: readonly [itemId: number, num: number];
  /** Escorts and robberies a day. */
  limit: number;
  robberyLimit: number;
  /** What a cart brings that arrives, and one that is lost; and what ingots add to it. */
  win: readonly Reward[];
  fail: readonly Reward[];
  winadditional: Reward;
  failadditional: Reward;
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
  /** It is over, and the player is to be paid at once. */
  SHOW_REWARD: eventName('SHOW_REWARD'),
};

/** How an escort ended. */
export enum EscortResult {
  Arrived = 1,
  Lost = 2,
}

const HOURS = 113;

/** The cart that the player guards, and how often he may still do so today. */
export class EscortModel extends BaseClass {
  /** The cart on its way; 0 for none. */
  stateFlag = 0;
  yabiaoNum = 0;
  robbedcount = 10;
  /** Until when it must have arrived, in server seconds. */
  biaoEndTime = 0;
  readonly npcId = GConst.YaBiaoRewardNPC;
  biaoChePosInfo: { map: number; x: number; y: number } | undefined;
  /** How it ended, until the player has come to who pays for it. */
  biaoCheResultInfo: { cart: number; result: EscortResult } | undefined;
  /** The player walks beside the cart by himself. */
  autoFollowBiaoChe = false;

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

  /** Only the hours of the table count. */
  isYaBiaoOpenTime(): boolean {
    const [start = 0, end = 0] = (ConfigData.ins().CommonParams[HOURS]?.Params ?? []).map((time) =>
      Math.floor(Number(time) / 100),
    );
    const { hours } = serverDate();
    return hours >= start && hours < end;
  }

  /** Who waits for the cart pays as often as the player comes, until he has taken it. */
  isPaidBy(npc: number): boolean {
    return this.biaoCheResultInfo !== undefined && npc === this.npcId;
  }

  isYaBiaoing(): boolean {
    return this.stateFlag > 0;
  }

  get followsCart(): boolean {
    return this.isYaBiaoing() && this.autoFollowBiaoChe;
  }

  /** The cart drives on across that border, and what is shown of it stays. */
  isChangingSceneInYaBiao(scene = GConst.curSceneId): boolean {
    return this.isYaBiaoing() && scene === ConfigData.ins().CreatureNpc[this.npcId]?.map;
  }

  isYaBiaoCostItem(itemId: number): boolean {
    return this.carts.some(({ cost }) => cost[0] === itemId);
  }

  clearData(): void {
    this.biaoChePosInfo = this.biaoCheResultInfo = undefined;
    this.biaoEndTime = 0;
    this.autoFollowBiaoChe = false;
  }
}
