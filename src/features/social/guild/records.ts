import type { Table } from '../../../core/ConfigData';
import { type JsonObject, numberOf } from '../../../core/parseJson';

type Pair = readonly [itemId: number, count: number];

/** A level of the guild: its price, and the bonuses of the members. */
export interface GuildLevelRow {
  level: number;
  /** The money that the next level costs. */
  fund: number;
  /** Bonus on drops of monsters, in hundredths of a percent. */
  monsterLoot: number;
  /** Additional health. */
  hp: number;
  /** Bonus on attacks, in hundredths of a percent. */
  attackAdd: number;
  /** The most members. */
  member: number;
}

/** A kind of donation. */
export interface DonateRow {
  id: number;
  /** 1 if it is paid in ingots; otherwise gold. */
  type: number;
  cost: number;
  /** Money that the guild's fund gains. */
  reward1: number;
  /** Contribution points that the player gains. */
  reward2: number;
  /** The most donations a day. Only the value of the first kind counts, for all kinds together. */
  limit: number;
}

/** A recipe for equipment. */
export interface RecipeRow {
  id: number;
  /** Number of the group in which the window lists the recipe. */
  type: number;
  /** Name of that group. */
  typeName: string;
  /** Name of the recipe. */
  secondTypeName: string;
  /** One or two materials. */
  item: readonly Pair[];
  /** Kinds of equipment: one piece of them is used up. Empty if the recipe needs none. */
  equip: readonly number[];
  /** Price in gold. */
  consumeGold: number;
  /** The possible results. The second number of each entry is the id of an item. */
  library: readonly (readonly number[])[];
  /** Id of the effect that shows the result. */
  showId: number;
  /** Name of the equipment that is made. */
  text: string;
}

/** The boss that the guilds fight. Clock times are hours × 100 + minutes. */
export interface GuildBossRow {
  id: number;
  mapId: number;
  /** Id of the boss's figure. */
  mod: number;
  /** From this time on, the fight is announced. */
  wintime: number;
  startime: number;
  endtime: number;
  /** Price of a blessing in gold. */
  goldCOINS: number;
  /** Price of a blessing in ingots. */
  wing: number;
  /** The most blessings that a player can buy with gold. */
  goldCapping: number;
  /** The most blessings that a player can buy with ingots. */
  yuanbaoCapping: number;
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    /** For each right (`AuthorityType`), the posts that have it. */
    FactionAuthority: Table<{ authority: readonly number[] }>;
    /** Hours before a player may join a guild again, by the number of times that he has left one. */
    FactionCD: Table<{ time: number }>;
    /** For each post, the days for which the leader must have been offline before the member may accuse him. */
    FactionImpeach: Table<{ time: number }>;
    FactionDonate: Table<DonateRow>;
    GuildLevel: Table<GuildLevelRow>;
    EquipManufacture: Table<RecipeRow>;
    FactionBoss: Table<GuildBossRow>;
  }
}

/** Makes a function that reads a record from JSON. Missing numbers become 0, and missing texts ''. */
const createReader =
  <Numbers extends string, Texts extends string>(numbers: readonly Numbers[], texts: readonly Texts[]) =>
  (row: JsonObject): Record<Numbers, number> & Record<Texts, string> => {
    const record: Record<string, number | string> = {};
    for (const key of numbers) record[key] = numberOf(row[key]);
    for (const key of texts) record[key] = `${row[key] ?? ''}`;
    return record as Record<Numbers, number> & Record<Texts, string>;
  };

/** Reads the record of the own guild. */
export const toGuildInfo = createReader(
  ['id', 'autojoinlv', 'autojoinpower', 'isautojoin'],
  ['name', 'leader', 'notice'],
);
export type GuildInfo = ReturnType<typeof toGuildInfo>;

const readGuildRow = createReader(['id', 'level', 'num1', 'num2', 'vip_level'], ['name', 'leader']);
/** A guild in the list of all guilds. `num1` is the number of its members, and `num2` the most that it can have. */
export interface GuildRow extends ReturnType<typeof readGuildRow> {
  /** 0 while the player's application to this guild is open, 1 if he has withdrawn it. */
  isApply?: number;
}
export const toGuildRow = (row: JsonObject): GuildRow => readGuildRow(row);

/** Reads a member of the guild. `states` is 0 if he is online, otherwise the Unix second at which he logged out. */
export const toMember = createReader(
  ['id', 'post', 'states', 'battle', 'level', 'fly_level', 'job', 'gender', 'vip_level', 'donate'],
  ['name'],
);
export type GuildMember = ReturnType<typeof toMember>;

/** Reads a player who wants to join the guild. */
export const toApplicant = createReader(
  ['id', 'level', 'fly_level', 'job', 'gender', 'states', 'vip_level', 'time', 'battle'],
  ['name'],
);
export type GuildApplicant = ReturnType<typeof toApplicant>;

/** The member or applicant whose menu is open. Applicants have no post. */
export type MenuMember = Pick<GuildMember, 'id' | 'name' | 'job' | 'gender' | 'states'> & { post?: number };
