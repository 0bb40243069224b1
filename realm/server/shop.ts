/*
 * Sells offers from the shop table for one of two currencies. A request goes to `sell`, which
 * checks the price, the room in the pack and the purchase limit before it changes anything, so a
 * refusal leaves the role as it was. Afterwards the client learns its new balance and its counts
 * of limited purchases.
 */
import { Commands } from '../../src/net/Commands';
import { offers } from '../content/tables/shop';
import { Container, give, rowOf } from './bag';
import type { Client } from './Client';
import type { Realm } from './Realm';
import type { Role } from './roles';

const PACK_CELLS = 50;
const MOST_AT_ONCE = 999;

/** In which piles something comes, and whether there is room for them. */
function pilesOf(role: Role, itemId: number, count: number): number[] | null {
  // An item without this value isn't stacked: each piece is a pile of its own.
  const most = Number(rowOf(itemId)?.pageLanguage ?? 1);
  // With `most` 99, a count of 250 gives 99, 99 and 52.
  const piles = Array.from({ length: Math.ceil(count / most) }, (_, i) => Math.min(most, count - i * most));
  const carried = role.items.filter(({ container }) => container === Container.Pack);
  const fits =
    piles.length === 1 && carried.some((one) => one.configId === itemId && one.num + count <= most);
  // Topping up a pile needs no new cell, so it works even with 50 cells taken. Otherwise every new
  // pile needs a free one.
  return fits || carried.length + piles.length <= PACK_CELLS ? piles : null;
}

/** Sells something; nothing happens when it can't be paid or carried, or when the player has had enough. */
function sell(client: Client, id: number, count: number): void {
  const { role } = client;
  const offer = offers.find((one) => one.id === id);
  if (!role || !offer || count < 1 || count > MOST_AT_ONCE) return;
  const purse = offer.costType === 1 ? 'gold' : 'ingot';
  const total = offer.cost * count;
  const bought = (role.bought[id] ?? 0) + count;
  const piles = pilesOf(role, offer.entry, count);
  if (role[purse] < total || !piles || (offer.limitBuy > 0 && bought > offer.limitBuy)) return;
  role[purse] -= total;
  for (const pile of piles) give(client, offer.entry, pile);
  client.tellRole([purse]);
  // Purchases are counted just for offers with a limit; a `limitBuy` of 0 means none.
  if (offer.limitBuy > 0) role.bought[id] = bought;
  tellLimits(client);
}

export function tellLimits(client: Client): void {
  // Object keys are strings, so the ids are turned back into numbers.
  const limit = Object.entries(client.role?.bought ?? {}).map(([id, count]) => [Number(id), count]);
  client.sendJson(Commands.C2710, { limit });
}

/** The shop, for gold and for ingots. */
export function shop(realm: Realm): void {
  realm.on(Commands.C2711, (client, payload) => sell(client, payload.readUint32(), payload.readUint32()));
}
