import type { Amount } from '../../content/tables/rows';
import { canPay, giveAll, pay } from '../base/bag';
import type { Client } from '../base/Client';
import { sayFull } from '../base/say';

/** Gives what was claimed, or says that the pack has no room for it: then it can be claimed later. */
export function giveOrSay(client: Client, things: readonly Amount[]): boolean {
  const isGiven = giveAll(client, things);
  if (!isGiven) sayFull(client);
  return isGiven;
}

/** Sells things: nothing changes hands when the price is missing, or when the pack has no room, which is said. */
export function sell(client: Client, things: readonly Amount[], price: readonly Amount[]): boolean {
  return canPay(client, price) && giveOrSay(client, things) && pay(client, price);
}
