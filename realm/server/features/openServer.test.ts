/*
 * Each test sends requests as a simulated player, then compares the answers with the state left in
 * the role. Claims are repeated to show that a reward is given once. Days pass by a command, by a
 * fake clock or by setting a counter in the role.
 */
import { expect, it, onTestFinished, vi } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { companions } from './companions';
import { gameMasters } from './gm';
import { letters } from './letters';
import { openServer } from './openServer';
import { rankings } from './rankings';
import { recharge } from './recharge';
import { souls } from './souls';
import { strengthen } from './strengthen';
import { turns } from './turns';
import { welfare } from './welfare';

const player = () =>
  makePlayer([openServer, recharge, welfare, souls, strengthen, turns, gameMasters], [], 9000);

it('gives each reward for recharging once, and the daily ones again on the next day', () => {
  const { role, ask, say } = player();
  expect(ask(Commands.C2569, 1)).toBe(0);
  say('cash_yb', 600);
  // Here 1 means success, while the request for recharge days below answers 0 for it.
  expect([1, 1, 2].map((id) => ask(Commands.C2569, id))).toEqual([1, 0, 0]);
  expect([1, 1, 2].map((id) => ask(Commands.C2801, id))).toEqual([0, 1, 1]);
  say('day');
  say('cash_yb', 600);
  // Only the first recharge of a day raises the day count, so it ends at 2, but the round adds up
  // all: 600 + 600 + 2400 = 3600.
  say('cash_yb', 2400);
  expect([ask(Commands.C2569, 1), role.rechargeDays.count, role.round.ingots]).toEqual([1, 2, 3600]);
  // The answer is 0 even when nothing is given, so the claim bits are checked instead: 1 means
  // that only reward 1 was taken.
  for (const id of [1, 1, 2]) ask(Commands.C2828, id);
  expect(role.round.taken).toBe(1);
});

it('limits the purchases of packs and investments, and the shakes of the gold tree in a day', () => {
  const { role, ask } = player();
  expect([1, 1, 1, 1, 2].map((id) => ask(Commands.C2741, id))).toEqual([0, 0, 0, 1, 1]);
  role.ingot = 1000;
  expect([ask(Commands.C2502, 1), ask(Commands.C2502, 1), role.ingot]).toEqual([0, 1, 700]);
  expect([101, 101, 102, 201].map((id) => ask(Commands.C2503, id))).toEqual([0, 1, 1, 1]);
  role.ingot = 0;
  expect([1, 2, 3].map(() => ask(Commands.C2825))).toEqual([0, 0, 4]);
  // No row has this number, and the row is looked up before payment, so the answer is 2 and not 4
  // despite the empty purse.
  role.shake = 16;
  expect(ask(Commands.C2825)).toBe(2);
});

it('sends the prizes of a ranking once, when it is over', () => {
  // Must come before the game is made, so that its timers run on the fake clock.
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { game, role } = makePlayer([openServer, companions, letters], [], 0);
  Object.assign(role, { level: 150, letters: [] });
  role.formation.level = 60;
  vi.spyOn(game.roles, 'all', 'get').mockReturnValue([role]);
  vi.spyOn(game.roles, 'find').mockImplementation((id) => (id === role.id ? role : undefined));
  const titles = () => {
    vi.advanceTimersByTime(3000);
    return role.letters.map(({ title }) => title);
  };
  expect(titles()).toEqual([]);
  // Moving the clock fires no timers; the advance within titles() does.
  vi.setSystemTime(Date.now() + 4 * 86_400_000);
  expect(titles()).toEqual(['等级榜奖励']);
  vi.setSystemTime(Date.now() + 9 * 86_400_000);
  expect(titles()).toEqual(['等级榜奖励', '幻神榜奖励']);
});

it('ranks levels in the same way in the ranking with prizes and in the ordinary one', () => {
  const { game, client, role, ask, sign } = makePlayer([openServer, companions, turns, rankings], [], 0);
  role.turn.level = 1;
  vi.spyOn(game.roles, 'all', 'get').mockReturnValue([role]);
  const sendJson = vi.spyOn(client, 'sendJson');
  ask(Commands.C2686, 1);
  const idsOf = (answer: unknown) => (answer as { list: { id: number }[] }).list.map(({ id }) => id);
  const withPrizes = idsOf(sendJson.mock.lastCall?.[1]);
  const ordinary = idsOf(sign(45, 2, '1'));
  // Checking the first id also rules out an empty list, which would equal an empty slice.
  expect([withPrizes[0], withPrizes]).toEqual([role.id, ordinary.slice(0, withPrizes.length)]);
});

it('counts login days from the day on which the player invests in them', () => {
  const { role, ask } = player();
  const FUND = 1;
  const DAYS = 12;
  Object.assign(role, { ingot: 1000, level: 10 });
  role.daily.days = 1;
  ask(Commands.C2502, FUND);
  role.daily.days = 5;
  // Day 5 becomes the first day of this investment, so 1201 is due and 1202 isn't, although the
  // fund was bought on day 1.
  ask(Commands.C2502, DAYS);
  expect([1201, 1202].map((id) => ask(Commands.C2503, id))).toEqual([0, 1]);
});
