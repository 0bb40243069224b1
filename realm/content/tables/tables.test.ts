import { expect, it } from 'vitest';
import * as features from '../features';
import { buildTables } from '.';
import type { FeatureTables } from './FeatureTables';

const twice = (ids: readonly unknown[]) => ids.filter((id, i) => ids.indexOf(id) !== i);

it('has each thing, window, person and text once, whoever brings it', () => {
  const tables = buildTables();
  const shared =
    'ItemCfg CreatureProto CreatureNpc WorldMapInfo SystemOpenBtnInfo CommonParams ItemWay ShopItem Gift show Lang';
  for (const name of shared.split(' ')) {
    const { Index, Data } = tables[name];
    const key = Index.entry ?? Index.key ?? 0;
    expect([name, twice(Object.values(Data).map((row) => row[key]))]).toEqual([name, []]);
  }
  const own = Object.values(features).flatMap((one: FeatureTables) => [
    ...Object.keys({ ...one.tables }).map((name) => `table ${name}`),
    ...Object.keys({ ...one.texts }).map((name) => `text ${name}`),
    ...Object.keys({ ...one.notices }).map((name) => `notice ${name}`),
  ]);
  expect(twice(own)).toEqual([]);
});

it('gives no column of the menu more icons than there is room for', () => {
  const { Index, Data } = buildTables().SystemOpenBtnInfo;
  const columns = Object.values(Data).map((row) => row[Index.line]);
  const sizes = [1, 2, 3, 4].map((column) => columns.filter((one) => one === column).length);
  expect(Math.max(...sizes)).toBeLessThanOrEqual(4);
});
