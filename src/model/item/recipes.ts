import type { Table } from '../../core/ConfigData';
import { ItemConst } from '../../core/constants/ItemConst';
import type { Cost } from './cost';

/** A recipe: the materials and the money that an item costs. */
export interface ItemsComposeRow {
  /** Id of the item of the next higher grade; 0 if this is the highest one. */
  nextId: number;
  /** The reincarnation level that the player needs. */
  needTurn: number;
  /** The materials that the recipe uses up. */
  item: [itemId: number, count: number][];
  consumeGold: number;
  consumeIngot: number;
  consumeDiamond: number;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    /** The recipes, by the id of the item that they make. */
    ItemsCompose: Table<ItemsComposeRow>;
  }
}

/** The materials, the gold and the ingots of a recipe, but not its diamonds. */
export const costsOf = (row: Pick<ItemsComposeRow, 'item' | 'consumeGold' | 'consumeIngot'>): Cost[] => [
  ...row.item,
  [ItemConst.JIN_BI, row.consumeGold],
  [ItemConst.YUAN_BAO, row.consumeIngot],
];
