import { Commands } from '../../../src/net/Commands';
import { GOLD, INGOTS } from '../../content/tables/money';
import { offers } from '../../content/tables/shop';
import type { Client } from '../base/Client';
import type { Feature } from '../world/Game';
import { sell } from './giveOrSay';

declare module '../base/records' {
  interface Role {
    /** How many pieces the player has bought of each limited offer, by the offer's id. */
    bought: Record<number, number>;
  }
}

const MOST_AT_ONCE = 999;
/** Value of an offer's `costType`; all others stand for ingots. */
const FOR_GOLD = 1;

/** The shop, which sells items for gold and ingots. */
export const shop: Feature = {
  fields: () => ({ bought: {} }),

  start(game) {
    game.when('login', tellBought);
    game.on(Commands.C2711, (client, payload) => {
      buy(client, payload.readUint32(), payload.readUint32());
      client.send(Commands.C2711);
    });
  },
};

/** Does nothing when the player can't pay, or when he would have more than the limit of the offer. */
function buy(client: Client, id: number, count: number): void {
  const { role } = client;
  const offer = offers.find((one) => one.id === id);
  if (!role || !offer || count < 1 || count > MOST_AT_ONCE) return;
  const isLimited = offer.limitBuy > 0;
  const total = (role.bought[id] ?? 0) + count;
  if (isLimited && total > offer.limitBuy) return;
  const money = offer.costType === FOR_GOLD ? GOLD : INGOTS;
  if (!sell(client, [[offer.entry, count]], [[money, offer.cost * count]])) return;
  if (isLimited) role.bought[id] = total;
  // Sent after every purchase: this message tells the client that the purchase succeeded.
  tellBought(client);
}

/** Tells how much the player has bought of the limited offers. */
function tellBought(client: Client): void {
  const limit = Object.entries(client.role?.bought ?? {}).map(([id, count]) => [Number(id), count]);
  client.sendJson(Commands.C2710, { limit });
}
