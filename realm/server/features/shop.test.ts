/*
 * Sends purchases of two offers from the content tables and compares the player's gold and items
 * after each one.
 */
import { expect, it } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { offers } from '../../content/tables/shop';
import { shop } from './shop';

it('sells only what the player can pay and carry, up to the limit of the offer', () => {
  const limited = offers.find(({ entry }) => entry === 20_401);
  const unlimited = offers.find(({ entry }) => entry === 10_038);
  if (!limited || !unlimited) throw new Error('nothing to sell');
  // The gold is exactly enough for two pieces of the limited offer and ten of the other, so the
  // last purchase ends at 0.
  const { role, ask } = makePlayer([shop], [], limited.cost * 2 + unlimited.cost * 10);
  const buy = (id: number, count: number) => {
    ask(Commands.C2711, id, count);
    return [role.gold, role.items.length];
  };
  const { gold } = role;
  expect([buy(limited.id, 3), buy(unlimited.id, 0), buy(unlimited.id, 900), buy(1, 1)]).toEqual(
    Array(4).fill([gold, 0]),
  );
  // The second request would bring `bought` to 2 + 1 = 3, so it changes neither gold nor items.
  expect([buy(limited.id, 2), buy(limited.id, 1)]).toEqual(Array(2).fill([unlimited.cost * 10, 2]));
  expect([buy(unlimited.id, 10), role.items.map(({ num }) => num)]).toEqual([
    [0, 3],
    [1, 1, 10],
  ]);
});
