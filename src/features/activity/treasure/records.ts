import type { Table } from '../../../core/ConfigData';
import type { Cost } from '../../../model/item/cost';
import type { Reward } from '../../../model/item/SItem';

/** An item that the player can buy with treasure points. */
export interface TreasureGood {
  id: number;
  /** Number of the shop's tab, from 1. */
  type: number;
  /** Id of the item. */
  aim: number;
  /** How many of the item the player gets for the price. */
  num: number;
  /** The price in treasure points. */
  count: number;
  /** How many times a player can buy it; 0 for no limit. */
  limitBuy: number;
  /** The description of the item. */
  explain: string;
}

/** A reward for players who have drawn often enough today. */
export interface DailyTreasure {
  id: number;
  /** How many draws the player must make today to get the reward. */
  drawTime: number;
  reward: readonly Reward[];
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    /** The draw buttons: how many draws each one makes, and the cost. */
    Treasure: Table<{ id: number; count: number; cost: Cost }>;
    /** The grand prizes: the item, and how many of it the whole server can win. */
    TreasureShow: Table<{ reward: number; number: number; sort: number }>;
    TreasureDaily: Table<DailyTreasure>;
    /** The goods of the points shop. */
    TreasureChange: Table<TreasureGood>;
    /** The fortunes, words about a player's luck. The player gets one each day. */
    Tageskarte: Table<{ name: string }>;
  }
}

/** An entry of the log of won items. */
export interface TreasureLog {
  /** Name of the player who won the item. */
  name: string;
  itemId: number;
  num: number;
}

/** The fields of an item that any player of the server has won. */
export const WON = 'str:name i32:itemId i32:num';
/** The fields of an item that the player himself has won. */
export const OWN_WON = 'i32:itemId i32:num';
/** The fields that say how many times the player has bought something in the points shop. */
export const BOUGHT = 'i32:id i32:times';
/** The fields with the player's treasure points, his draws today, and his fortune. */
export const STATE = 'i32:integral i32:dailyCount i32:fortune';
