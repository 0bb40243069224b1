export type Cell = string | number | boolean | readonly unknown[] | null;

/** A table as the archive holds it: the column names, and rows in their order. */
export function table(columns: string, rows: readonly (readonly Cell[])[]): object {
  const names = columns.split(' ');
  return {
    Index: Object.fromEntries(names.map((name, i) => [name, i])),
    Data: Object.fromEntries(rows.map((row, i) => [i + 1, row])),
  };
}

/** A table from records that name only what differs from the common row. */
export function tableOf(common: Record<string, Cell>, records: readonly Record<string, Cell>[]): object {
  const names = Object.keys(common);
  return table(
    names.join(' '),
    records.map((record) => names.map((name) => record[name] ?? common[name])),
  );
}
