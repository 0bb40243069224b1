import type { Amount } from '../../content/tables/rows';
import { canPay, giveAll } from '../base/bag';
import type { Client } from '../base/Client';
import { say, sayBagFull } from '../base/say';

/**
 * Gives a player items, and takes their price. If his bag has no room, tells him so, takes nothing and returns false. The
 * caller has checked that he can pay.
 */
export function giveOrSay(client: Client, things: readonly Amount[], cost: readonly Amount[] = []): boolean {
  const isGiven = giveAll(client, things, cost);
  if (!isGiven) sayBagFull(client);
  return isGiven;
}

/** Sells items to a player. If he can't pay or his bag has no room, tells him so and returns false. */
export function sell(client: Client, things: readonly Amount[], price: readonly Amount[]): boolean {
  if (!canPay(client, price)) {
    say(client, '余额不足，无法购买');
    return false;
  }
  return giveOrSay(client, things, price);
}
