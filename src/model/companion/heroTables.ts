import { ConfigData, type Table } from '../../core/ConfigData';

export type ItemCost = readonly [itemId: number, count: number];

export interface HeroInfoRow {
  /** The companion's id. */
  index: number;
  name: string;
  quality: number;
  /** Group in lists, the highest first. */
  quality2: number;
  /** Kind, from 1 to 3. */
  signs: number;
  order: number;
  skill: number;
  /** The passive one, if any. */
  skill2?: number;
  /** 1 shows it in the book of cards. */
  show: number;
  /** Effect of its entrance on the map. */
  loginEffect?: number;
  icon: number;
  heroModel: number;
  weapon: number;
  maxStar: number;
  positionDes: string;
  /** Where it can be had: keys of opening rules, and what the window there is told. */
  item?: readonly number[];
  propsid?: number;
  /** Name of its special attribute; empty for none. */
  special?: string;
}

/** A star of a companion; its attributes stand in columns of their names. */
export interface HeroStarRow {
  skill: number;
  skillLevel: number;
  skill2: number;
  skillLevel2: number;
  /** In ten-thousandths. */
  grow: number;
  /** What the next star takes. */
  cost: readonly ItemCost[];
  heroModel: number;
  signs: number;
  heroSkillName: string;
}

export interface HeroLevelRow {
  level: number;
  /** Experience that completes this level. */
  exp: number;
  /** Level that the player needs to go on from here. */
  heroLevel: number;
  hurt: number;
}

/** A slot of the formation. */
export interface HeroPositionRow {
  index: number;
  /** Below 3 for those whose companions fight; the others only strengthen the player. */
  type: number;
  open: readonly [turn: number, level: number];
  /** Share of the attributes that reaches the player, in ten-thousandths. */
  change: number;
  /** Unlocks the slot once it could open; empty when nothing is needed. */
  item: readonly number[];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    HeroInfo: Table<HeroInfoRow>;
    /** By 100 × companion + star. */
    HeroStar: Table<HeroStarRow>;
    /** By 100 × companion + star of the card; every number is an attribute. */
    HeroCard: Table<object>;
    HeroLevel: Table<HeroLevelRow>;
    HeroPosition: Table<HeroPositionRow>;
  }
}

const RANKS = 100;

export const starRow = (id: number, star: number): HeroStarRow | undefined =>
  ConfigData.ins().HeroStar[id * RANKS + star];
export const cardRow = (id: number, star: number): object | undefined =>
  ConfigData.ins().HeroCard[id * RANKS + star];

/** Slots up to here have companions that fight. */
export const isMainSlot = (type: number): boolean => type < 3;
