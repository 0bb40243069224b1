const SHOP = 623;

/** Pages of the shop. */
export const [FOR_GOLD, FOR_INGOTS] = [1, 2] as const;

/** The way to a thing in the shop: a window with its page, and what to look at there. */
export const toShop = (page: typeof FOR_GOLD | typeof FOR_INGOTS, item: number) => [SHOP, page, '', item];
