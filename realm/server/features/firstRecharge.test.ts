import { expect, it } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { firstRecharge } from './firstRecharge';
import { gameMasters } from './gm';
import { recharge } from './recharge';

it('gives a gift on each of three days after the first recharge', () => {
  const { role, ask, say } = makePlayer([firstRecharge, recharge, gameMasters], [], 0);
  const takeAll = () => {
    for (const day of [1, 1, 2, 3, 4]) ask(Commands.C2507, day);
    return role.firstRecharge.taken;
  };
  expect([ask(Commands.C2506), takeAll()]).toEqual([0, 0]);
  say('cash_yb', 100);
  expect([role.ingot, ask(Commands.C2506), takeAll()]).toEqual([150, 1, 1]);
  say('day');
  expect([ask(Commands.C2506), takeAll()]).toEqual([2, 3]);
  say('day', 5);
  say('cash_yb', 100);
  expect(takeAll()).toBe(7);
});
