import { buildTables } from '../../content/tables';
import type { Cell } from '../../content/tables/table';

const tables = buildTables();
/** For each table that was read before: its rows, by their first column. */
const rowsByTable = new Map<string, Map<Cell, readonly Cell[]>>();

function rowsOf(name: string): Map<Cell, readonly Cell[]> {
  const known = rowsByTable.get(name);
  if (known) return known;
  const rows = new Map(Object.values(tables[name].Data).map((row) => [row[0], row]));
  rowsByTable.set(name, rows);
  return rows;
}

/**
 * The sum that some rows of a table give for an attribute. `ids` are the values of their first column. The client's
 * windows show the same rows, so players get what the windows promise.
 */
export function bonusFromRows(name: string, ids: readonly number[], column: string): number {
  const index = tables[name].Index[column];
  if (index === undefined) return 0;
  const rows = rowsOf(name);
  return ids.reduce((sum, id) => sum + Number(rows.get(id)?.[index] ?? 0), 0);
}
