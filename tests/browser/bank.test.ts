/*
 * Lets two players trade through the bank in two pages on one server: the seller offers gems, the
 * buyer takes them, and then the seller buys an offer himself.
 */
import { expect, it } from 'vitest';
import { enterGame, serveClient } from './client';

const openPage = serveClient();

const GEM = 12_003;
const SOLD_GEMS = 3;
const PRICE_EACH = 97;
/**
 * 3 × 97 = 291, which leaves the buyer 709 of his 1000.
 */
const TOTAL_PRICE = SOLD_GEMS * PRICE_EACH;

it('sells items to another player, and buys an offer', async () => {
  const { player: seller, errors: sellerErrors } = await enterGame(openPage, 'seller', [
    'clearbag',
    `add_items_${GEM}_5`,
    'add_gamegold_5000',
  ]);
  const { player: buyer, errors: buyerErrors } = await enterGame(openPage, 'buyer', [
    'clearbag',
    'add_gamegold_1000',
  ]);

  await seller.bank.sell({ item: GEM, count: SOLD_GEMS, priceEach: PRICE_EACH });
  expect(await seller.countItems(GEM)).toBe(5 - SOLD_GEMS);

  await buyer.bank.buyFromPlayer(GEM, TOTAL_PRICE);
  await expect.poll(() => buyer.countItems(GEM)).toBe(SOLD_GEMS);
  expect(await buyer.role()).toMatchObject({ ingot: 1000 - TOTAL_PRICE });
  await expect.poll(seller.bank.countOwnOffers).toBe(0);

  // Taken right before the purchase, so that the check needs only the price of this one offer.
  const { ingot } = await seller.role();
  const price = await seller.bank.buyFirstOffer();
  await expect.poll(seller.role).toMatchObject({ ingot: ingot - price });
  expect([...sellerErrors, ...buyerErrors]).toEqual([]);
}, 240_000);
