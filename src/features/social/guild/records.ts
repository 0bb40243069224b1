import type { Table } from '../../../core/ConfigData';
import { type JsonObject, numberOf } from '../../../core/parseJson';

type Pair = readonly [itemId: number, count: number];

/** What each level of a guild takes and gives; shares are in hundredths of a percent. */
export interface GuildLevelRow {
  level: number;
  /** What the next level takes. */
  fund: number;
  monsterLoot: number;
  hp: number;
  attackAdd: number;
  member: number;
}

export interface DonateRow {
  id: number;
  /** 1 for ingots; anything else is gold. */
  type: number;
  cost: number;
  /** What the guild gains, and the giver. */
  reward1: number;
  reward2: number;
  /** How often a day; that of the first kind counts for all. */
  limit: number;
}

/** How a piece of equipment is made. */
export interface RecipeRow {
  id: number;
  type: number;
  typeName: string;
  secondTypeName: string;
  /** One or two things. */
  item: readonly Pair[];
  /** One of these goes into it; none for recipes without. */
  equip: readonly number[];
  consumeGold: number;
  library: readonly (readonly number[])[];
  showId: number;
  text: string;
}

export interface GuildBossRow {
  id: number;
  mapId: number;
  mod: number;
  /** Clock times as hours × 100 + minutes. */
  wintime: number;
  startime: number;
  endtime: number;
  /** What a blessing costs in gold and in ingots, and how many one player may buy of each. */
  goldCOINS: number;
  wing: number;
  goldCapping: number;
  yuanbaoCapping: number;
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    /** Which posts have a right. */
    FactionAuthority: Table<{ authority: readonly number[] }>;
    /** Hours before one may join again, by how often one has left. */
    FactionCD: Table<{ time: number }>;
    /** Days that a leader must have been away before a post may impeach him. */
    FactionImpeach: Table<{ time: number }>;
    FactionDonate: Table<DonateRow>;
    GuildLevel: Table<GuildLevelRow>;
    EquipManufacture: Table<RecipeRow>;
    FactionBoss: Table<GuildBossRow>;
  }
}

/** Reads a record out of JSON by the columns it has. */
const reader =
  <Numbers extends string, Texts extends string>(numbers: readonly Numbers[], texts: readonly Texts[]) =>
  (row: JsonObject): Record<Numbers, number> & Record<Texts, string> => {
    const record: Record<string, number | string> = {};
    for (const key of numbers) record[key] = numberOf(row[key]);
    for (const key of texts) record[key] = `${row[key] ?? ''}`;
    return record as Record<Numbers, number> & Record<Texts, string>;
  };

/** The own guild. */
export const toGuildInfo = reader(
  ['id', 'autojoinlv', 'autojoinpower', 'isautojoin'],
  ['name', 'leader', 'notice'],
);
export type GuildInfo = ReturnType<typeof toGuildInfo>;

/** A guild that one may join, with its members and how many it has room for. */
const toRow = reader(['id', 'level', 'num1', 'num2', 'vip_level'], ['name', 'leader']);
export interface GuildRow extends ReturnType<typeof toRow> {
  /** 0 once the player has asked to join, 1 after he took that back. */
  isApply?: number;
}
export const toGuildRow = (row: JsonObject): GuildRow => toRow(row);

/** `states` is 0 for who is here, else the second since which he is away. */
export const toMember = reader(
  ['id', 'post', 'states', 'battle', 'level', 'fly_level', 'job', 'gender', 'vip_level', 'donate'],
  ['name'],
);
export type GuildMember = ReturnType<typeof toMember>;

export const toApplicant = reader(
  ['id', 'level', 'fly_level', 'job', 'gender', 'states', 'vip_level', 'time', 'battle'],
  ['name'],
);
export type GuildApplicant = ReturnType<typeof toApplicant>;

/** Whoever the menu of members is about. */
export type MenuMember = Pick<GuildMember, 'id' | 'name' | 'job' | 'gender' | 'states'> & { post?: number };
