import type { Table } from '../../core/ConfigData';
import { type JsonObject, numberOf, objectsOf } from '../../core/parseJson';
import type { Reward } from '../../model/item/SItem';

/** The reward for a sign-in. The table has one row for each sign-in of a month. */
export interface SignRow {
  itemId: number;
  itemNum: number;
}

/** A level gift requires either a level or a reincarnation level. */
export const LevelGiftType = { level: 0, reincarnation: 1 } as const;

export interface LevelGiftRow {
  index: number;
  /** Whether a level or a reincarnation level is required, see `LevelGiftType`. */
  type: number;
  /** The level or reincarnation level that the player must reach. */
  conditon: number;
  rewardList: readonly Reward[];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    Sign: Table<SignRow>;
    LevelGift: Table<LevelGiftRow>;
  }
}

export interface LevelAward extends LevelGiftRow {
  /** 1 if the player has claimed the gift, otherwise 0. */
  target: 0 | 1;
}

/** A chest that the player can open after a number of sign-ins in one month. */
export interface SignBox {
  /** How often the player must sign in to open the chest. */
  sign_day: number;
  /** Greater than 0 if the player has opened the chest already. */
  flag: number;
  items: Reward[];
}

/** A gift for the time that the player has been online today. */
export interface OnlineAward {
  /** Number of the gift; 1 is the first one. */
  type: number;
  /** How many seconds the player must be online. */
  needtime: number;
  items: Reward[];
}

export interface OnlineInfo {
  /** Seconds that the player was online today, at the time of the server's answer. */
  online: number;
  /** The claimed gifts, one bit for each: bit 0 for the gift with `type` 1. */
  flag: number;
  price: OnlineAward[];
}

/** The reward for the time that the player was offline. */
export interface OfflineInfo {
  /** Price in ingots to get the reward twice; 0 if there is no reward. */
  double: number;
  /** Price in ingots to get the reward three times; 0 if there is no reward. */
  treble: number;
  /** Seconds that the player was offline. */
  leave_time: number;
  items: Reward[];
}

/** Reads a list of items. The server names the id and the count differently in each kind of list. */
const readRewards = (value: unknown): Reward[] =>
  objectsOf(value).map(({ id, itemid, itemId, item_id, num, item_num }) => [
    numberOf(id ?? itemid ?? itemId ?? item_id),
    numberOf(num ?? item_num),
  ]);

export const readBoxes = (value: unknown): SignBox[] =>
  objectsOf(value).map(({ sign_day, flag, items }) => ({
    sign_day: numberOf(sign_day),
    flag: numberOf(flag),
    items: readRewards(items),
  }));

export const readOnline = ({ online, flag, price }: JsonObject): OnlineInfo => ({
  online: numberOf(online),
  flag: numberOf(flag),
  price: objectsOf(price).map(({ type, needtime, items }) => ({
    type: numberOf(type),
    needtime: numberOf(needtime),
    items: readRewards(items),
  })),
});

/** Reads the reward for time offline. Returns null if there is none. */
export function readOffline({ reward_info }: JsonObject): OfflineInfo | null {
  const [info] = objectsOf([reward_info]);
  if (!info) return null;
  const { double, treble, leave_time, items } = info;
  return {
    double: numberOf(double),
    treble: numberOf(treble),
    leave_time: numberOf(leave_time),
    items: readRewards(items),
  };
}
