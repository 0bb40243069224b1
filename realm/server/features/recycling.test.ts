/*
 * Runs automatic and manual recycling against a made-up player and compares the remaining items
 * and gold. The automatic tests save a choice through the client's message, grant the card where
 * it is needed, and then advance fake time past the recycling interval. The last test instead
 * recycles by hand, and also compares the table of recyclable items with the drops of all
 * creatures.
 */
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { GameByteArray } from '../../../src/net/GameByteArray';
import { makePlayer } from '../../../tests/player';
import { creatures } from '../../content/tables/creatures';
import { items as things } from '../../content/tables/items';
import { recycling as recyclable } from '../../content/tables/rules';
import { Client } from '../base/Client';
import { unixTime } from '../base/clock';
import { Container } from '../base/records';
import { makeRole } from '../base/roles';
import { recycling } from './recycling';
import { settings } from './settings';

const RING = 22_107;
const BETTER_RING = 22_207;
const BELT = 22_109;
const SADDLE = 25_191;
const BETTER_SADDLE = 25_192;
const PREMIUM_CARD = 2;

/** The client's message that lets some items be recycled automatically. */
function recyclingSettings(items: readonly number[]): GameByteArray {
  const bytes = new GameByteArray();
  // The leading 0 is the length of the first list, which stays empty here.
  bytes.writeInt32(0).writeInt32(items.length);
  for (const item of items) bytes.writeInt32(item).writeUint8(0);
  // In order: recycling is on, and pieces with extra attributes are kept. `readChoice` doesn't
  // read the third flag.
  for (const flag of [1, 0, 1]) bytes.writeUint8(flag);
  // Reading starts at the position, so it has to go back to the beginning after writing.
  bytes.pos = 0;
  return bytes;
}

beforeEach(() => {
  // The clock has to be faked before a test makes its game, so that advancing it drives the game's
  // interval.
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
});

it('recycles the ticked items of a player with the card, except those that he could use', () => {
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
  // An extra attribute protects this ring, since the choice leaves such pieces out.
  role.items[1].entries = [[1, 1]];
  game.ask(client, Commands.C1216, recyclingSettings([RING, BETTER_RING]));
  // Without the card nothing may happen, although a pass at 2000 ms falls into this time.
  vi.advanceTimersByTime(3000);
  expect(left()).toHaveLength(5);
  role.privileges = { [PREMIUM_CARD]: unixTime() + 60 };
  vi.advanceTimersByTime(3000);
  // Only the plain spare ring is sold, for 100 gold. The others stay because they are worn, have
  // an attribute, are better than the worn ring, or, like the belt, aren't ticked.
  expect([left().map(([item]) => item), role.gold]).toEqual([[RING, RING, BETTER_RING, BELT], 100]);
});

it('saves no incomplete choice, and goes on for the others when one is saved already', () => {
  const { game, client, role, left } = makePlayer(
    [settings, recycling],
    [
      [BELT, 1, Container.Worn],
      [BELT, 1],
    ],
    0,
  );
  role.items[0].slot = 9;
  const logError = vi.mocked(console.error).mockReturnValue();
  // One byte is too short for the length of the first list, so reading throws before anything is
  // saved.
  const incomplete = new GameByteArray(new Uint8Array([1]));
  expect(() => game.ask(client, Commands.C1216, incomplete)).toThrow(RangeError);
  expect(role.settings).toEqual({});

  game.ask(client, Commands.C1216, recyclingSettings([BELT]));
  const broken = new Client({ on: () => {} } as never, '', new Map());
  // This unreadable choice is put straight into the record, because the command would refuse to
  // save it.
  broken.role = makeRole({ id: 2, settings: { [Commands.C1216]: 'AQ==' } });
  // The broken role comes first.
  vi.spyOn(game, 'players').mockReturnValue([broken.role, role]);
  game.join(broken);
  for (const one of [broken.role, role]) one.privileges = { [PREMIUM_CARD]: unixTime() + 60 };
  // Exactly one pass fits into 3000 ms, so the broken role logs one error. A time of 4000 ms would
  // give two.
  vi.advanceTimersByTime(3000);
  expect(left()).toHaveLength(1);
  expect(logError).toHaveBeenCalledOnce();
  logError.mockClear();
});

it.each([1, 2, 3])(
  'keeps better equipment for the mount, although it has no attack, for profession %i',
  (job) => {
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
    game.ask(client, Commands.C1216, recyclingSettings([SADDLE, BETTER_SADDLE]));
    vi.advanceTimersByTime(3000);
    // The spare copy of the worn saddle is sold, while the better one is kept even though it is
    // ticked.
    expect(left().map(([item]) => item)).toEqual([SADDLE, BETTER_SADDLE]);
  },
);

it('recycles every ordinary piece of equipment that monsters drop, and nothing else', () => {
  const BOOTS = 20_401;
  const BOX = 10_201;
  const EQUIPMENT = 1;
  const { role, ask, left } = makePlayer(
    [recycling],
    [
      [BOOTS, 1],
      [BOX, 1],
    ],
    0,
  );
  // The list has two entries, each an item id and an unused number: the boots are 1 and the box is
  // 2.
  ask(Commands.C1715, 2, 1, 0, 2, 0);
  // The box has no recycling price, so it stays in the bag without stopping the boots from being
  // sold.
  expect([left(), role.gold]).toEqual([[[BOX, 1]], 100]);
  const dropped = new Set(creatures.flatMap(({ drops }) => drops));
  const notRecyclable = things.filter(
    ({ entry, type }) =>
      type === EQUIPMENT && dropped.has(entry) && !recyclable.some((one) => one.entry === entry),
  );
  expect(notRecyclable.map(({ name1 }) => name1)).toEqual([]);
});
