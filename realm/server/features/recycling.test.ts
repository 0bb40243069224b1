import { beforeEach, expect, it, onTestFinished, vi } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { GameByteArray } from '../../../src/net/GameByteArray';
import { makePlayer } from '../../../tests/player';
import { creatures } from '../../content/tables/creatures';
import { items as things } from '../../content/tables/items';
import { recycling as recyclable } from '../../content/tables/rules';
import { unixTime } from '../base/clock';
import { Container } from '../base/records';
import { recycling } from './recycling';
import { settings } from './settings';

const [RING, BETTER_RING, BELT] = [22_107, 22_207, 22_109];
const [SADDLE, BETTER_SADDLE] = [25_191, 25_192];
const PREMIUM_CARD = 2;

/** The settings of somebody who has things recycled by themselves. */
function tick(items: readonly number[]): GameByteArray {
  const bytes = new GameByteArray();
  bytes.writeInt32(0).writeInt32(items.length);
  for (const item of items) bytes.writeInt32(item).writeUint8(0);
  for (const flag of [1, 0, 1]) bytes.writeUint8(flag);
  bytes.pos = 0;
  return bytes;
}

beforeEach(() => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
});

it('recycles what comes into the pack of who holds the card, as far as he has ticked it and needs none', () => {
  const { game, client, role, left } = makePlayer(
    [settings, recycling],
    [
      [RING, 1, Container.Worn],
      [RING, 1],
      [RING, 1],
      [BETTER_RING, 1],
      [BELT, 1],
    ],
    0,
  );
  role.items[0].slot = 7;
  role.items[1].entries = [[1, 1]];
  game.ask(client, Commands.C1216, tick([RING, BETTER_RING]));
  vi.advanceTimersByTime(3000);
  expect(left()).toHaveLength(5);
  role.privileges = { [PREMIUM_CARD]: unixTime() + 60 };
  vi.advanceTimersByTime(3000);
  expect([left().map(([item]) => item), role.gold]).toEqual([[RING, RING, BETTER_RING, BELT], 100]);
});

it.each([1, 2, 3])('keeps better equipment for the mount, which hits with nothing, for job %i', (job) => {
  const { game, client, role, left } = makePlayer(
    [settings, recycling],
    [
      [SADDLE, 1, Container.Worn],
      [SADDLE, 1],
      [BETTER_SADDLE, 1],
    ],
    0,
  );
  role.job = job;
  role.items[0].slot = 19;
  role.privileges = { [PREMIUM_CARD]: unixTime() + 60 };
  game.ask(client, Commands.C1216, tick([SADDLE, BETTER_SADDLE]));
  vi.advanceTimersByTime(3000);
  expect(left().map(([item]) => item)).toEqual([SADDLE, BETTER_SADDLE]);
});

it('recycles every ordinary piece that monsters leave, and nothing else', () => {
  const [BOOTS, BOX, EQUIPMENT] = [20_401, 10_201, 1];
  const { role, ask, left } = makePlayer(
    [recycling],
    [
      [BOOTS, 1],
      [BOX, 1],
    ],
    0,
  );
  ask(Commands.C1715, 2, 1, 0, 2, 0);
  expect([left(), role.gold]).toEqual([[[BOX, 1]], 100]);
  const dropped = new Set(creatures.flatMap(({ drops }) => drops));
  const kept = things.filter(
    ({ entry, type }) =>
      type === EQUIPMENT && dropped.has(entry) && !recyclable.some((one) => one.entry === entry),
  );
  expect(kept.map(({ name1 }) => name1)).toEqual([]);
});
