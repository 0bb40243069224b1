import type { Table } from './ConfigData';

/** Columns with the values that a row must have. */
type Conditions<Row> = {
  readonly [Column in keyof Row as Row[Column] extends string | number | undefined
    ? Column
    : never]?: Row[Column];
};

/** An index of a table: the rows that have certain values. The key contains these values, joined to one text. */
type Index = Map<string, unknown[]>;

const NO_ROWS: readonly never[] = [];
/** Stands between the parts of a key. It occurs in no column name and no value that is searched for. */
const SEPARATOR = '\n';

/** The indexes of each table, by the names of their columns. Tables never change, so the indexes stay valid. */
const indexes = new WeakMap<object, Map<string, Index>>();

/** Returns the index of a table for these columns. The first call builds it. */
function indexFor(table: Table<unknown>, columns: readonly string[]): Index {
  let tableIndexes = indexes.get(table);
  if (!tableIndexes) {
    tableIndexes = new Map();
    indexes.set(table, tableIndexes);
  }
  const name = columns.join(SEPARATOR);
  let index = tableIndexes.get(name);
  if (!index) {
    index = buildIndex(table, columns);
    tableIndexes.set(name, index);
  }
  return index;
}

function buildIndex(table: Table<unknown>, columns: readonly string[]): Index {
  const index: Index = new Map();
  for (const row of Object.values(table) as Record<string, unknown>[]) {
    const key = columns.map((column) => row[column]).join(SEPARATOR);
    const rows = index.get(key);
    if (rows) rows.push(row);
    else index.set(key, [row]);
  }
  return index;
}

/**
 * Returns the rows that have certain values, in the order of the table:
 * `allBy(ConfigData.ins().ShopItem, { shopType: 3 })`.
 * The first call for a table and its columns reads the whole table. Later calls are fast.
 */
export function allBy<Row extends object>(table: Table<Row>, conditions: Conditions<Row>): readonly Row[] {
  const index = indexFor(table, Object.keys(conditions));
  return (index.get(Object.values(conditions).join(SEPARATOR)) as Row[] | undefined) ?? NO_ROWS;
}

/** Returns the first row that has certain values: `firstBy(ConfigData.ins().ItemCfg, { name1: '剑' })`. */
export function firstBy<Row extends object>(table: Table<Row>, conditions: Conditions<Row>): Row | undefined {
  return allBy(table, conditions)[0];
}
