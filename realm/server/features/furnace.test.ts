/*
 * Sends requests to the furnace and compares its answers with the items and gold that are left.
 * Items are made from a worn piece or one in the bag, and others are taken apart, even in a full
 * bag. Requests name items by ids that count from 1 in the order given to `makePlayer`.
 */
import { expect, it } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { Container } from '../base/records';
import { furnace } from './furnace';

const IRON = 15_200;
const HERB = 11_001;
/** A piece of equipment that the player wears. */
const WORN = 22_105;
/** The piece that can be made of `WORN`. */
const BETTER = 22_205;
/** A piece that yields two kinds of ore when it is taken apart. */
const TWO_ORES = 22_403;

it('replaces a worn piece by a better one on its slot, and takes nothing when a material is missing', () => {
  const { role, ask, left } = makePlayer(
    [furnace],
    [
      [WORN, 1, Container.Worn],
      [IRON, 6],
    ],
    149,
  );
  // The target alone picks the recipe; the furnace reads the number before it but doesn't use it.
  const make = (target: number) => ask(Commands.C2201, 2, target, 0);
  // The player can't wear the better piece yet.
  Object.assign(role, { level: 9, gold: 150 });
  expect([make(BETTER), left()[0]]).toEqual([1, [WORN, 1]]);
  Object.assign(role, { level: 10, gold: 149 });
  expect([make(BETTER), make(1), left().length]).toEqual([1, 1, 2]);
  role.gold = 150;
  expect([make(BETTER), role.gold]).toEqual([0, 0]);
  expect(left()).toEqual([
    [BETTER, 1],
    [IRON, 2],
  ]);
  // The piece stays on its slot because only its `configId` changes.
  expect(role.items[0].container).toBe(Container.Worn);
  expect(make(BETTER)).toBe(1);
});

it('takes only items in the bag apart, and only those that yield materials', () => {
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
  // Item 3 is named twice but taken apart once: it yields 4 pieces of iron, not 8.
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
  [
    'takes a piece that yields two ores apart in a full bag if one of them has a slot there',
    IRON,
    2,
    undefined,
  ],
  ['refuses to do so if none of them has one', HERB, 0, 4],
])('%s', (_case, other, kinds, notice) => {
  // With these 48 the bag has 50 full slots, and the piece frees one. Iron joins its pile, so the
  // second ore fits; with herbs instead, two ores need two slots.
  const rest = Array.from({ length: 48 }, () => [HERB, 1] as const);
  const { ask, left } = makePlayer([furnace], [[TWO_ORES, 1], [other, 5], ...rest], 0);
  expect([ask(Commands.C2190, 1, 1, 1), left().length, ask(Commands.C1409)]).toEqual([kinds, 50, notice]);
});

it('uses up a plain piece before one with extra attributes', () => {
  const things = [WORN, WORN, IRON].map((id) => [id, 9] as const);
  const { role, ask } = makePlayer([furnace], things, 150);
  // The special piece comes first, so taking piles in plain order would use it up.
  const [special, plain] = role.items;
  Object.assign(special, { num: 1, entries: [[1, 2]] });
  plain.num = 1;
  expect([
    ask(Commands.C2201, 2, BETTER, 0),
    role.items.includes(special),
    role.items.includes(plain),
  ]).toEqual([0, true, false]);
});
