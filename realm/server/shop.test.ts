/*
 * Runs the shop's purchase handler against a client without a real connection or realm. The
 * handlers are caught in a map, and each purchase is a hand-written payload whose effect is read
 * from the role's gold and items.
 */
import { expect, it, vi } from 'vitest';
import { Commands } from '../../src/net/Commands';
import { GameByteArray } from '../../src/net/GameByteArray';
import { offers } from '../content/tables/shop';
import { Client, type Handler } from './Client';
import type { Realm } from './Realm';
import { blankRole } from './roles';
import { shop } from './shop';

it('sells what can be paid and carried, and no more than a player may have', () => {
  const handlers = new Map<number, Handler>();
  shop({ on: (command: number, handler: Handler) => handlers.set(command, handler) } as unknown as Realm);
  const client = new Client({ on: () => {} } as never, '', handlers);
  vi.spyOn(client, 'send').mockReturnValue();
  const limited = offers.find(({ entry }) => entry === 20_401);
  const free = offers.find(({ entry }) => entry === 10_038);
  if (!limited || !free) throw new Error('nothing to sell');
  const role = Object.assign(blankRole(), { gold: limited.cost * 2 + free.cost * 10 });
  client.role = role;
  const buy = (id: number, count: number) => {
    const payload = new GameByteArray().writeUint32(id).writeUint32(count);
    // Back to the start, or the handler would read behind the two numbers just written.
    payload.pos = 0;
    handlers.get(Commands.C2711)?.(client, payload);
    return [role.gold, role.items.length];
  };
  const { gold } = role;
  // None of these may change the role: three of the limited offer, a count of 0, 900 pieces, which
  // is still below `MOST_AT_ONCE`, and id 1.
  expect([buy(limited.id, 3), buy(free.id, 0), buy(free.id, 900), buy(1, 1)]).toEqual(
    Array(4).fill([gold, 0]),
  );
  // Two pieces take two cells, and the third is refused although gold is left.
  expect([buy(limited.id, 2), buy(limited.id, 1)]).toEqual(Array(2).fill([free.cost * 10, 2]));
  expect([buy(free.id, 10), role.items.map(({ num }) => num)]).toEqual([
    [0, 3],
    [1, 1, 10],
  ]);
});
