import { Commands } from '../../../src/net/Commands';
import { GOLD, INGOTS } from '../../content/tables/money';
import { offers } from '../../content/tables/shop';
import type { Client } from '../base/Client';
import type { Feature } from '../world/Game';
import { sell } from './giveOrSay';

declare module '../base/records' {
  interface Role {
    /** Pieces bought of the shop's limited offers. */
    bought: Record<number, number>;
  }
}

const MOST_AT_ONCE = 999;

/** Sells something; nothing happens when it can't be paid, or when the player has had enough. */
function buy(client: Client, id: number, count: number): void {
  const { role } = client;
  const offer = offers.find((one) => one.id === id);
  if (!role || !offer || count < 1 || count > MOST_AT_ONCE) return;
  const money = offer.costType === 1 ? GOLD : INGOTS;
  const bought = (role.bought[id] ?? 0) + count;
  if (offer.limitBuy > 0 && bought > offer.limitBuy) return;
  if (!sell(client, [[offer.entry, count]], [[money, offer.cost * count]])) return;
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
    game.on(Commands.C2711, (client, payload) => {
      buy(client, payload.readUint32(), payload.readUint32());
      client.send(Commands.C2711);
    });
  },
};
