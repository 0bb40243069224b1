import { heroOffers } from '../../content/features/heroShop';
import { unixTime } from '../base/clock';
import type { Role } from '../base/records';

declare module '../base/records' {
  interface Role {
    /** The offers of the companions' shop, whether each was bought, and until when they stand. */
    heroShop: { until: number; offers: [id: number, bought: number][] };
    heroShopChanges: number;
  }
}

const OFFERS = 8;
const LAST = 1800;

/** Makes other offers. */
export function renewOffers(role: Role): void {
  const ids = heroOffers.map(({ id }) => id);
  const offers = Array.from({ length: OFFERS }, (): [number, number] => {
    const [id] = ids.splice(Math.floor(Math.random() * ids.length), 1);
    return [id, 0];
  });
  role.heroShop = { until: unixTime() + LAST, offers: offers.sort(([a], [b]) => a - b) };
}

/** What the client is told of the shop, together with the draws. */
export const offerFields = ({ heroShop, heroShopChanges: refresh_num }: Role): object =>
  heroShop ? { shop_free_time: heroShop.until, refresh_num, shop: heroShop.offers } : {};
