/*
 * Tests the furnace through its command handlers, without a network or a real realm. `player`
 * collects the handlers in a map, and `ask` calls one with a request made by hand and returns the
 * first byte of the answer. Each test then compares that byte with the things and gold that the
 * role has left.
 */
import { expect, it, vi } from 'vitest';
import { Commands } from '../../src/net/Commands';
import { GameByteArray } from '../../src/net/GameByteArray';
import { Container } from './bag';
import { Client, type Handler } from './Client';
import { furnace } from './furnace';
import type { Realm } from './Realm';
import { blankRole } from './roles';

const [IRON, WORN, BETTER, HERB] = [15_200, 22_105, 22_205, 11_001];

/** A player who wears the first thing and carries the others, and what the furnace answers. */
function player(things: readonly [configId: number, num: number][], gold: number) {
  const handlers = new Map<number, Handler>();
  furnace({ on: (command: number, handler: Handler) => handlers.set(command, handler) } as unknown as Realm);
  const client = new Client({ on: () => {} } as never, '', handlers);
  const items = things.map(([configId, num], i) => ({
    ...{ id: i + 1, slot: i + 1, configId, num },
    container: i === 0 ? Container.Worn : Container.Pack,
  }));
  client.role = Object.assign(blankRole(), { gold, items });
  const { role } = client;
  const answers: [command: number, first: number][] = [];
  // Runs the writer on fresh bytes and rewinds them, so that the first byte of each message can be
  // read back.
  vi.spyOn(client, 'send').mockImplementation((command, write) => {
    const bytes = new GameByteArray();
    write?.(bytes);
    bytes.pos = 0;
    answers.push([command, bytes.readByte()]);
  });
  // Answers pile up over all requests of a player, so the last one with the same command is the
  // current one.
  const ask = (command: Commands, ...numbers: number[]) => {
    const bytes = new GameByteArray();
    for (const number of numbers) bytes.writeInt32(number);
    bytes.pos = 0;
    handlers.get(command)?.(client, bytes);
    return answers.filter(([one]) => one === command).at(-1)?.[1];
  };
  return { role, ask, left: () => role.items.map(({ configId, num }) => [configId, num]) };
}

it('makes a piece out of the worn one, and keeps everything when something is missing', () => {
  const { role, ask, left } = player(
    [
      [WORN, 1],
      [IRON, 6],
    ],
    149,
  );
  const make = (target: number) => ask(Commands.C2201, 2, target, 0);
  // 149 gold is one too little, and 1 is no piece that can be made. Both requests get 1, and both
  // stacks stay.
  expect([make(BETTER), make(1), left().length]).toEqual([1, 1, 2]);
  role.gold = 150;
  // The elements are evaluated from left to right, so gold and things are read after the piece is
  // made. It costs all 150 gold, 4 of the 6 iron and the worn piece.
  expect([make(BETTER), role.gold, left()]).toEqual([
    ...[0, 0],
    [
      [IRON, 2],
      [BETTER, 1],
    ],
  ]);
  expect(make(BETTER)).toBe(1);
});

it('takes apart only what is carried and what something becomes of', () => {
  const { ask, left } = player(
    [
      [WORN, 1],
      [HERB, 3],
      [BETTER, 1],
    ],
    0,
  );
  // The first number counts the pairs of id and amount after it. Thing 1 is worn, nothing becomes
  // of the herbs, and no thing has id 9, so nothing is taken apart. Here 0 means that, unlike the
  // 0 for a piece made.
  expect([ask(Commands.C2190, 3, 1, 1, 2, 3, 9, 1), left().length]).toEqual([0, 3]);
  // The request names thing 3 twice, but it gives its 4 iron only once.
  expect([ask(Commands.C2190, 2, 3, 1, 3, 1), left()]).toEqual([
    1,
    [
      [WORN, 1],
      [HERB, 3],
      [IRON, 4],
    ],
  ]);
});
