/*
 * Tests strengthening, quenching and moving attributes through the registered handlers. `player`
 * builds a role with the given things and gold, and `ask` sends a request and returns the first
 * number of the answer. In the requests tested here 0 means success, and other numbers mean that
 * it was refused or failed. The steps of a test build on each other, since they share one role.
 */
import { expect, it, vi } from 'vitest';
import { Commands } from '../../src/net/Commands';
import { GameByteArray } from '../../src/net/GameByteArray';
import { Container, itemById } from './bag';
import { Client, type Handler } from './Client';
import { entries } from './entries';
import type { Realm } from './Realm';
import { blankRole } from './roles';
import { strengthen } from './strengthen';

const [LUCK, IRON, COLD_IRON, HAT] = [14_001, 15_200, 15_201, 23_122];

/** A player with these things, and what the server answers to a request. */
function player(things: readonly [configId: number, num: number][], gold: number) {
  const handlers = new Map<number, Handler>();
  const realm = { on: (command: number, handler: Handler) => handlers.set(command, handler) };
  strengthen(realm as unknown as Realm);
  entries(realm as unknown as Realm);
  const client = new Client({ on: () => {} } as never, '', handlers);
  const pack = { container: Container.Pack, level: 0 };
  // Ids and slots count from 1 in the order of `things`, so the tests can name an item by its
  // position.
  const items = things.map(([configId, num], i) => ({ ...pack, id: i + 1, slot: i + 1, configId, num }));
  const role = Object.assign(blankRole(), { gold, items });
  client.role = role;
  const answers: [command: number, result: number][] = [];
  vi.spyOn(client, 'send').mockImplementation((command, write) => {
    const bytes = new GameByteArray();
    write?.(bytes);
    bytes.pos = 0;
    // Keeps the first four bytes of each message as its result; a shorter message counts as 0.
    answers.push([command, bytes.bytesAvailable >= 4 ? bytes.readInt32() : 0]);
  });
  const ask = (command: Commands, ...numbers: number[]) => {
    const bytes = new GameByteArray();
    for (const number of numbers) bytes.writeInt32(number);
    bytes.pos = 0;
    handlers.get(command)?.(client, bytes);
    // Other messages may be sent along with the answer, so this takes the last one with the same
    // command.
    return answers.filter(([one]) => one === command).at(-1)?.[1];
  };
  return { role, ask, left: () => role.items.map(({ configId, num }) => [configId, num]) };
}

it('strengthens for gold and luck, from as many stacks as it takes', () => {
  const { role, ask, left } = player(
    [
      [LUCK, 1],
      [LUCK, 4],
    ],
    60,
  );
  const up = (slot: number, luck: number) => ask(Commands.C2633, slot, luck);
  // Refused: slot 0, no luck at all, and six pieces of luck where the two stacks hold 1 + 4 = 5.
  expect([up(0, 2), up(1, 0), up(1, 6)]).toEqual([2, 2, 2]);
  // Two pieces use up the stack of 1 and take one from the stack of 4, which leaves 3. The price
  // is 50 of the 60 gold. Chance isn't fixed yet, so two pieces have to be enough for a certain
  // success.
  expect([up(1, 2), role.strengthened, role.strengthenings, role.gold, left()]).toEqual([
    ...[0, { 1: 1 }, 1, 10],
    [[LUCK, 3]],
  ]);
  // The remaining 10 gold don't cover the price of 50, and no luck is lost.
  expect([up(1, 2), left()]).toEqual([2, [[LUCK, 3]]]);
  vi.spyOn(Math, 'random').mockReturnValue(0.6);
  role.gold = 50;
  // With one piece of luck, a roll of 0.6 fails. Gold and luck are spent all the same, but slot 2
  // gains no level.
  expect([up(2, 1), role.strengthened, role.gold, left()]).toEqual([1, { 1: 1 }, 0, [[LUCK, 2]]]);
});

it('quenches only what is worn', () => {
  const { role, ask, left } = player(
    [
      [IRON, 1],
      [HAT, 1],
    ],
    100,
  );
  expect(ask(Commands.C2630, 1)).toBe(1);
  Object.assign(role.items[1], { container: Container.Worn, slot: 22 });
  // Array elements are evaluated in order, so the role is read after the request. Once the hat is
  // worn, the iron and all 100 gold are used up.
  expect([ask(Commands.C2630, 1), role.quenched, role.gold, left()]).toEqual([0, { 1: 1 }, 0, [[HAT, 1]]]);
  expect(ask(Commands.C2630, 1)).toBe(1);
});

it('moves attributes, which replace those of their kind', () => {
  const { role, ask } = player(
    [
      [22_103, 1],
      [22_403, 1],
      [COLD_IRON, 1],
    ],
    200,
  );
  const entriesOf = (id: number) => itemById(role, id)?.entries;
  Object.assign(role.items[0], {
    entries: [
      [1, 2],
      [2, 1],
    ],
  });
  Object.assign(role.items[1], { entries: [[1, 1]] });
  // Both are refused: the first ends in 5, which no entry of item 1 has as its kind, and the
  // second names item 3, the iron, as the target.
  expect([ask(Commands.C2628, 1, 2, 1, 5), ask(Commands.C2628, 1, 3, 1, 1)]).toEqual([1, 1]);
  // Kind 1 leaves item 1 with its value 2 and replaces the `[1, 1]` of item 2, while kind 2 stays
  // behind. This costs all 200 gold, so the refusals before it were free.
  expect([ask(Commands.C2628, 1, 2, 1, 1), entriesOf(1), entriesOf(2), role.gold]).toEqual([
    ...[0, [[2, 1]], [[1, 2]]],
    0,
  ]);
});
