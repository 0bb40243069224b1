import type { Table } from '../../core/ConfigData';
import { type JsonObject, numberOf, objectsOf } from '../../core/parseJson';
import type { Reward } from '../../model/item/SItem';

export interface SignRow {
  itemId: number;
  itemNum: number;
}

export interface LevelGiftRow {
  index: number;
  /** What must be reached: 0 a level, 1 a turn. */
  type: number;
  conditon: number;
  rewardList: readonly Reward[];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    Sign: Table<SignRow>;
    LevelGift: Table<LevelGiftRow>;
  }
}

/** A level gift, and whether the player has it. */
export interface LevelAward extends LevelGiftRow {
  target: 0 | 1;
}

/** A chest for so many days signed in a month. */
export interface SignBox {
  sign_day: number;
  flag: number;
  items: Reward[];
}

export interface OnlineAward {
  type: number;
  needtime: number;
  items: Reward[];
}

export interface OnlineInfo {
  /** Seconds online today when the server answered. */
  online: number;
  flag: number;
  price: OnlineAward[];
}

export interface OfflineInfo {
  double: number;
  treble: number;
  leave_time: number;
  items: Reward[];
}

/** The server names an item's number and count differently from list to list. */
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
