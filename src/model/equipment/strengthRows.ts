import type { Table } from '../../core/ConfigData';

/** A level to which the player can strengthen ordinary equipment. The price is that of the next level. */
export interface EquipStrengthenRow {
  /** The slot, from 1 to 10. */
  equipment: number;
  /** The item that the next level costs; 0 on the highest level. */
  luckItem: number;
  goldCost: number;
  /** How much each item adds to the chance of success, in hundredths of a percent. */
  luckRate: number;
  /** The attributes that the level adds. */
  [column: string]: unknown;
}

/** A level to which the player can quench (strengthen) an accessory. The price is that of the next level. */
export interface EquipQuenchRow {
  /** The slot, from 1 to 6. */
  id: number;
  level: number;
  goldCost: number;
  /** The items that the next level costs; empty on the highest level. */
  costItem: readonly (readonly [itemId: number, count: number])[];
  /** The picture and the level of the skill that the player gets with this level; empty for none. */
  skillLv: readonly number[];
  skillName: string;
  text: string;
  /** Id of the effect that shows the piece. */
  inshow: number;
  /** The attributes that the level adds. */
  [column: string]: unknown;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    EquipStrengthen: Table<EquipStrengthenRow>;
    EquipQuench: Table<EquipQuenchRow>;
  }
}

/** The key of a slot's level in both tables. */
export const rowKey = (slot: number, level: number): number => slot * 1000 + level;
