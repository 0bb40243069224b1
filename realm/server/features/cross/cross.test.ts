/*
 * Tests the hang-up map, the demon god, the flag fight and the auction by sending client commands
 * to a made-up player and reading his role afterwards. Time is faked throughout the timed tests,
 * because openings, endings and pauses all depend on the clock. The auction tests build a
 * GodAuction directly, without the demon god, and call its update by hand.
 */
import { expect, it, onTestFinished, vi } from 'vitest';
import { BID } from '../../../../src/features/activity/cross/records';
import { Commands } from '../../../../src/net/Commands';
import { readFields } from '../../../../src/net/fields';
import { GameByteArray } from '../../../../src/net/GameByteArray';
import { makePlayer } from '../../../../tests/player';
import {
  ABYSS,
  Auction,
  Count,
  GOD,
  GOD_EVERY,
  pieces,
  WILDS,
  WILDS_TICKET,
  wildsDeeds,
} from '../../../content/features/cross';
import { FLAGS, field, spoils } from '../../../content/features/flagFight';
import { buildTables } from '../../../content/tables';
import { recharge } from '../recharge';
import { turns } from '../turns';
import { demonGod } from './demonGod';
import { flagFight } from './flagFight';
import { GodAuction } from './GodAuction';
import { hangUp } from './hangUp';

it('opens the hang-up map for one ticket a day, and gives each reward once', () => {
  const { ask, role, left } = makePlayer([recharge, hangUp], [[WILDS_TICKET, 1]], 0);
  role.hp = 100;
  expect([ask(Commands.C2561), role.sceneid, left()]).toEqual([0, WILDS, []]);
  ask(Commands.C2562);
  // The ticket is already used up here, so the second entry shows that one ticket covers further
  // visits on the same day.
  expect([role.sceneid === WILDS, ask(Commands.C2561), role.sceneid]).toEqual([false, 0, WILDS]);
  const [{ id, times, reward }] = wildsDeeds;
  expect(ask(Commands.C2564, id)).toBe(2);
  // The kills are written straight into the counter. The answers are 2 before the deed is done, 0
  // when the reward is given and 3 when it was taken before.
  role.wilds.counts[Count.kills] = times;
  expect([ask(Commands.C2564, id), ask(Commands.C2564, id), role.gold]).toEqual([0, 3, reward[1]]);
});

it('lets players fight the demon god while he is there, and auctions his loot', () => {
  // The time is a whole number of periods plus 20 seconds, so the god has just come, whatever
  // GOD_EVERY is.
  vi.useFakeTimers({ now: GOD_EVERY * 1_000_000 + 20_000 });
  const { ask, role, game, count } = makePlayer([turns, demonGod], [], 0);
  role.hp = 100;
  expect(ask(Commands.C2515)).toBe(1);
  role.turn.level = 1;
  expect([ask(Commands.C2515), role.sceneid]).toEqual([0, ABYSS]);
  // Nobody has dealt the last hit, and the loot is auctioned all the same.
  const god = [...game.world.things.values()].find(({ entry }) => entry === GOD);
  // Id 0 belongs to neither a player nor a rival, so the hit adds nobody to the ranking but still
  // ends the fight.
  game.combat.hurt(god?.id ?? 0, 1e9, 0);
  // Half a second runs the delayed end but not the one-second check, so the single ranking message
  // comes from the end of the fight.
  vi.advanceTimersByTime(500);
  const messages = () => [count(Commands.C2516), count(Commands.C2517)];
  expect(messages()).toEqual([1, 1]);
  // After a reload the client asks for both again: the ranking and the auction.
  ask(Commands.C2519, 1);
  expect(messages()).toEqual([2, 2]);
  vi.useRealTimers();
});

it('keeps the fight with the demon god for some minutes after the last player has lost the connection', () => {
  vi.useFakeTimers({ now: GOD_EVERY * 1_000_000 + 20_000 });
  onTestFinished(() => void vi.useRealTimers());
  const { ask, role, game, client } = makePlayer([turns, demonGod], [], 0);
  // The huge hp keeps the player alive through minutes of fighting.
  Object.assign(role, { hp: 1e9, level: 100 });
  role.turn.level = 1;
  const god = () => [...game.world.things.values()].find(({ entry }) => entry === GOD);
  const reloadAfter = (seconds: number) => {
    game.world.events.emit('logout', client);
    vi.advanceTimersByTime(seconds * 1000);
    game.world.events.emit('beforeLogin', role);
    ask(Commands.C2515);
  };
  ask(Commands.C2515);
  const first = god();
  // The wound serves as a mark: if it is still there after the reload, the fight has gone on.
  game.combat.hurt(first?.id ?? 0, 5000, role.id);
  reloadAfter(60);
  expect([role.sceneid, god(), Number(first?.hp) <= Number(first?.maxhp) - 5000]).toEqual([
    ABYSS,
    first,
    true,
  ]);
  // This absence is too long, so the next entry has to open a new fight with another, unhurt god.
  reloadAfter(310);
  expect([god()?.hp === god()?.maxhp, god() === first]).toEqual([true, false]);
});

