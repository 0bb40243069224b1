import { expect, it } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { heroOffers, refreshCosts } from '../../content/features/heroShop';
import { draws } from './draws';
import { renewOffers } from './heroOffers';
import { heroShop } from './heroShop';

it('sells each offer once, and new offers only as often as the day allows', () => {
  const [{ id, item, cost }] = heroOffers;
  const [souls, price] = cost;
  const { role, ask, left } = makePlayer([draws, heroShop], [[souls, price * 2]], 0);
  renewOffers(role);
  role.heroShop.offers = [[id, 0]];
  for (let i = 0; i < 2; i++) ask(Commands.C2659, id);
  expect([left(), role.heroShop.offers]).toEqual([[[souls, price], [...item]], [[id, 1]]]);
  role.ingot = refreshCosts.reduce((sum, one) => sum + one, 5);
  for (let i = 0; i <= refreshCosts.length; i++) ask(Commands.C2660);
  expect([role.ingot, role.heroShopChanges, role.heroShop.offers.length]).toEqual([
    5,
    refreshCosts.length,
    8,
  ]);
});
