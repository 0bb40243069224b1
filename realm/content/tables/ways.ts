const SHOP = 623;

/** Pages of the shop. */
export const FOR_GOLD = 1;
export const FOR_INGOTS = 2;

/** The way to a thing in the shop: a window with its page, and what to look at there. */
export const toShop = (page: typeof FOR_GOLD | typeof FOR_INGOTS, item: number) => [SHOP, page, '', item];
