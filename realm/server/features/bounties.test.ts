/*
 * Sends the requests to take, claim and renew bounties to a player who owns one token, and sets
 * his kills by hand, so each step builds on the book that the step before has left.
 */
import { expect, it } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { TOKEN } from '../../content/features/bounties';
import { beginDay } from '../base/roles';
import { bounties } from './bounties';

it('takes neither a task nor a token from a player who has had all rewards of the day, and tells him so', () => {
  const { role, ask, notices, left } = makePlayer([bounties], [[TOKEN, 1]], 0);
  const { offers } = role.bounties;
  role.bounties.left = 1;
  ask(Commands.C2763, 1);
  role.bounties.kills = offers[0].num;
  ask(Commands.C2762, 1);
  expect([offers[0].state, role.bounties.left, role.bounties.taken, notices.length]).toEqual([2, 0, 0, 0]);
  // Offer 2 is still free, so it is `left`, now 0, that makes the server refuse it.
  ask(Commands.C2763, 2);
  ask(Commands.C2761);
  expect([notices.length, role.bounties.taken, left()[0]]).toEqual([2, 0, [TOKEN, 1]]);
});

it('keeps a task until its reward is claimed, also over midnight', () => {
  const { role, ask, notices, left } = makePlayer([bounties], [[TOKEN, 1]], 0);
  ask(Commands.C2763, 3);
  const task = role.bounties.offers[2];
  role.bounties.kills = task.num;
  ask(Commands.C2761);
  expect([notices, left()]).toEqual([['请先领取奖励'], [[TOKEN, 1]]]);
  role.day = '2020-01-01';
  // Among the new offers, the old task object keeps its place at index 2, so the player's number 3
  // still fits.
  beginDay(role);
  expect([role.bounties.offers[2], role.bounties.taken, role.bounties.kills]).toEqual([task, 3, task.num]);
  ask(Commands.C2762, 3);
  ask(Commands.C2761);
  // Renewing has replaced the offers, but `task` still refers to the claimed one.
  expect([task.state, left().some(([item]) => item === TOKEN)]).toEqual([2, false]);
});
