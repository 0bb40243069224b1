import { ConfigData, type Table } from '../../core/ConfigData';

/** How a boss looks in its window. */
export interface BossPortrait {
  /** Number of its figure and of its picture. */
  mod: number;
  /** Place and scale of its figure, separated by commas. */
  bossFightXY: string;
}

/** A boss of the field, as the tables know it. */
export interface BossRow extends BossPortrait {
  /** 1 an elite boss, 2 a branded one; the group and the place in it. */
  tab: number;
  subTab: number;
  subTab2: number;
  creatureId: number;
  /** Where it lives. */
  mapId: readonly number[];
  /** What it may leave: item and count. */
  item: readonly (readonly [item: number, count: number])[];
  /** Kinds of monsters that are this boss. */
  breatureRelation: readonly number[];
  name: string;
  listName: string;
  type: number;
  level: number;
  /** How large its figure is among the bounties, across and up, separated by a comma. */
  modleScale: string;
  /** Name of its group, and the two pictures of its caption. */
  title: string;
  tabname: readonly string[];
}

/** A boss that wears a brand, where it lives. */
export interface BrandedBoss {
  /** Its own number, and that of its kind. */
  id: number;
  entryId: number;
  px: number;
  py: number;
  /** Server seconds; 0 while it lives. */
  revivalTime: number;
  owner: string;
}

/** A boss's last death on a map, and when it lives again. */
export interface BossKill {
  map: number;
  time: number;
  birth: number;
  killer: string;
}

/** A map on which bosses live. Those with the same sign are reached through the same townsperson. */
export interface BossFightMapRow {
  mapId: number;
  sign: number;
  name: string;
  /** What it asks for, in words and as a rule: 1 a level, 2 a turn. */
  level: string;
  type: number;
  param: number;
  text: string;
  transId: readonly number[];
}

export interface EnterMapLimitRow {
  limitType: number;
  limitValue: number;
  /** What entering costs. */
  limitType2: number;
  limitValue2: number;
  doubleLimit: number;
  taskRestrict: string;
  /** Hours in which one may come in, by weekday. */
  enterTime2?: readonly (readonly [weekday: number, from: number, to: number])[];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    Boss: Table<BossRow>;
    BossFightMap: Table<BossFightMapRow>;
    EnterMapLimit: Table<EnterMapLimitRow>;
  }
}

/** How the figure of a boss stands in the window. */
export function stanceOf({ bossFightXY }: BossPortrait): {
  x: number;
  y: number;
  scaleX: number;
  scaleY: number;
} {
  const [x, y, scaleX, scaleY] = bossFightXY.split(',').map(Number);
  return { x, y, scaleX, scaleY };
}

export const bossRows = (): BossRow[] => Object.values(ConfigData.ins().Boss);
export const bossMaps = (): BossFightMapRow[] => Object.values(ConfigData.ins().BossFightMap);

/** Where the creatures of an entry come to life. */
interface SpawnRow {
  entry: number;
  map: number;
  positionX: number;
  positionY: number;
  /** Milliseconds until the next comes to life. */
  refreshTime?: number;
}

export const spawnRows = (): SpawnRow[] =>
  Object.values(ConfigData.ins().CreatureSpawns as unknown as Table<SpawnRow>);

/** How many of one kind live on a map. */
export interface BossData {
  entryId: number;
  bossNum: number;
  type: number;
}

export interface BossMapNumData {
  mapId: number;
  bossInfo: readonly BossData[];
}

/** A line of what bosses have left to players. */
export interface BossLootData {
  /** Local time as fourteen digits. */
  loottime: number;
  playerid: number;
  playername: string;
  creatureid: number;
  creaturename: string;
  itemId: number;
  istop: number;
  index: number;
  mapId: number;
}

export interface BossLootPage {
  page: number;
  pagemax: number;
  list: readonly BossLootData[];
}
