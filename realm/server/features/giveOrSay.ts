import type { Amount } from '../../content/tables/rows';
import { canPay, giveAll } from '../base/bag';
import type { Client } from '../base/Client';
import { say, sayBagFull } from '../base/say';

/** Gives what was claimed for what it costs, or says that the pack has no room for it: then it can be claimed later. */
export function giveOrSay(client: Client, things: readonly Amount[], cost: readonly Amount[] = []): boolean {
  const isGiven = giveAll(client, things, cost);
  if (!isGiven) sayBagFull(client);
  return isGiven;
}

/** Sells things: nothing changes hands, and the player hears why, without the price or room in the pack. */
export function sell(client: Client, things: readonly Amount[], price: readonly Amount[]): boolean {
  if (!canPay(client, price)) {
    say(client, '余额不足，无法购买');
    return false;
  }
  return giveOrSay(client, things, price);
}
