import type { Cell } from './table';

/** The columns of the table of items, with the values of an item whose row doesn't name them. */
export const DEFAULTS = {
  entry: 0,
  name1: '',
  /** The colour of the name. */
  field4: '',
  /** 0 for items that can be used, 1 for equipment, 2 for materials. */
  type: 0,
  subtype: 0,
  /** The slot of a piece of equipment. */
  inventorytype: 0,
  /** The job that can use the item; 0 for all. */
  allowableclass: 0,
  /** The sex that can use the item; 0 for both. */
  allowablerace: 0,
  requiredlevel: 1,
  /** The reincarnation level that a player needs; 0 for none. */
  spquiredlevel: 0,
  /** The level that a player needs for ordinary equipment, in place of `requiredlevel`. */
  itemlevel: 1,
  level: 0,
  /** The grade. A piece of a higher grade replaces one of a lower grade. */
  advance: 0,
  /** 1 or more for pieces of a suit. */
  flags: 0,
  quality: 1,
  suitType: 0,
  /** 1 if the item is used automatically when the player gets it. */
  autoUse: 0,
  /** The same as `autoUse`, but the windows show the item before it is used. */
  autoUse2: 0,
  /** 1 if the piece can be strengthened. */
  isStrengthen: 0,
  /** How many of the item fit into one slot. */
  pageLanguage: 1,
  /** 1 if the player can use several at once. */
  itemstatscount: 0,
  statscountBtn: 0,
  /** 1 if a pop-up offers the item when the player gets it. */
  Popup: 0,
  useParams: [],
  /** The window that opens when the player uses the item. */
  operateLink: '',
  description: '',
  equipDes: '',
  /** The number of the picture. */
  displayId: 0,
  /** The look on the player's figure, for weapons and dresses. */
  displayId2: 0,
  /** 1 if the item shows a mark when it is bound to the player. */
  lockTips: 0,
  /** 1 if the item has an effect that reminds the player to use it. */
  redpointShow: 0,
  /** The kind of drops that the item belongs to. Players choose which kinds they pick up. */
  setType: 0,
  hp: 0,
  minAttack: 0,
  maxAttack: 0,
  minMagicAttack: 0,
  maxMagicAttack: 0,
  minTao: 0,
  maxTao: 0,
  minDefence: 0,
  maxDefence: 0,
  minMagicDefence: 0,
  maxMagicDefence: 0,
  crit: 0,
  critHurt: 0,
  defenceIgnore: 0,
  luck: 0,
  attackSpeed: 0,
  monsterDamageAdd: 0,
  monsterDamageDec: 0,
  monsterParalysis: 0,
  monsterSubRecovery: 0,
  zhansha: 0,
  antiCritHurt: 0,
  antiParalysis: 0,
};

/** The `subtype` of items that can be used: what using them does. */
export const Use = {
  heal: 1,
  travel: 2,
  openBox: 3,
  /** The player chooses one item of the box. */
  chooseFromBox: 5,
  getGold: 8,
  getExperience: 12,
  getCompanion: 19,
  getCard: 20,
  getStorageCell: 25,
} as const;

/** A row of the table of items. Columns that it doesn't name have their value from `DEFAULTS`. */
export interface Item {
  [column: string]: Cell | undefined;
  entry: number;
  name1: string;
  displayId: number;
  quality?: number;
}

/** For an item that is spent in a window. Using it opens the window, on the given page; pages count from 1. */
export const spentIn = (window: number, page = 0): { operateLink: string } => ({
  operateLink: page > 0 ? `operate,${window},${page}` : `operate,${window}`,
});

/** For an item that an NPC takes. Using it leads the player to him. */
export const takenBy = (npc: number): { operateLink: string } => ({
  operateLink: `task_track_link_npc,0,0,0,${npc}`,
});

/** Makes the row of an item of which 999 fit into one slot. `more` contains its other columns. */
export const thing = (
  entry: number,
  name1: string,
  displayId: number,
  quality: number,
  description: string,
  more = {},
): Item => ({
  entry,
  name1,
  displayId,
  quality,
  description,
  pageLanguage: 999,
  ...more,
});
