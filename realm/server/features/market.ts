import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { type MarketOffer, MONEY, marketOffers } from '../../content/features/market';
import type { Client } from '../base/Client';
import { serverAge } from '../base/clock';
import type { Role } from '../base/records';
import type { Feature } from '../world/Game';
import { sell } from './giveOrSay';

declare module '../base/records' {
  interface Role {
    /** How often the player has bought each offer of the market, by the offer's id. */
    marketBought: Record<number, number>;
  }
}

/** A market that is held for some days. The price of an offer changes with each purchase. */
export const market: Feature = {
  fields: () => ({ marketBought: {} }),

  start(game) {
    game.on(Commands.C2806, tellPurchasesLeft);
    game.on(Commands.C2807, buy, tellPurchasesLeft);
  },
};

const purchasesLeft = (role: Role, { id, nums }: MarketOffer): number =>
  nums.length - (role.marketBought[id] ?? 0);

function tellPurchasesLeft(client: Client): void {
  const { role } = client;
  if (!role) return;
  client.send(Commands.C2806, (bytes) => {
    bytes.writeInt32(marketOffers.length);
    for (const offer of marketOffers) bytes.writeInt32(offer.id).writeInt32(purchasesLeft(role, offer));
  });
}

function buy(client: Client, payload: GameByteArray): void {
  const { role } = client;
  const id = payload.readUint32();
  const offer = marketOffers.find((one) => one.id === id);
  if (!role || !offer || !isOpen(role, offer) || purchasesLeft(role, offer) < 1) return;
  const bought = role.marketBought[id] ?? 0;
  const money = MONEY[offer.currency];
  const price = money ? ([[money, offer.costs[bought]]] as const) : [];
  if (sell(client, [[offer.item, offer.nums[bought]]], price)) role.marketBought[id] = bought + 1;
}

/** Whether the player has reached the offer's limit: a level, a reincarnation level, or a day of the server. */
function isOpen(role: Role, { kind, limit }: MarketOffer): boolean {
  const reached = [0, role.level, role.turn.level, serverAge()][kind];
  return reached >= limit;
}
