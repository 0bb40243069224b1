import { expect, it } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { bounties } from './bounties';

it('lets nobody take a bounty who has had all rewards of the day, and tells him so', () => {
  const { role, ask } = makePlayer([bounties], [], 0);
  const { offers } = role.bounties;
  Object.assign(role.bounties, { left: 1 });
  ask(Commands.C2763, 1);
  role.bounties.kills = offers[0].num;
  ask(Commands.C2762, 1);
  expect([offers[0].state, role.bounties.left, role.bounties.taken]).toEqual([2, 0, 0]);
  const noticeBefore = ask(Commands.C1409);
  ask(Commands.C2763, 2);
  expect([noticeBefore, ask(Commands.C1409), role.bounties.taken]).toEqual([undefined, 5, 0]);
});
