import type { Table } from '../../core/ConfigData';
import { ItemConst } from '../../core/constants/ItemConst';
import type { Cost } from './cost';

/** A recipe: the materials and the money that an item costs. */
export interface ItemsComposeRow {
  /** Id of the item of the next higher grade; 0 if this is the highest one. */
  nextId: number;
  /** The reincarnation level that the player needs. */
  needTurn: number;
  /** The materials that the recipe uses up. Read them with `allMaterials`. */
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

/** The materials of a recipe. For a recipe that costs only money, some tables have an empty text in place of a list. */
export const allMaterials = ({ item }: Pick<ItemsComposeRow, 'item'>): ItemsComposeRow['item'] => item || [];

/** The materials, the gold and the ingots of a recipe, but not its diamonds. */
export const costsOf = (row: Pick<ItemsComposeRow, 'item' | 'consumeGold' | 'consumeIngot'>): Cost[] => [
  ...allMaterials(row),
  [ItemConst.JIN_BI, row.consumeGold],
  [ItemConst.YUAN_BAO, row.consumeIngot],
];
