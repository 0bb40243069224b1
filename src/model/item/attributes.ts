import { ConfigData, type Table } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';

/** An attribute of players and items, for example the highest attack or the chance of a critical hit. */
export interface PlayerBattleNumRow {
  id: number;
  /** The number that stands for the attribute in lists of random attributes. */
  type?: number;
  /** The name of the attribute's column in the tables of items and suits, and of its field in the player's record. */
  name2: string;
  /** The key of the attribute's name in the table `Lang`; empty for an attribute that is never shown. */
  sign: string;
  /** Not 0 if tips of items list the attribute. */
  AttributeShow: number;
  /** Not 0 if tips list the attribute among the special effects. */
  special: number;
  /** Colour of the attribute's name in tips, in hexadecimal digits without "#". */
  colour: string;
  /** 1 if the attribute's value is in hundredths of a percent. */
  isPer2: number;
  /** What one unit of the attribute is worth when fusions are compared. */
  value: number;
  /** 1 if a pop-up shows the player how much he gains of the attribute. */
  AttributeTip: number;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    PlayerBattleNum: Table<PlayerBattleNumRow>;
  }
}

/** The lower end of a range, and the job that the range matters to. */
interface RangeEnd {
  min: string;
  /** The job that the range matters to; 0 for every job. */
  job: number;
}

/**
 * Attributes with two ends, which are shown in one line, for example "10 - 20". The key is the column of the higher end.
 */
const RANGES: Record<string, RangeEnd> = {
  maxAttack: { min: 'minAttack', job: 1 },
  maxMagicAttack: { min: 'minMagicAttack', job: 2 },
  maxTao: { min: 'minTao', job: 3 },
  maxDefence: { min: 'minDefence', job: 0 },
  maxMagicDefence: { min: 'minMagicDefence', job: 0 },
  maxCutAttack: { min: 'minCutAttack', job: 0 },
};
/** The columns that belong to a range, for example `minAttack` and `maxAttack`. */
export const attAry = Object.entries(RANGES).flatMap(([max, { min }]) => [min, max]);

/** The attribute that each job attacks with. */
export const ATTACKS: Readonly<Record<number, 'maxAttack' | 'maxMagicAttack' | 'maxTao'>> = {
  1: 'maxAttack',
  2: 'maxMagicAttack',
  3: 'maxTao',
};

/** Attributes that raise the attack of one job by a percentage, with the number of the job. */
const JOB_ADDS: Record<string, number> = { attackAdd: 1, magicAttackAdd: 2, taoAttackAdd: 3 };

/** An attribute of an item or a table row, with its value there. */
export interface Attribute {
  row: PlayerBattleNumRow;
  name: string;
  /** The value. For a range, this is the lower end. */
  value: number;
  /** The higher end of a range; 0 for other attributes. */
  high: number;
}

/** Which attributes of other jobs `attributesOf` leaves out. */
export interface JobChoice {
  /** Leaves out the attacks of other jobs. */
  ownJob: boolean;
  /** Leaves out the percentages that raise the attacks of other jobs. */
  ownAdds?: boolean;
}

/** The number in a column of a table row; 0 if the row lacks the column. */
export const columnOf = (row: object | undefined, name: string): number =>
  Number((row as Record<string, unknown> | undefined)?.[name]) || 0;

/** The name of an attribute as players read it; `undefined` for one that is never shown. */
export const nameOf = ({ sign }: PlayerBattleNumRow): string | undefined =>
  sign && ConfigData.has('Lang') ? ConfigData.ins().Lang[sign]?.des : undefined;

/** Writes hundredths of a percent as a percentage: 250 becomes "2.5%". */
export const percentOf = (value: number): string => `${Math.floor(value) / 100}%`;

/** Finds a range by the column of its higher end; `undefined` for other columns. */
export const rangeOf = (column: string): RangeEnd | undefined => RANGES[column];

/** The attributes of a table row that players can see, in the order of the table of attributes. */
export function attributesOf(source: object, { ownJob, ownAdds = false }: JobChoice): Attribute[] {
  const isForOwnJob = (job = 0) => job === 0 || job === GConst.MYJOB;
  const found: Attribute[] = [];
  for (const row of Object.values(ConfigData.ins().PlayerBattleNum)) {
    const value = columnOf(source, row.name2);
    const name = value === 0 ? undefined : nameOf(row);
    if (name === undefined) continue;
    const range = rangeOf(row.name2);
    if (range) {
      if (!ownJob || isForOwnJob(range.job))
        found.push({ row, name, value: columnOf(source, range.min), high: value });
    } else if (!attAry.includes(row.name2)) {
      if (!ownAdds || isForOwnJob(JOB_ADDS[row.name2])) found.push({ row, name, value, high: 0 });
    }
  }
  return found;
}

/** Writes a value for a tip: a range if `high` is above 0, otherwise a percentage or a plain number. */
export function valueText(value: number, high: number, isPercent: boolean): string {
  if (high > 0) return `${value} - ${high}`;
  return isPercent ? percentOf(value) : `${value}`;
}

const colored = (text: string, color: string) => `<font color='${color}'>${text}</font>`;

/** The first half of a line about an attribute: its name and a colon. */
export const keyMarkup = (name: string, color: string) => colored(`${name.trim()}：`, color);
/** The second half of a line about an attribute: its value. */
export const valueMarkup = (text: string, color: string) => colored(text, color);
