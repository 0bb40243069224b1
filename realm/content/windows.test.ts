import { expect, it } from 'vitest';
import { contribute } from '../../src/app/contribute';
import { registries } from '../../src/core/registries';
import { buildTables } from './tables';

it('leads only to windows that there are', () => {
  contribute();
  const { BossPersonGrow, ItemWay, ...others } = buildTables();
  const ways = [BossPersonGrow, ItemWay].flatMap(({ Index, Data }) =>
    Object.values(Data).flatMap((row) => [row[Index.way]].flat(2)[0]),
  );
  const links = Object.values(others).flatMap(({ Data }) =>
    Object.values(Data).flatMap((row) => [...String(row).matchAll(/\boperate,(\d+)/g)].map(([, id]) => id)),
  );
  const windows = [...new Set([...ways, ...links].map(Number))];
  expect(windows.length).toBeGreaterThan(10);
  expect(windows.filter((id) => !registries.windows.get(id))).toEqual([]);
});
