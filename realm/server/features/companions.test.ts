import { expect, it } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { recordOf } from '../base/roles';
import { companions } from './companions';

it('makes a player as much stronger as the companions in the line are', () => {
  const { ask, role } = makePlayer([companions], [], 0);
  const power = () => Number(recordOf(role).power);
  const alone = power();
  const [{ id }] = role.companions;
  ask(Commands.C2645, 1, id);
  const together = power();
  expect(together).toBeGreaterThan(alone);
  role.companions[0].star++;
  expect(power()).toBeGreaterThan(together);
  ask(Commands.C2645, 1, 0);
  expect(power()).toBe(alone);
});
