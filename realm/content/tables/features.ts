import * as features from '../features';
import type { FeatureTables } from './FeatureTables';
import { type Table, table } from './table';

/** The parts of `FeatureTables` that are records, not lists. */
type RecordPart = 'tables' | 'texts' | 'notices' | 'boxes';
type ListPart = Exclude<keyof FeatureTables, RecordPart | 'rows'>;

const allFeatures: readonly FeatureTables[] = Object.values(features);

/** Joins a list of all features, such as their items. */
export const rowsOf = <Part extends ListPart>(part: Part): NonNullable<FeatureTables[Part]>[number][] =>
  allFeatures.flatMap((feature) => (feature[part] ?? []) as NonNullable<FeatureTables[Part]>[number][]);

/** Merges a record of all features, such as their texts. */
export const namedOf = <Part extends RecordPart>(part: Part): NonNullable<FeatureTables[Part]> =>
  Object.assign({}, ...allFeatures.map((feature) => feature[part]));

/** Returns the tables with the `rows` of all features at their ends. Throws an error if a row has a wrong length. */
export function withRows(tables: Record<string, Table>): Record<string, Table> {
  const extended = { ...tables };
  for (const [name, rows] of allFeatures.flatMap((feature) => Object.entries(feature.rows ?? {}))) {
    const { Index = {}, Data = {} } = extended[name] ?? {};
    const columns = Object.keys(Index);
    if (rows.some((row) => row.length !== columns.length))
      throw new Error(`${name} has the columns ${columns.join(' ')}`);
    extended[name] = table(columns.join(' '), [...Object.values(Data), ...rows]);
  }
  return extended;
}

/** Throws an error if two rows of a table have the same id, because the client would keep only the last one. */
export function checkIds(tables: Record<string, Table>): void {
  for (const [name, { Data }] of Object.entries(tables)) {
    const ids = new Set<string>();
    for (const [id] of Object.values(Data)) {
      if (ids.has(`${id}`)) throw new Error(`${name} has two rows with the id ${id}`);
      ids.add(`${id}`);
    }
  }
}
