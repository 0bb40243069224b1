import { ConfigData, type Table } from '../../core/ConfigData';

/** How a boss looks in its window. */
export interface BossPortrait {
  /** Id of the boss's figure, and of its picture. */
  mod: number;
  /** Position and scale of the figure: "x,y,scaleX,scaleY". */
  bossFightXY: string;
}

/** A boss on a map that is open to all players. */
export interface BossRow extends BossPortrait {
  /** Tab of the window: 1 for elite bosses, 2 for branded bosses (which drop branded equipment). */
  tab: number;
  /** Number of the boss's group on its tab. */
  subTab: number;
  /** Number of the boss in its group. */
  subTab2: number;
  creatureId: number;
  /** The maps on which the boss appears. */
  mapId: readonly number[];
  /** Possible drops. */
  item: readonly (readonly [item: number, count: number])[];
  /** Ids of all creatures that count as this boss. */
  breatureRelation: readonly number[];
  name: string;
  listName: string;
  type: number;
  level: number;
  /** Scale of the figure in the window of bounties: "scaleX,scaleY". */
  modleScale: string;
  /** Name of the boss's group. */
  title: string;
  /** The two pictures that make up the group's caption. */
  tabname: readonly string[];
}

/** A branded boss (a boss that drops branded equipment) on a map. */
export interface BrandedBoss {
  id: number;
  /** Id of the creature. */
  entryId: number;
  px: number;
  py: number;
  /** Server second at which the boss revives; 0 while it is alive. */
  revivalTime: number;
  owner: string;
}

/** The last death of a boss on a map. */
export interface BossKill {
  map: number;
  /** Server second of the death. */
  time: number;
  /** Server second at which the boss revives; 0 while it is alive. */
  birth: number;
  /** Name of the player who killed the boss. */
  killer: string;
}

/** A map on which bosses appear. */
export interface BossFightMapRow {
  mapId: number;
  /** Players reach all maps with the same `sign` through the same NPC. */
  sign: number;
  name: string;
  /** The level that the player needs, as a text. */
  level: string;
  /** What `param` counts: 1 the player's level, 2 his reincarnation level. */
  type: number;
  param: number;
  text: string;
  transId: readonly number[];
}

/** What a player needs to enter a map. `entryRules.ts` has the kinds of conditions. */
export interface EnterMapLimitRow {
  /** Kind of the condition: a key of `RULES` in `entryRules.ts`. `limitValue` is what the player needs for it. */
  limitType: number;
  limitValue: number;
  /**
   * Kind of the price; `limitValue2` is the amount. If `doubleLimit` is 1, they are the kind of level that the player
   * needs, and that level.
   */
  limitType2: number;
  limitValue2: number;
  /** 1 if the player needs both a privilege card and a level. */
  doubleLimit: number;
  /** The message for players who may not enter. */
  taskRestrict: string;
  /** Hours at which players may enter, by weekday. */
  enterTime2?: readonly (readonly [weekday: number, from: number, to: number])[];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    Boss: Table<BossRow>;
    BossFightMap: Table<BossFightMapRow>;
    EnterMapLimit: Table<EnterMapLimitRow>;
  }
}

/** Position and scale of a boss's figure in its window. */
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

/** A place where a creature appears. */
interface SpawnRow {
  /** Id of the creature. */
  entry: number;
  map: number;
  positionX: number;
  positionY: number;
  /** Milliseconds from the creature's death to its revival. */
  refreshTime?: number;
}

export const spawnRows = (): SpawnRow[] =>
  Object.values(ConfigData.ins().CreatureSpawns as unknown as Table<SpawnRow>);

/** How many living bosses of one kind a map has. */
export interface BossData {
  /** Id of the creature. */
  entryId: number;
  bossNum: number;
  type: number;
}

/** The living bosses of a map. */
export interface BossMapNumData {
  mapId: number;
  bossInfo: readonly BossData[];
}

/** An item that a boss has dropped for a player. */
export interface BossLootData {
  /** Server second at which the boss dropped the item. */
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

/** A page of the list of drops. */
export interface BossLootPage {
  page: number;
  pagemax: number;
  list: readonly BossLootData[];
}
