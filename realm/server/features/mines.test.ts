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

it('pays once for a dig, less what was robbed of it', () => {
  const { ask, say, role } = makePlayer([mines], [], 1000);
  const paid = 1000 - cost[1];
  expect([ask(Commands.C2712, COPPER), role.gold]).toEqual([0, paid]);
  expect([ask(Commands.C2712, COPPER), ask(Commands.C2717)]).toEqual([1, 1]);
  say('rob');
  expect([role.mine?.robName !== '', role.robLog[0].optType]).toEqual([true, 2]);
  say('dug');
  expect([ask(Commands.C2717), ask(Commands.C2717)]).toEqual([0, 1]);
  expect(role.gold).toBe(paid + reward[0][1] - loot[0][1]);
});

/** The first mine of the last list that a player got. */
function firstMine(client: Client) {
  const [, write] =
    vi.mocked(client.send).mock.calls.findLast(([command]) => command === Commands.C2713) ?? [];
  const bytes = new GameByteArray();
  write?.(bytes);
  bytes.pos = 4;
  return readFields(bytes, MINE);
}

it('lets a mine be robbed once, and gives its loot to whoever wins', () => {
  // Luck is on his side, and everybody digs with copper.
  vi.spyOn(Math, 'random').mockReturnValue(0);
  const { ask, role, client } = makePlayer([mines], [], 0);
  ask(Commands.C2713);
  const { mineId } = firstMine(client);
  ask(Commands.C2714, mineId);
  ask(Commands.C2714, mineId);
  expect([role.robs, role.gold, role.robLog.length]).toEqual([1, loot[0][1], 1]);
});
