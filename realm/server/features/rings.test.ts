/*
 * Checks that wearing a special ring fills its slot and announces one cooldown, and that the suit
 * bonus of the pearls depends on the full set.
 */
import { expect, it, vi } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { FIRST_PEARL, FIRST_RING, ringEntry } from '../../content/features/rings';
import { suitStats } from '../../content/tables/equipment';
import { bonusOf, rowOf } from '../base/bag';
import { items } from './items';
import { rings } from './rings';

it('puts a ring into its slot, and shows the cooldown of that slot', () => {
  const { role, client, ask } = makePlayer([items, rings], [[ringEntry(1, FIRST_RING), 1]], 0);
  ask(Commands.C1700, 1);
  const cooldowns = vi.mocked(client.send).mock.calls.filter(([command]) => command === Commands.C1619);
  expect([role.items[0].slot, cooldowns.length]).toEqual([FIRST_RING, 1]);
});

it('gives the bonus of the pearls only while all of them are worn', () => {
  const { role, say } = makePlayer([rings], [], 0);
  say('rings', 2);
  const pearl = role.items.findIndex(({ slot }) => slot === FIRST_PEARL);
  const withAllPearls = bonusOf(role, 'hp');
  const [{ configId }] = role.items.splice(pearl, 1);
  // Taking off one pearl loses its own hp as well as the suit's, so the difference is the sum of
  // both. The suit has grade 2, as the command put on pieces of that grade.
  expect(withAllPearls - bonusOf(role, 'hp')).toBe(suitStats(2).hp + Number(rowOf(configId)?.hp ?? 0));
});
