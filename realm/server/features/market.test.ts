/*
 * Requests one offer four times and compares the gold left after each request, then requests an
 * offer still closed to the player and checks that only the first offer's items arrived.
 */
import { expect, it } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { marketOffers } from '../../content/features/market';
import { market } from './market';
import { turns } from './turns';

it('raises the price of an offer with each purchase, and limits the number of purchases', () => {
  // `isOpen` reads `role.turn.level` whatever the offer's kind, so `market` can't run here without
  // `turns`.
  const { role, ask, left } = makePlayer([market, turns], [], 1000);
  const offer = marketOffers.find(({ currency }) => currency === 1);
  const locked = marketOffers.find(({ kind }) => kind === 2);
  if (!offer || !locked) throw new Error('nothing to sell');
  const goldAfterPurchases = Array.from({ length: 4 }, () => {
    ask(Commands.C2807, offer.id);
    return role.gold;
  });
  const [first, second, third] = offer.costs;
  // The fourth request finds no purchases left, so the last two amounts are equal.
  expect(goldAfterPurchases).toEqual([
    1000 - first,
    1000 - first - second,
    ...Array(2).fill(1000 - first - second - third),
  ]);
  const count = offer.nums.reduce((sum, one) => sum + one, 0);
  ask(Commands.C2807, locked.id);
  expect(left()).toEqual([[offer.item, count]]);
});
