/*
 * Checks that daily, level and offline rewards are paid once and under the right conditions,
 * mostly by counting potions. Claims go through `sign`, whose second number picks the action, and
 * time passes by moving `seen` back or with the command `day`.
 */
import { expect, it, vi } from 'vitest';
import { makePlayer } from '../../../tests/player';
import { gameMasters } from './gm';
import { welfare } from './welfare';

const POTION = 10038;

function makeNewPlayer() {
  const player = makePlayer([welfare, gameMasters], [], 0);
  player.role.level = 12;
  const countPotions = () =>
    player.role.items.filter(({ configId }) => configId === POTION).reduce((sum, { num }) => sum + num, 0);
  return { ...player, countPotions };
}

it('gives each daily reward once, and again on the next day', () => {
  const { sign, say, countPotions, notices } = makeNewPlayer();
  expect([sign(29, 1), countPotions(), sign(29, 1), countPotions()]).toEqual(['1', 5, '0', 5]);
  // One sign-in is enough for the first box, but not for the second.
  expect([sign(29, 5, '1'), sign(29, 5, '1'), sign(29, 5, '2'), countPotions()]).toEqual(['1', '0', '0', 15]);
  for (const index of [1, 1, 4]) sign(142, 2, `${index}`);
  expect([sign(142, 1), countPotions()]).toEqual(['1', 25]);
  for (const day of [1, 1, 2]) sign(140, 2, `${day}`);
  expect([sign(140, 1), countPotions()]).toEqual([{ logindays: 1, flag: 1 }, 45]);
  expect(notices).toEqual(['该奖励已领取', '累计登录2天后可领取']);
  say('day');
  // The new day resets the sign-in, while the claims for days and levels keep their bits.
  expect([sign(29, 1), sign(140, 1), sign(142, 1)]).toEqual(['1', { logindays: 2, flag: 1 }, '1']);
});

it('counts the time online, and the time offline if it is at least five minutes', () => {
  // The clock stands still, so only the changes to `seen` count as time.
  vi.spyOn(Date, 'now').mockReturnValue(Date.now());
  const { game, role, sign, countPotions } = makeNewPlayer();
  const comeBack = () => game.world.events.emit('beforeLogin', role);
  comeBack();
  role.daily.seen -= 70;
  expect(sign(6, 1)).toMatchObject({ online: 70 });
  for (const type of [1, 1, 2]) sign(6, 2, `${type}`);
  expect([role.daily.onlineClaims, countPotions()]).toEqual([1, 5]);
  // One hour offline gives ceil(3600 / 1800) = 2 potions and ceil(3600 / 7200) = 1 stone.
  role.daily.seen -= 3600;
  comeBack();
  expect(role.daily).toMatchObject({ online: 70, away: 3600 });
  // Another two potions and a fire stone are worth 50 gold.
  expect(sign(143, 1)).toMatchObject({ reward_info: { double: 2, treble: 4 } });
  // The double reward costs 2 ingots and isn't given, so `away` stays for the free claim below.
  sign(143, 2, '2');
  expect(countPotions()).toBe(5);
  sign(143, 2, '1');
  expect([countPotions(), role.daily.away]).toEqual([7, 0]);
});
