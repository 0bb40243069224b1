import { expect, it } from 'vitest';
import { contribute } from '../../src/app/contribute';
import { registries } from '../../src/core/registries';
import { buildTables } from './tables';

it('all links to windows in the tables lead to windows that exist', () => {
  contribute();
  const { BossPersonGrow, ItemWay, ...otherTables } = buildTables();
  // In these two tables, the column `way` begins with the window's id.
  const idsInColumns = [BossPersonGrow, ItemWay].flatMap(({ Index, Data }) =>
    Object.values(Data).flatMap((row) => [row[Index.way]].flat(2)[0]),
  );
  // In the others, texts contain links such as `operate,61`.
  const idsInTexts = Object.values(otherTables).flatMap(({ Data }) =>
    Object.values(Data).flatMap((row) => [...String(row).matchAll(/\boperate,(\d+)/g)].map(([, id]) => id)),
  );
  const ids = [...new Set([...idsInColumns, ...idsInTexts].map(Number))];
  expect(ids.length).toBeGreaterThan(10);
  expect(ids.filter((id) => !registries.windows.get(id))).toEqual([]);
});
