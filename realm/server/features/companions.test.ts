/*
 * Sends a player's requests to the companions feature and compares his role before and after them.
 * Power and maximum health come from `recordOf(role)`, so a comparison covers the whole way from
 * the feature's `bonus` to the player's attributes. Later steps in a test build on the state that
 * earlier ones have left.
 */
import { expect, it, vi } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { recordOf } from '../base/roles';
import { companions } from './companions';
import { items } from './items';

it('lets companions level up with their player when they have experience left over', () => {
  const { game, client, role } = makePlayer([companions], [], 0);
  role.level = 1;
  // The player's level has held the companions back. His `levelUp` adds 0 experience, and the loop
  // in `addExperience` then spends the stored 9000.
  Object.assign(role.formation, { level: 9, exp: 9000 });
  game.combat.giveExperience(client, 1e4);
  expect(role.formation.level).toBeGreaterThan(9);
});

it('makes a player stronger by the companions beside him, and by the stars of those at home', () => {
  const { ask, role } = makePlayer([companions], [], 0);
  const power = () => Number(recordOf(role).power);
  const health = () => Number(recordOf(role).maxHp);
  const alone = power();
  const healthAlone = health();
  const [{ id }] = role.companions;
  ask(Commands.C2645, 1, id);
  const together = power();
  expect(together).toBeGreaterThan(alone);
  // The first level gives 30, and this companion's quality multiplies it by 1.4.
  expect(health()).toBe(healthAlone + 42);
  ask(Commands.C2645, 1, 0);
  expect(power()).toBe(alone);
  // A companion's star adds power even while he doesn't follow the player, and more while he does.
  role.companions[0].star++;
  const starred = power();
  ask(Commands.C2645, 1, id);
  // A star adds 260 times the quality in `powerOf`, so following must now bring more than it did
  // without a star.
  expect([starred > alone, power() - starred > together - alone]).toEqual([true, true]);
});

it('gives a companion for a contract and tells the new power, or gives souls if the player has him', () => {
  const CONTRACT = 13_041;
  const SOULS = 13_024;
  const { client, ask, role, left } = makePlayer([companions, items], [[CONTRACT, 2]], 0);
  const sendJson = vi.spyOn(client, 'sendJson');
  role.companions = [];
  const powerAlone = recordOf(role).power;
  ask(Commands.C1710, 1, 1);
  expect([role.companions.map(({ id }) => id), left()]).toEqual([[14_001], [[CONTRACT, 1]]]);
  const { power } = recordOf(role);
  expect(power).toBeGreaterThan(Number(powerAlone));
  expect(sendJson).toHaveBeenCalledWith(Commands.C1401, expect.objectContaining({ power }));
  // He has the companion now, so `used` is 0 and `left` is 1: this contract brings 15 souls.
  ask(Commands.C1710, 1, 1);
  expect(left()).toEqual([[SOULS, 15]]);
});