it('lets players fight for the flags at certain hours, and rewards the side that held the field longer', () => {
  // 04:05 UTC is 12:05 at UTC+8. The first attempt ten minutes earlier falls at 11:55 and is
  // refused.
  const noon = Date.UTC(2026, 11, 23, 4, 5);
  vi.useFakeTimers({ now: noon - 600_000 });
  const { ask, role, game, left } = makePlayer([flagFight], [], 0);
  // The flag fight turns away a player without hp.
  role.hp = 100;
  ask(Commands.C2591);
  expect(role.sceneid).not.toBe(FLAGS);
  vi.setSystemTime(noon);
  ask(Commands.C2591);
  expect([role.sceneid, role.looks.flagteam]).toEqual([FLAGS, 1]);
  // The blue side is dead, and the player stands on the field until the end.
  for (const one of game.world.things.values()) {
    if (one.flagteam === 2) one.hp = 0;
  }
  Object.assign(role, { x: field.x + 1, y: field.y + 1 });
  // 310 seconds from 12:05 lead to 12:10:10, past the end of the period, so the copy closes
  // because time is up and the result is announced.
  vi.advanceTimersByTime(310_000);
  expect([role.sceneid === FLAGS, role.looks.flagteam, role.gold]).toEqual([false, 0, spoils[0][1]]);
  expect(left()).toHaveLength(1);
  vi.useRealTimers();
});

it('keeps automatic fights for the flags on the field that both sides want to hold', () => {
  const { Index, Data } = buildTables().WorldMapInfo;
  const row = Object.values(Data).find((one) => one[Index.entry] === FLAGS);
  const places = row?.[Index.hangUpLsit] as number[][];
  // The far edge is excluded, as in isOnField of the flag fight; both must agree on what counts as
  // the field.
  const isInside = (cell: number, start: number) => cell >= start && cell < start + field.size;
  const inside = places.filter(([x, y]) => isInside(x, field.x) && isInside(y, field.y));
  // The length is checked too, since an empty list would pass the comparison without proving
  // anything.
  expect([places.length > 0, inside]).toEqual([true, places]);
});

it.each([
  ['has left: he pays, and gets the piece in a letter', 0, [0, 1, '我']],
  ['has spent his ingots: the piece stays unsold', 1, [999, 0, '']],
] as const)('ends the bidding for a piece when the highest bidder %s', (_case, spent, outcome) => {
  // Just Date is faked, so advancing the time moves the clock, and the auction acts when update is
  // called.
  vi.useFakeTimers({ now: 1_000_000_000, toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  const { game, client, role } = makePlayer([], [], 0);
  Object.assign(role, { name: '我', ingot: 1000, letters: [] });
  vi.spyOn(game.roles, 'find').mockImplementation((id) => (id === role.id ? role : undefined));
  // A second player watches, so that the bids are still sent to somebody after the bidder has
  // left.
  const guest = makePlayer([], [], 0).client;
  const auction = new GodAuction(game, () => [guest]);
  vi.advanceTimersByTime(Auction.opensIn * 1000);
  // A bid of all 1000 ingots is allowed. With nothing spent the sale leaves 0; after spending 1,
  // the remaining 999 can't pay for it and stay untouched.
  auction.bid(client, 1000);
  role.ingot -= spent;
  if (!spent) vi.spyOn(game, 'clientOf').mockReturnValue(undefined);
  // No update runs during the bidding, so no computer player can bid in between.
  vi.advanceTimersByTime(Auction.piece * 1000);
  auction.update();
  const bytes = new GameByteArray();
  // The last message is a function that writes the bids; running it on an empty byte array makes
  // them readable.
  vi.mocked(guest.send).mock.lastCall?.[1]?.(bytes);
  // Skips the index and the number of bids, two integers of 4 bytes each.
  bytes.pos = 8;
  expect([role.ingot, role.letters.length, readFields(bytes, BID).name]).toEqual(outcome);
});

it('takes the price from the highest bidder, and shares the proceeds at the end', () => {
  vi.useFakeTimers({ now: 1_000_000_000, toFake: ['Date'] });
  // With 0 the draw takes the first remaining piece each time, so the first one sold is pieces[0],
  // whose price is used below.
  vi.spyOn(Math, 'random').mockReturnValue(0);
  const { game, client, role } = makePlayer([], [], 0);
  role.letters = [];
  // Nobody is found for id 99: he gets no letter, but the proceeds are still divided by two.
  const auction = new GodAuction(game, () => [client], [role.id, 99]);
  vi.spyOn(game.roles, 'find').mockImplementation((id) => (id === role.id ? role : undefined));
  const pass = (seconds: number) => {
    for (let i = 0; i < seconds; i++) {
      vi.advanceTimersByTime(1000);
      auction.update();
    }
  };
  // Four times the starting price is above the computer players' limit of 1.6 times, so they can't
  // outbid the player.
  const price = pieces[0].price * 4;
  role.ingot = price;
  // This bid comes before the opening and must be refused. The one for price + 1 fails too, as the
  // player can't afford it.
  auction.bid(client, price);
  pass(Auction.opensIn);
  auction.bid(client, price + 1);
  auction.bid(client, price);
  pass(Auction.piece);
  expect([role.ingot, role.letters.length]).toEqual([0, 1]);
  // The first pause, then two more pieces with their pauses, and two seconds to spare.
  pass(Auction.pause + (Auction.piece + Auction.pause) * 2 + 2);
  // After the last piece the player gets his share of the proceeds.
  expect([auction.isOver, role.letters.length, role.letters[1].ingots >= price / 20]).toEqual([
    true,
    2,
    true,
  ]);
  vi.useRealTimers();
});
