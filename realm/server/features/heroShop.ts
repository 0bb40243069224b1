import { Commands } from '../../../src/net/Commands';
import { heroOffers, refreshCosts } from '../../content/features/heroShop';
import { INGOTS } from '../../content/tables/money';
import { pay } from '../base/bag';
import type { Client } from '../base/Client';
import { unixTime } from '../base/clock';
import type { Feature } from '../world/Game';
import { tellDraws } from './draws';
import { sell } from './giveOrSay';
import { renewOffers } from './heroOffers';

const SECOND = 1000;

function buy(client: Client, wanted: number): void {
  const { role } = client;
  const listed = role?.heroShop.offers.find(([id]) => id === wanted);
  const offer = heroOffers.find(({ id }) => id === wanted);
  if (!role || !listed || listed[1] || !offer || !sell(client, [offer.item], [offer.cost])) return;
  listed[1] = 1;
}

function change(client: Client): void {
  const { role } = client;
  const cost = refreshCosts[role?.heroShopChanges ?? refreshCosts.length];
  if (!role || cost === undefined || !pay(client, [[INGOTS, cost]])) return;
  role.heroShopChanges++;
  renewOffers(role);
}

/** The shop where companions' souls buy things for companions. */
export const heroShop: Feature = {
  fields: () => ({ heroShop: { until: 0, offers: [] } }),
  daily: () => ({ heroShopChanges: 0 }),

  start(game) {
    game.on(Commands.C2658, tellDraws);
    game.on(Commands.C2659, (client, payload) => {
      buy(client, payload.readUint32());
      tellDraws(client);
    });
    game.on(Commands.C2660, (client) => {
      change(client);
      tellDraws(client);
    });
    game.every(SECOND, () => {
      for (const role of game.players()) {
        if (role.heroShop.until > unixTime()) continue;
        renewOffers(role);
        const client = game.clientOf(role.id);
        if (client) tellDraws(client);
      }
    });
  },
};
