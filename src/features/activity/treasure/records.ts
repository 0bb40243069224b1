import type { Table } from '../../../core/ConfigData';
import type { Cost } from '../../../model/item/cost';
import type { Reward } from '../../../model/item/SItem';

/** Something that points of the hunt are given for. */
export interface TreasureGood {
  id: number;
  /** Page of the shop, from 1. */
  type: number;
  aim: number;
  num: number;
  /** Its price in points. */
  count: number;
  /** How many times it can be had; 0 for any number. */
  limitBuy: number;
  explain: string;
}

export interface DailyTreasure {
  id: number;
  /** Draws that it takes today. */
  drawTime: number;
  reward: readonly Reward[];
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    /** What a press of a button draws, and for what. */
    Treasure: Table<{ id: number; count: number; cost: Cost }>;
    /** The great prizes, and how many of each there are. */
    TreasureShow: Table<{ reward: number; number: number; sort: number }>;
    TreasureDaily: Table<DailyTreasure>;
    TreasureChange: Table<TreasureGood>;
    /** What the day's fortune is called. */
    Tageskarte: Table<{ name: string }>;
  }
}

/** Who has drawn what. */
export interface TreasureLog {
  name: string;
  itemId: number;
  num: number;
}

/** Lists of packets: a prize that was won, of whoever or of the player; a thing bought so many times. */
export const WON = 'str:name i32:itemId i32:num';
export const OWN_WON = 'i32:itemId i32:num';
export const BOUGHT = 'i32:id i32:times';
export const STATE = 'i32:integral i32:dailyCount i32:fortune';
