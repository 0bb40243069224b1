import type { Table } from './ConfigData';

/** Values by column; rows that have all of them are meant. */
type Cells<Row> = {
  readonly [Column in keyof Row as Row[Column] extends string | number | undefined
    ? Column
    : never]?: Row[Column];
};

const NONE: readonly never[] = [];
const BETWEEN = '\n';

/** The rows of each table by the columns asked for and their values. Tables never change once they are loaded. */
const indexes = new WeakMap<object, Map<string, Map<string, unknown[]>>>();

function indexOf(table: Table<unknown>, columns: readonly string[]): Map<string, unknown[]> {
  let known = indexes.get(table);
  if (!known) {
    known = new Map();
    indexes.set(table, known);
  }
  const name = columns.join(BETWEEN);
  let index = known.get(name);
  if (!index) {
    index = new Map();
    for (const row of Object.values(table) as Record<string, unknown>[]) {
      const key = columns.map((column) => row[column]).join(BETWEEN);
      const rows = index.get(key);
      if (rows) rows.push(row);
      else index.set(key, [row]);
    }
    known.set(name, index);
  }
  return index;
}

/**
 * The rows with these values, in table order: `allBy(ConfigData.ins().ShopItem, { shopType: 3 })`. The first
 * question about columns sorts the table by them; all others are as fast as a look into a map.
 */
export function allBy<Row extends object>(table: Table<Row>, cells: Cells<Row>): readonly Row[] {
  const index = indexOf(table, Object.keys(cells));
  return (index.get(Object.values(cells).join(BETWEEN)) as Row[] | undefined) ?? NONE;
}

/** The first row with these values. */
export function firstBy<Row extends object>(table: Table<Row>, cells: Cells<Row>): Row | undefined {
  return allBy(table, cells)[0];
}
