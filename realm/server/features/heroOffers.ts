import { cards } from '../../content/features/draws';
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

/** Whether an offer is the card of a companion that the player already has. */
function isOwned({ companions }: Role, offerId: number): boolean {
  const offer = heroOffers.find(({ id }) => id === offerId);
  const card = cards.find(({ item }) => item === offer?.item[0]);
  return companions.some(({ id }) => id === card?.companion);
}

/** The offers that the player sees. Cards disappear when he gets their companions. */
export const shownOffers = (role: Role): [id: number, bought: number][] =>
  role.heroShop.offers.filter(([id, bought]) => bought === 1 || !isOwned(role, id));

/** Draws new offers, all different. */
export function renewOffers(role: Role): void {
  const ids = heroOffers.map(({ id }) => id).filter((id) => !isOwned(role, id));
  const offers = Array.from({ length: OFFERS }, (): [number, number] => {
    const [id] = ids.splice(Math.floor(Math.random() * ids.length), 1);
    return [id, 0];
  });
  role.heroShop = { until: unixTime() + LASTS, offers: offers.sort(([a], [b]) => a - b) };
}

/** The shop's part of the message that also tells about the draws of companions. */
export const offerFields = (role: Role): object =>
  role.heroShop
    ? { shop_free_time: role.heroShop.until, refresh_num: role.heroShopChanges, shop: shownOffers(role) }
    : {};
