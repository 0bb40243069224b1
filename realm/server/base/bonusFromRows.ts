import { buildTables } from '../../content/tables';
import type { Cell } from '../../content/tables/table';

const tables = buildTables();
const known = new Map<string, Map<Cell, readonly Cell[]>>();

function rowsOf(name: string): Map<Cell, readonly Cell[]> {
  const rows = known.get(name) ?? new Map(Object.values(tables[name].Data).map((row) => [row[0], row]));
  known.set(name, rows);
  return rows;
}

/**
 * What rows of a table, named by their first column, add to an attribute. Windows read the same rows: whoever takes
 * his gains from here gives what they promise.
 */
export function bonusFromRows(name: string, ids: readonly number[], column: string): number {
  const at = tables[name].Index[column];
  if (at === undefined) return 0;
  const rows = rowsOf(name);
  return ids.reduce((sum, id) => sum + Number(rows.get(id)?.[at] ?? 0), 0);
}
