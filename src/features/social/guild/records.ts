import type { Table } from '../../../core/ConfigData';
import { type JsonObject, numberOf } from '../../../core/parseJson';

type Pair = readonly [itemId: number, count: number];

/** A row of the table of guild levels: the price of the level, and the bonuses for members. */
export interface GuildLevelRow {
  level: number;
  /** Money from the guild's fund that the next level costs. */
  fund: number;
  /** Bonus on drops of monsters, in hundredths of a percent. */
  monsterLoot: number;
  /** Health that each member gets in addition. */
  hp: number;
  /** Bonus on attacks, in hundredths of a percent. */
  attackAdd: number;
  /** The largest number of members. */
  member: number;
}

/** One way to donate to the guild, with gold or with ingots. */
export interface DonateRow {
  id: number;
  /** 1 if the player pays with ingots, otherwise he pays with gold. */
  type: number;
  cost: number;
  /** Money that is added to the guild's fund. */
  reward1: number;
  /** Contribution points that the player gains. */
  reward2: number;
  /** How many donations a player can make each day. Only the value in the first row is used, for all rows together. */
  limit: number;
}

/** A recipe for making equipment in the guild. */
export interface RecipeRow {
  id: number;
  /** Number of the group in which the window lists the recipe. */
  type: number;
  /** Name of the group in which the recipe is listed. */
  typeName: string;
  /** Name of the recipe. */
  secondTypeName: string;
  /** One or two materials. */
  item: readonly Pair[];
  /** Kinds of equipment of which the recipe uses up one piece. Empty if it uses up none. */
  equip: readonly number[];
  /** Price in gold. */
  consumeGold: number;
  /** Items that the recipe can produce. The second number of each entry is the item's id. */
  library: readonly (readonly number[])[];
  /** Id of the effect that shows the result. */
  showId: number;
  /** Name of the equipment that is made. */
  text: string;
}

/**
 * Settings of the guild boss, a monster that the guilds fight at a fixed time. Clock times are hours × 100 + minutes.
 */
export interface GuildBossRow {
  id: number;
  mapId: number;
  /** Id of the boss's animated picture. */
  mod: number;
  /** Clock time from which on the fight is announced. */
  wintime: number;
  startime: number;
  endtime: number;
  /** Price in gold of a blessing, which makes the guild's attacks stronger. */
  goldCOINS: number;
  /** Price in ingots of a blessing, which makes the guild's attacks stronger. */
  wing: number;
  /** How many blessings a player can buy with gold. */
  goldCapping: number;
  /** How many blessings a player can buy with ingots. */
  yuanbaoCapping: number;
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    /** The posts that have each right. The key is a value of `AuthorityType`. */
    FactionAuthority: Table<{ authority: readonly number[] }>;
    /** Hours that a player must wait before he can join a guild again. The key is how often he has left a guild. */
    FactionCD: Table<{ time: number }>;
    /** Days that the leader must be offline before a member can ask to replace him. The key is the member's post. */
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
  /**
   * 0 if the player has an open application to this guild, 1 if he has withdrawn it. Undefined if he hasn't applied.
   */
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
