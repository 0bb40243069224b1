/*
 * Takes one player to VIP level 1 by claiming with nothing achieved, then with all but a boss
 * kill, then with that too.
 */
import { expect, it } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { rankTasks } from '../../content/features/ranks';
import { gameMasters } from './gm';
import { ranks } from './ranks';
import { recharge } from './recharge';
import { strengthen } from './strengthen';

it('raises the VIP level when the rewards of all tasks are claimed, and gives each gift once', () => {
  const { role, ask, say } = makePlayer([ranks, recharge, strengthen, gameMasters], [], 0);
  const tasks = rankTasks.filter(({ rank }) => rank === 1);
  // The claims must come before the request to rise, which needs each task of the next level in
  // `taken`.
  const claimAll = () => {
    for (const { id } of tasks) ask(Commands.C1963, id);
    ask(Commands.C1961);
    return [role.ranks.taken.length, role.looks.viplevel ?? 0];
  };
  expect(claimAll()).toEqual([0, 0]);
  role.level = 10;
  role.strengthened = { 1: 2, 2: 3 };
  say('cash_yb', 600);
  expect(claimAll()).toEqual([3, 0]);
  role.ranks.kills = 1;
  expect(claimAll()).toEqual([4, 1]);
  // The second claim for level 1 is a repeat, and level 2 is above the player's own, so one gift
  // is recorded.
  for (const rank of [1, 1, 2]) ask(Commands.C1962, rank);
  expect(role.ranks.taken.filter(([, kind]) => kind === 0)).toEqual([[1, 0]]);
});
