import { expect, it } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { bounties } from './bounties';

it('gives out no bounty that pays nothing any more, and answers every claim', () => {
  const { role, ask } = makePlayer([bounties], [], 0);
  const { offers } = role.bounties;
  Object.assign(role.bounties, { left: 1 });
  ask(Commands.C2763, 1);
  role.bounties.kills = offers[0].num;
  ask(Commands.C2762, 1);
  expect([offers[0].state, role.bounties.left, role.bounties.taken]).toEqual([2, 0, 0]);
  const told = ask(Commands.C1409);
  ask(Commands.C2763, 2);
  expect([told, ask(Commands.C1409), role.bounties.taken]).toEqual([undefined, 5, 0]);
});
