import { heroOffers } from '../../content/features/heroShop';
import { unixTime } from '../base/clock';
import type { Role } from '../base/records';

declare module '../base/records' {
  interface Role {
    /** The offers of the companions' shop. `bought` is 1 after the purchase, `until` the second of the next change. */
    heroShop: { until: number; offers: [id: number, bought: number][] };
    /** How often the player has paid for new offers today. */
    heroShopChanges: number;
  }
}

/** Number of offers at the same time. */
const OFFERS = 8;
/** Seconds until the offers change by themselves. */
const LASTS = 1800;

/** Draws new offers, all different. */
export function renewOffers(role: Role): void {
  const ids = heroOffers.map(({ id }) => id);
  const offers = Array.from({ length: OFFERS }, (): [number, number] => {
    const [id] = ids.splice(Math.floor(Math.random() * ids.length), 1);
    return [id, 0];
  });
  role.heroShop = { until: unixTime() + LASTS, offers: offers.sort(([a], [b]) => a - b) };
}

/** The shop's part of the message that also tells about the draws of companions. */
export const offerFields = ({ heroShop, heroShopChanges }: Role): object =>
  heroShop ? { shop_free_time: heroShop.until, refresh_num: heroShopChanges, shop: heroShop.offers } : {};
