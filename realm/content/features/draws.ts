/*
 * Builds the data for drawing companions from the companion list, once, when the module loads.
 * Each companion yields one card, and the cards in turn supply the item rows and their values. A
 * card's `useParams` holds the companion's id followed by the star soul item and its count, so one
 * row covers both outcomes. A repeat returns a fifth of the card's price: at quality 2, 10 souls
 * against 50.
 */
import { companions, hatched } from '../tables/companions';
import type { FeatureTables } from '../tables/FeatureTables';
import { INVITATION, STAR_SOUL, TALISMAN } from '../tables/itemIds';
import { spentIn, thing, Use } from '../tables/itemRows';
import { barIcon } from '../tables/openingRows';
import type { Amount } from '../tables/rows';
import { tableOfRecords } from '../tables/table';
import { worthOf } from '../tables/values';

/** The price of one draw (1) and of ten draws (2). */
export const drawCosts: Record<number, Amount> = { 1: [INVITATION, 1], 2: [INVITATION, 9] };
/**
 * Card ids follow list position: the third companion gets 13043. Inserting or reordering
 * companions shifts the ids of later cards.
 */
const FIRST_CARD = 13_041;
/**
 * Counts up with the same index as the card ids, so pictures must follow the companions' order.
 */
const FIRST_PICTURE = 105;
const WINDOW = 608;

/** The cards that players draw. A card gives its companion; players who already have him get star souls instead. */
export const cards = companions.map(({ id, name, quality }, i) => ({
  item: FIRST_CARD + i,
  companion: id,
  name: `${name}·契`,
  quality,
  souls: [STAR_SOUL, quality * 5] as Amount,
  /** The price in star souls. */
  price: quality * 25,
}));

/** Drawing companions. */
export const drawTables: FeatureTables = {
  tables: {
    HeroZhaoHuanCost: tableOfRecords(
      Object.entries(drawCosts).map(([kind, cost]) => ({ index: Number(kind), item: cost })),
    ),
    HeroShow: tableOfRecords(
      companions.map(({ id, quality }, i) => ({ index: i + 1, id, type: 4 - quality })),
    ),
  },
  items: [
    thing(INVITATION, '幻神令', 94, 5, '召唤幻神时使用', spentIn(WINDOW)),
    ...cards.map(({ item, companion, name, quality, souls }, i) =>
      thing(item, name, FIRST_PICTURE + i, quality + 3, '幻神的契约，已有该幻神时化为星魂', {
        subtype: Use.getCompanion,
        useParams: [companion, ...souls],
      }),
    ),
  ],
  forGold: [[INVITATION, worthOf([[INVITATION, 1]])]],
  sales: [{ goods: [hatched], price: [[TALISMAN, 1]] }],
  values: cards.map(({ item, price }) => [item, worthOf([[STAR_SOUL, price]])]),
  openings: [barIcon(WINDOW, '召唤', 1, 7)],
  notices: { draw_free_tips: '{0}后免费' },
};
