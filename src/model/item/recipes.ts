import type { Table } from '../../core/ConfigData';
import { ItemConst } from '../../core/constants/ItemConst';
import type { Cost } from './cost';

export interface ItemsComposeRow {
  /** The next piece of the chain; 0 for none. */
  nextId: number;
  needTurn: number;
  item: [itemId: number, count: number][];
  consumeGold: number;
  consumeIngot: number;
  consumeDiamond: number;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    ItemsCompose: Table<ItemsComposeRow>;
  }
}

/** What making it takes: things, then gold and ingots. */
export const costsOf = (row: Pick<ItemsComposeRow, 'item' | 'consumeGold' | 'consumeIngot'>): Cost[] => [
  ...row.item,
  [ItemConst.JIN_BI, row.consumeGold],
  [ItemConst.YUAN_BAO, row.consumeIngot],
];
