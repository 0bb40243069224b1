import type { Table } from '../../core/ConfigData';

/** A level of one of the ten strengthened slots. */
export interface EquipStrengthenRow {
  /** The slot, 1 to 10. */
  equipment: number;
  /** What the next level takes; 0 on the last one. */
  luckItem: number;
  goldCost: number;
  /** What one luck item adds to the chance, in hundredths of a percent. */
  luckRate: number;
  /** Attributes, by their columns. */
  [column: string]: unknown;
}

/** A level of one of the six quenched slots. */
export interface EquipQuenchRow {
  id: number;
  level: number;
  /** What the next level takes; no items on the last one. */
  goldCost: number;
  costItem: readonly (readonly [itemId: number, count: number])[];
  /** Picture and level of the skill that comes with it; empty for none. */
  skillLv: readonly number[];
  skillName: string;
  text: string;
  /** The effect that shows the piece. */
  inshow: number;
  [column: string]: unknown;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    EquipStrengthen: Table<EquipStrengthenRow>;
    EquipQuench: Table<EquipQuenchRow>;
  }
}

/** Both tables are keyed by slot and level. */
export const rowKey = (slot: number, level: number): number => slot * 1000 + level;
