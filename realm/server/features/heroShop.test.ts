/*
 * Runs the companions' shop through a fake player's requests and compares his items, ingots and
 * offers afterwards. Both tests overwrite the drawn offers with a single known one before buying,
 * because the draw is random.
 */
import { expect, it } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { cards } from '../../content/features/draws';
import { heroOffers, refreshCosts } from '../../content/features/heroShop';
import { STAR_SOUL } from '../../content/tables/itemIds';
import { companions } from './companions';
import { draws } from './draws';
import { renewOffers, shownOffers } from './heroOffers';
import { heroShop } from './heroShop';

it('sells each offer once, and new offers only as often as the day allows', () => {
  const [{ id, item, cost }] = heroOffers;
  const [souls, price] = cost;
  const { role, ask, left } = makePlayer([companions, draws, heroShop], [[souls, price * 2]], 0);
  renewOffers(role);
  role.heroShop.offers = [[id, 0]];
  // The souls would pay for two purchases, so the second request fails only because `bought` is
  // already 1.
  for (let i = 0; i < 2; i++) ask(Commands.C2659, id);
  expect([left(), role.heroShop.offers]).toEqual([[[souls, price], [...item]], [[id, 1]]]);
  role.ingot = refreshCosts.reduce((sum, one) => sum + one, 5);
  // Asks once more than there are costs. The extra request must change nothing, so the 5 spare
  // ingots remain.
  for (let i = 0; i <= refreshCosts.length; i++) ask(Commands.C2660);
  expect([role.ingot, role.heroShopChanges, role.heroShop.offers.length]).toEqual([
    5,
    refreshCosts.length,
    8,
  ]);
});

it('sells only the cards of companions that the player lacks', () => {
  const { role, ask, left } = makePlayer([companions, draws, heroShop], [[STAR_SOUL, 999]], 0);
  const owned = role.companions.map(({ id }) => cards.find(({ companion }) => companion === id)?.item);
  for (let i = 0; i < 20; i++) {
    renewOffers(role);
    const items = shownOffers(role).map(([id]) => heroOffers[id - 1].item[0]);
    // `shownOffers` hides owned cards, so a full 8 proves that none was drawn.
    expect([items.length, items.filter((item) => owned.includes(item))]).toEqual([8, []]);
  }
  // He has got the companion after the offers were drawn.
  const card = heroOffers.find(({ item }) => item[0] === owned[0]);
  role.heroShop.offers = [[Number(card?.id), 0]];
  ask(Commands.C2659, Number(card?.id));
  expect([shownOffers(role), left()]).toEqual([[], [[STAR_SOUL, 999]]]);
});
