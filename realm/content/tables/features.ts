import * as features from '../features';
import type { FeatureTables } from './FeatureTables';
import { type Table, table } from './table';

type Named = 'tables' | 'texts' | 'notices' | 'boxes';
type Lists = Exclude<keyof FeatureTables, Named | 'rows'>;

const all: readonly FeatureTables[] = Object.values(features);

/** The rows that all features have for a shared table. */
export const rowsOf = <List extends Lists>(list: List): NonNullable<FeatureTables[List]>[number][] =>
  all.flatMap((one) => (one[list] ?? []) as NonNullable<FeatureTables[List]>[number][]);

/** What all features have by name. */
export const namedOf = <Name extends Named>(name: Name): NonNullable<FeatureTables[Name]> =>
  Object.assign({}, ...all.map((one) => one[name]));

/** The tables, with what features add to those of others. */
export function withRows(tables: Record<string, Table>): Record<string, Table> {
  const whole = { ...tables };
  for (const [name, rows] of all.flatMap((one) => Object.entries(one.rows ?? {}))) {
    const { Index = {}, Data = {} } = whole[name] ?? {};
    const columns = Object.keys(Index);
    if (rows.some((row) => row.length !== columns.length))
      throw new Error(`${name} has the columns ${columns.join(' ')}`);
    whole[name] = table(columns.join(' '), [...Object.values(Data), ...rows]);
  }
  return whole;
}
