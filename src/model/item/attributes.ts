import { ConfigData, type Table } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';

export interface PlayerBattleNumRow {
  id: number;
  /** What random attributes call it. */
  type?: number;
  /** Its column in the tables of items and suits, and its name in the role's record. */
  name2: string;
  /** Key of its name among the configuration texts; empty for what is never shown. */
  sign: string;
  /** Tips of items list it, and whether among the special effects. */
  AttributeShow: number;
  special: number;
  colour: string;
  /** 1 counts in hundredths of a percent. */
  isPer2: number;
  /** What one unit is worth. */
  value: number;
  /** 1 shows gains of it. */
  AttributeTip: number;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    PlayerBattleNum: Table<PlayerBattleNumRow>;
  }
}

/** Attributes that lie between two numbers; they show once, on the higher one. An attack is one job's. */
const RANGES: Record<string, { min: string; job: number }> = {
  maxAttack: { min: 'minAttack', job: 1 },
  maxMagicAttack: { min: 'minMagicAttack', job: 2 },
  maxTao: { min: 'minTao', job: 3 },
  maxDefence: { min: 'minDefence', job: 0 },
  maxMagicDefence: { min: 'minMagicDefence', job: 0 },
  maxCutAttack: { min: 'minCutAttack', job: 0 },
};
export const attAry = Object.entries(RANGES).flatMap(([max, { min }]) => [min, max]);

/** What each job hits with. */
export const ATTACKS: Readonly<Record<number, 'maxAttack' | 'maxMagicAttack' | 'maxTao'>> = {
  1: 'maxAttack',
  2: 'maxMagicAttack',
  3: 'maxTao',
};

/** Gains of an attack in percent, which are one job's too. */
const JOB_ADDS: Record<string, number> = { attackAdd: 1, magicAttackAdd: 2, taoAttackAdd: 3 };

/** An attribute with its value in some row. */
export interface Attribute {
  row: PlayerBattleNumRow;
  /** As the texts have it. */
  name: string;
  value: number;
  /** The higher end of a range. */
  high: number;
}

/** How far attributes of other jobs are listed. */
export interface JobChoice {
  ownJob: boolean;
  ownAdds?: boolean;
}

/** A column that only the table of attributes names. */
export const columnOf = (row: object | undefined, name: string): number =>
  Number((row as Record<string, unknown> | undefined)?.[name]) || 0;

export const nameOf = ({ sign }: PlayerBattleNumRow): string | undefined =>
  sign && ConfigData.has('Lang') ? ConfigData.ins().Lang[sign]?.des : undefined;

/** Hundredths of a percent as a text. */
export const percentOf = (value: number): string => `${Math.floor(value) / 100}%`;

export const rangeOf = (column: string) => RANGES[column];

/** The shown attributes of a row, in the table's order. */
export function attributesOf(source: object, { ownJob, ownAdds = false }: JobChoice): Attribute[] {
  const found: Attribute[] = [];
  for (const row of Object.values(ConfigData.ins().PlayerBattleNum)) {
    const value = columnOf(source, row.name2);
    const name = value === 0 ? undefined : nameOf(row);
    if (name === undefined) continue;
    const range = RANGES[row.name2];
    if (range) {
      if (!ownJob || range.job === 0 || range.job === GConst.MYJOB)
        found.push({ row, name, value: columnOf(source, range.min), high: value });
    } else if (!attAry.includes(row.name2)) {
      const job = JOB_ADDS[row.name2];
      if (!ownAdds || job === undefined || job === GConst.MYJOB) found.push({ row, name, value, high: 0 });
    }
  }
  return found;
}

/** The value as tips write it. */
export function valueText(value: number, high: number, isPercent: boolean): string {
  if (high > 0) return `${value} - ${high}`;
  return isPercent ? percentOf(value) : `${value}`;
}

const colored = (text: string, color: string) => `<font color='${color}'>${text}</font>`;

/** The two halves of a line about an attribute. */
export const keyMarkup = (name: string, color: string) => colored(`${name.trim()}：`, color);
export const valueMarkup = (text: string, color: string) => colored(text, color);
