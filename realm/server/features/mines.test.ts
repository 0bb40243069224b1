/*
 * These tests send mine commands as a simulated player and check the answer codes, gold and log
 * against amounts from the first pickaxe's row.
 */
import { expect, it, vi } from 'vitest';
import { MINE } from '../../../src/features/activity/mines/records';
import { Commands } from '../../../src/net/Commands';
import { readFields } from '../../../src/net/fields';
import { GameByteArray } from '../../../src/net/GameByteArray';
import { makePlayer } from '../../../tests/player';
import { pickaxes } from '../../content/features/mines';
import type { Client } from '../base/Client';
import { mines } from './mines';

const COPPER = 1;
const [{ cost, reward, loot }] = pickaxes;

it('pays the reward of a dig once, without the part that was robbed', () => {
  const { ask, say, role } = makePlayer([mines], [], 1000);
  const paid = 1000 - cost[1];
  expect([ask(Commands.C2712, COPPER), role.gold]).toEqual([0, paid]);
  // The second dig is refused because the player already holds a mine, and the claim because the
  // dig hasn't ended.
  expect([ask(Commands.C2712, COPPER), ask(Commands.C2717)]).toEqual([1, 1]);
  say('rob');
  expect([role.mine?.robName !== '', role.robLog[0].optType]).toEqual([true, 2]);
  // Sets the end to the present second, which is enough: a claim is refused only while the end
  // lies in the future.
  say('dug');
  expect([ask(Commands.C2717), ask(Commands.C2717)]).toEqual([0, 1]);
  expect(role.gold).toBe(paid + reward[0][1] - loot[0][1]);
});

/** The first mine in the latest list that was sent to a player. */
function firstMine(client: Client) {
  const [, write] =
    vi.mocked(client.send).mock.calls.findLast(([command]) => command === Commands.C2713) ?? [];
  const bytes = new GameByteArray();
  write?.(bytes);
  // Skips the 32-bit count that precedes the mines.
  bytes.pos = 4;
  return readFields(bytes, MINE);
}

it('lets a mine be robbed only once, and gives the loot to the winner of the fight', () => {
  // With this number the player wins the fight, and all computer players have the cheapest pickaxe.
  vi.spyOn(Math, 'random').mockReturnValue(0);
  const { ask, role, client } = makePlayer([mines], [], 0);
  // Computer players' mines are made while a list is put together, so this must come before the
  // robbery.
  ask(Commands.C2713);
  const { mineId } = firstMine(client);
  ask(Commands.C2714, mineId);
  // The mine's robTime is set by now, so this attempt is refused before it counts or starts a
  // fight.
  ask(Commands.C2714, mineId);
  expect([role.robs, role.gold, role.robLog.length]).toEqual([1, loot[0][1], 1]);
});
