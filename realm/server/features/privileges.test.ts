/*
 * Takes one player through a refused claim, two purchases of the same card and claims on two days,
 * each stage building on the ingots left before.
 */
import { expect, it } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { companions } from './companions';
import { gameMasters } from './gm';
import { holdsCard, privileges } from './privileges';
import { recharge } from './recharge';
import { turns } from './turns';

it('adds a month for each card that is bought, and gives one reward a day', () => {
  const { role, ask, say } = makePlayer([privileges, recharge, turns, companions, gameMasters], [], 0);
  ask(Commands.C2809, 1);
  expect([role.ingot, holdsCard(role, 1)]).toEqual([0, false]);
  say('cash_yb', 3000, 9001);
  const end = role.privileges[1];
  // The first month still runs, so the second is added to `end`, not to the present.
  say('cash_yb', 3000, 9001);
  expect([role.ingot, role.privileges[1] - end, role.dragon.supers]).toEqual([600, 30 * 86_400, 2]);
  // The second claim finds the card in `privilegesTaken`, so 600 grows by 100 only once.
  for (let i = 0; i < 2; i++) ask(Commands.C2809, 1);
  expect(role.ingot).toBe(700);
  say('day');
  ask(Commands.C2809, 1);
  expect(role.ingot).toBe(800);
});
