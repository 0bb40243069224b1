import { Commands } from '../../../src/net/Commands';
import { type MarketOffer, marketOffers } from '../../content/features/market';
import { give } from '../base/bag';
import type { Client } from '../base/Client';
import { serverAge } from '../base/clock';
import type { Role } from '../base/records';
import type { Feature } from '../world/Game';

declare module '../base/records' {
  interface Role {
    /** How often each offer of the market was bought. */
    marketBought: Record<number, number>;
  }
}

const PURSES = [undefined, 'gold', 'ingot'] as const;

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
  const purse = PURSES[offer.currency];
  if (standing < offer.limit || leftOf(role, offer) < 1 || (purse && role[purse] < cost)) return;
  if (!give(client, offer.item, offer.nums[made])) return;
  role.marketBought[offer.id] = made + 1;
  if (!purse) return;
  role[purse] -= cost;
  client.tellRole([purse]);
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
