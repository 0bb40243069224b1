export type Cell = string | number | boolean | readonly unknown[] | null;

/** A table as the archive holds it: places of the columns by their names, and rows by their number. */
export interface Table {
  Index: Record<string, number>;
  Data: Record<number, readonly Cell[]>;
}

export function table(columns: string, rows: readonly (readonly Cell[])[]): Table {
  const names = columns.split(' ');
  return {
    Index: Object.fromEntries(names.map((name, i) => [name, i])),
    Data: Object.fromEntries(rows.map((row, i) => [i + 1, row])),
  };
}

/** A table from records that name only what differs from the common row. */
export function tableOf(common: Record<string, Cell>, records: readonly Record<string, Cell>[]): Table {
  const names = Object.keys(common);
  return table(
    names.join(' '),
    records.map((record) => names.map((name) => record[name] ?? common[name])),
  );
}
