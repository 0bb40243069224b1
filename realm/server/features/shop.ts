import { Commands } from '../../../src/net/Commands';
import { offers } from '../../content/tables/shop';
import { give } from '../base/bag';
import type { Client } from '../base/Client';
import type { Feature } from '../world/Game';

declare module '../base/records' {
  interface Role {
    /** Pieces bought of the shop's limited offers. */
    bought: Record<number, number>;
  }
}

const MOST_AT_ONCE = 999;

/** Sells something; nothing happens when it can't be paid or carried, or when the player has had enough. */
function sell(client: Client, id: number, count: number): void {
  const { role } = client;
  const offer = offers.find((one) => one.id === id);
  if (!role || !offer || count < 1 || count > MOST_AT_ONCE) return;
  const purse = offer.costType === 1 ? 'gold' : 'ingot';
  const total = offer.cost * count;
  const bought = (role.bought[id] ?? 0) + count;
  if (role[purse] < total || (offer.limitBuy > 0 && bought > offer.limitBuy)) return;
  if (!give(client, offer.entry, count)) return;
  role[purse] -= total;
  client.tellRole([purse]);
  if (offer.limitBuy > 0) role.bought[id] = bought;
  // Whoever waits for the purchase hears of it, limited or not.
  tellLimits(client);
}

function tellLimits(client: Client): void {
  const limit = Object.entries(client.role?.bought ?? {}).map(([id, count]) => [Number(id), count]);
  client.sendJson(Commands.C2710, { limit });
}

/** The shop, for gold and for ingots. */
export const shop: Feature = {
  fields: () => ({ bought: {} }),

  start(game) {
    game.when('login', tellLimits);
    game.on(Commands.C2711, (client, payload) => sell(client, payload.readUint32(), payload.readUint32()));
  },
};
