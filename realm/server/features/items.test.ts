import { expect, it } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { items } from './items';

const BOX = 10_201;

it('gives the one thing that was chosen out of a box, and only what is in it for the own job', () => {
  const { role, ask } = makePlayer([items], [[BOX, 1]], 0);
  const choose = (selectItemId: number) => ask(Commands.C1716, JSON.stringify({ itemId: BOX, selectItemId }));
  const had = () => role.items.map(({ configId, num }) => [configId, num]);
  role.job = 1;
  expect([choose(20_002), choose(1_019_095), had()]).toEqual([0, 0, [[BOX, 1]]]);
  expect([choose(12_001), had(), choose(12_001)]).toEqual([1, [[12_001, 5]], 0]);
});
