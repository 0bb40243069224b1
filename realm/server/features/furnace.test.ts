import { expect, it } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { Container } from '../base/records';
import { furnace } from './furnace';

const [IRON, WORN, BETTER, HERB, TWO_ORES] = [15_200, 22_105, 22_205, 11_001, 22_403];

it('makes a piece out of the worn one, and keeps everything when something is missing', () => {
  const { role, ask, left } = makePlayer(
    [furnace],
    [
      [WORN, 1, Container.Worn],
      [IRON, 6],
    ],
    149,
  );
  const make = (target: number) => ask(Commands.C2201, 2, target, 0);
  // Nobody grows out of what he wears into what he can't wear yet.
  Object.assign(role, { level: 9, gold: 150 });
  expect([make(BETTER), left()[0]]).toEqual([1, [WORN, 1]]);
  Object.assign(role, { level: 10, gold: 149 });
  expect([make(BETTER), make(1), left().length]).toEqual([1, 1, 2]);
  role.gold = 150;
  expect([make(BETTER), role.gold, left()]).toEqual([
    ...[0, 0],
    [
      [BETTER, 1],
      [IRON, 2],
    ],
  ]);
  expect(role.items[0].container).toBe(Container.Worn);
  expect(make(BETTER)).toBe(1);
});

it('takes apart only what is carried and what something becomes of', () => {
  const { ask, left } = makePlayer(
    [furnace],
    [
      [WORN, 1, Container.Worn],
      [HERB, 3],
      [BETTER, 1],
    ],
    0,
  );
  expect([ask(Commands.C2190, 3, 1, 1, 2, 3, 9, 1), left().length]).toEqual([0, 3]);
  expect([ask(Commands.C2190, 2, 3, 1, 3, 1), left()]).toEqual([
    1,
    [
      [WORN, 1],
      [HERB, 3],
      [IRON, 4],
    ],
  ]);
});

it.each([
  ['goes onto a pile', IRON, 2, undefined],
  ['finds no room', HERB, 0, 4],
])('takes a piece of two ores apart in a full pack when one of them %s', (_what, other, kinds, notice) => {
  const rest = Array.from({ length: 48 }, () => [HERB, 1] as const);
  const { ask, left } = makePlayer([furnace], [[TWO_ORES, 1], [other, 5], ...rest], 0);
  expect([ask(Commands.C2190, 1, 1, 1), left().length, ask(Commands.C1409)]).toEqual([kinds, 50, notice]);
});

it('spends a plain piece rather than its twin with attributes of its own', () => {
  const things = [WORN, WORN, IRON].map((id) => [id, 9] as const);
  const { role, ask } = makePlayer([furnace], things, 150);
  const [special, plain] = role.items;
  Object.assign(special, { num: 1, entries: [[1, 2]] });
  plain.num = 1;
  expect([
    ask(Commands.C2201, 2, BETTER, 0),
    role.items.includes(special),
    role.items.includes(plain),
  ]).toEqual([0, true, false]);
});
