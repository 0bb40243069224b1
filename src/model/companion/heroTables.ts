import { ConfigData, type Table } from '../../core/ConfigData';

export type ItemCost = readonly [itemId: number, count: number];

/** A companion as the tables describe it. */
export interface HeroInfoRow {
  /** The companion's id. */
  index: number;
  name: string;
  quality: number;
  /** Number of the group in which lists show the companion. A higher group is better. */
  quality2: number;
  /** Kind of the companion, from 1 to 3. */
  signs: number;
  /** Companions with a lower number come first in lists. */
  order: number;
  skill: number;
  /** Id of the passive skill, if the companion has one. */
  skill2?: number;
  /** 1 if the book of cards shows the companion. */
  show: number;
  /** Id of the effect with which the companion appears on the map. */
  loginEffect?: number;
  icon: number;
  heroModel: number;
  weapon: number;
  maxStar: number;
  positionDes: string;
  /** Keys of the game's features from which players can get the companion. */
  item?: readonly number[];
  /** Number that is passed to the window of a feature in `item`, so that it shows the companion. */
  propsid?: number;
  /** Name of the special attribute; empty for none. */
  special?: string;
}

/** A star of a companion. Further columns contain the attributes that it gives, by their names. */
export interface HeroStarRow {
  skill: number;
  skillLevel: number;
  skill2: number;
  skillLevel2: number;
  /** Factor for the attributes of the companion's level, in ten-thousandths. */
  grow: number;
  /** Price of the next star. */
  cost: readonly ItemCost[];
  heroModel: number;
  signs: number;
  heroSkillName: string;
}

/** A level of the companions. All companions of a player have the same level. */
export interface HeroLevelRow {
  level: number;
  /** Experience that it takes from this level to the next. */
  exp: number;
  /** Level that the player himself needs before his companions can go beyond this level. */
  heroLevel: number;
  /** Damage that a fighting companion adds to each attack. */
  hurt: number;
}

/** A slot of the formation. */
export interface HeroPositionRow {
  index: number;
  /** Below 3 if companions in this slot fight. Those in other slots only give attributes. */
  type: number;
  /** Levels that the player needs for this slot. */
  open: readonly [reincarnation: number, level: number];
  /** Share of a companion's attributes that the player gets, in ten-thousandths. */
  change: number;
  /** Price of unlocking the slot; empty when it costs nothing. */
  item: readonly number[];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    HeroInfo: Table<HeroInfoRow>;
    /** The key is 100 × the companion's id + the star. */
    HeroStar: Table<HeroStarRow>;
    /** The key is 100 × the companion's id + the star of its card. Every number in a row is an attribute. */
    HeroCard: Table<object>;
    HeroLevel: Table<HeroLevelRow>;
    HeroPosition: Table<HeroPositionRow>;
  }
}

/** Factor of the companion's id in the keys of `HeroStar` and `HeroCard`. */
const ID_FACTOR = 100;

export const starRow = (id: number, star: number): HeroStarRow | undefined =>
  ConfigData.ins().HeroStar[id * ID_FACTOR + star];
export const cardRow = (id: number, star: number): object | undefined =>
  ConfigData.ins().HeroCard[id * ID_FACTOR + star];

/** Whether companions in slots of this type fight. */
export const isMainSlot = (type: number): boolean => type < 3;
