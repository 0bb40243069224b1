/*
 * Plays requests of a client against the strengthen and entries features and compares the answer
 * codes, the role and the items that are left. A player starts with just enough gold and items for
 * the planned successes, so a price taken at the wrong moment shows up in the next comparison.
 * Steps within a test build on each other and can't be reordered.
 */
import { expect, it, vi } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { itemById } from '../base/bag';
import { Container } from '../base/records';
import { entries } from './entries';
import { strengthen } from './strengthen';

const LUCK = 14_008;
const IRON = 15_200;
const COLD_IRON = 15_201;
const HAT = 23_122;
const FEATURES = [strengthen, entries];

it('strengthens for gold and luck items, which can come from several stacks', () => {
  const { role, ask, left } = makePlayer(
    FEATURES,
    [
      [LUCK, 1],
      [LUCK, 4],
    ],
    60,
  );
  const strengthenSlot = (slot: number, luck: number) => ask(Commands.C2633, slot, luck);
  // Slot 0 is below the range, 0 luck items are too few, and 6 are more than the 1 + 4 in the bag.
  expect([strengthenSlot(0, 2), strengthenSlot(1, 0), strengthenSlot(1, 6)]).toEqual([2, 2, 2]);
  // Math.random is still real here, so success is certain only because two luck items reach the
  // full 10,000 at level 0.
  expect([strengthenSlot(1, 2), role.strengthened, role.strengthenings]).toEqual([0, { 1: 1 }, 1]);
  expect([role.gold, left()]).toEqual([10, [[LUCK, 3]]]);
  // The 10 gold left don't cover the price of 50, and the refusal must not take the luck items
  // either.
  expect([strengthenSlot(1, 2), left()]).toEqual([2, [[LUCK, 3]]]);
  vi.spyOn(Math, 'random').mockReturnValue(0.6);
  role.gold = 50;
  // 0.6 * 10,000 = 6000 isn't below the rate of one luck item, so the attempt fails, yet its price
  // is gone.
  expect([strengthenSlot(2, 1), role.strengthened, role.gold, left()]).toEqual([1, { 1: 1 }, 0, [[LUCK, 2]]]);
});

it('quenches a slot only while the player wears a piece in it', () => {
  const { role, ask, left } = makePlayer(
    FEATURES,
    [
      [IRON, 1],
      [HAT, 1],
    ],
    100,
  );
  expect(ask(Commands.C2630, 1)).toBe(1);
  // Quenching id 1 stands for slot 1 + 21 = 22.
  Object.assign(role.items[1], { container: Container.Worn, slot: 22 });
  expect([ask(Commands.C2630, 1), role.quenched, role.gold, left()]).toEqual([0, { 1: 1 }, 0, [[HAT, 1]]]);
  expect(ask(Commands.C2630, 1)).toBe(1);
});

it('moves extra attributes, which replace others of the same kind', () => {
  const { role, ask } = makePlayer(
    FEATURES,
    [
      [22_103, 1],
      [22_403, 1],
      [COLD_IRON, 1],
    ],
    200,
  );
  const entriesOf = (id: number) => itemById(role, id)?.entries;
  role.items[0].entries = [
    [1, 2],
    [2, 1],
  ];
  role.items[1].entries = [[1, 1]];
  expect([ask(Commands.C2628, 1, 2, 1, 5), ask(Commands.C2628, 1, 3, 1, 1)]).toEqual([1, 1]);
  // Both entries begin with 1, so [1, 2] replaces [1, 1] on the second item, while [2, 1] stays
  // behind.
  expect([ask(Commands.C2628, 1, 2, 1, 1), role.gold]).toEqual([0, 0]);
  expect([entriesOf(1), entriesOf(2)]).toEqual([[[2, 1]], [[1, 2]]]);
});
