/** One value of a table. */
export type Cell = string | number | boolean | readonly unknown[] | null;

/** A table in the form in which the client loads it. */
export interface Table {
  /** The position of each column in a row, by the column's name. */
  Index: Record<string, number>;
  /** The rows, by their number from 1. */
  Data: Record<number, readonly Cell[]>;
}

/** Makes a table from the names of its columns, separated by spaces, and its rows. */
export function table(columns: string, rows: readonly (readonly Cell[])[]): Table {
  const names = columns.split(' ');
  return {
    Index: Object.fromEntries(names.map((name, i) => [name, i])),
    Data: Object.fromEntries(rows.map((row, i) => [i + 1, row])),
  };
}

/** Makes a table from records. The keys of the first record are the columns; all records have the same keys. */
export function tableOfRecords(records: readonly Record<string, Cell>[]): Table {
  const names = Object.keys(records[0]);
  return table(
    names.join(' '),
    records.map((record) => names.map((name) => record[name])),
  );
}

/** Makes a table whose columns are the keys of `defaults`. A record contains only the values that differ. */
export function tableWithDefaults(
  defaults: Record<string, Cell>,
  records: readonly Record<string, Cell>[],
): Table {
  const names = Object.keys(defaults);
  return table(
    names.join(' '),
    records.map((record) => names.map((name) => record[name] ?? defaults[name])),
  );
}
