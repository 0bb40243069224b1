/** The window of the shop. */
const SHOP = 623;

/** The shop's page of goods for gold. */
export const FOR_GOLD = 1;
/** The shop's page of goods for ingots. */
export const FOR_INGOTS = 2;

/** A link that opens the shop at an item: the window, its page, an empty value, and the item. */
export const toShop = (page: typeof FOR_GOLD | typeof FOR_INGOTS, item: number) => [SHOP, page, '', item];
