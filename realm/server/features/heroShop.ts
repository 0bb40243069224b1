import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { heroOffers, refreshCosts } from '../../content/features/heroShop';
import { INGOTS } from '../../content/tables/money';
import { pay } from '../base/bag';
import type { Client } from '../base/Client';
import { unixTime } from '../base/clock';
import type { Feature, Game } from '../world/Game';
import { tellDraws } from './draws';
import { sell } from './giveOrSay';
import { renewOffers, shownOffers } from './heroOffers';

const SECOND = 1000;

/** Sells an offer, once. */
function buy(client: Client, payload: GameByteArray): void {
  const wanted = payload.readUint32();
  const listed = client.role && shownOffers(client.role).find(([id]) => id === wanted);
  const offer = heroOffers.find(({ id }) => id === wanted);
  if (!listed || !offer) return;
  const isBought = listed[1] === 1;
  if (!isBought && sell(client, [offer.item], [offer.cost])) listed[1] = 1;
}

/** Changes the offers for ingots. Each change of a day costs more than the last one, and their number is limited. */
function buyNewOffers(client: Client): void {
  const { role } = client;
  if (!role) return;
  const price = refreshCosts[role.heroShopChanges];
  if (price === undefined || !pay(client, [[INGOTS, price]])) return;
  role.heroShopChanges++;
  renewOffers(role);
}

/** Changes the offers whose time is up. */
function renewOldOffers(game: Game): void {
  for (const role of game.players()) {
    if (role.heroShop.until > unixTime()) continue;
    renewOffers(role);
    const client = game.clientOf(role.id);
    if (client) tellDraws(client);
  }
}

/** The shop where players buy items for their companions. They pay with souls. */
export const heroShop: Feature = {
  fields: () => ({ heroShop: { until: 0, offers: [] } }),
  daily: () => ({ heroShopChanges: 0 }),

  start(game) {
    game.on(Commands.C2658, tellDraws);
    game.on(Commands.C2659, buy, tellDraws);
    game.on(Commands.C2660, buyNewOffers, tellDraws);
    game.every(SECOND, () => renewOldOffers(game));
  },
};
