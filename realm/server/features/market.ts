import { Commands } from '../../../src/net/Commands';
import { type MarketOffer, marketOffers } from '../../content/features/market';
import { GOLD, INGOTS } from '../../content/tables/money';
import type { Client } from '../base/Client';
import { serverAge } from '../base/clock';
import type { Role } from '../base/records';
import type { Feature } from '../world/Game';
import { sell } from './giveOrSay';

declare module '../base/records' {
  interface Role {
    /** How often each offer of the market was bought. */
    marketBought: Record<number, number>;
  }
}

/** What is paid with, by the offer's kind of money; the first is for nothing. */
const MONEY = [0, GOLD, INGOTS];

const leftOf = (role: Role, { id, nums }: MarketOffer): number => nums.length - (role.marketBought[id] ?? 0);

function tellLeft(client: Client): void {
  const { role } = client;
  if (!role) return;
  client.send(Commands.C2806, (bytes) => {
    bytes.writeInt32(marketOffers.length);
    for (const offer of marketOffers) bytes.writeInt32(offer.id).writeInt32(leftOf(role, offer));
  });
}

function buy(client: Client, role: Role, offer: MarketOffer): void {
  const standing = [0, role.level, role.turn.level, serverAge()][offer.kind];
  const made = role.marketBought[offer.id] ?? 0;
  const cost = offer.costs[made];
  const money = MONEY[offer.currency];
  if (standing < offer.limit || leftOf(role, offer) < 1) return;
  if (sell(client, [[offer.item, offer.nums[made]]], money ? [[money, cost]] : []))
    role.marketBought[offer.id] = made + 1;
}

/** The market that is held for some days. */
export const market: Feature = {
  fields: () => ({ marketBought: {} }),

  start(game) {
    game.on(Commands.C2806, tellLeft);
    game.on(Commands.C2807, (client, payload) => {
      const wanted = payload.readUint32();
      const offer = marketOffers.find(({ id }) => id === wanted);
      if (client.role && offer) buy(client, client.role, offer);
      tellLeft(client);
    });
  },
};
