/*
 * Draws the wide posters and the pictures of the reward tiers for one window, from treasures and
 * moods shared with the layouts. Both kinds are numbered from 1 in their paths.
 */
import type { Art } from '../../../drawing/art';
import { canvasOf, type Pictures } from '../../../drawing/icons/fit';
import { art } from '../../../drawing/paint';
import { drawCentred, moods, poster, rays } from '../../../layouts/art/posters';
import { coin, coinStacks, trophy } from '../../../layouts/art/treasures';
import { present } from '../../../layouts/art/welfare';

const POSTERS = [
  [moods.red, present],
  [moods.gold, coinStacks],
  [moods.violet, trophy],
] as const;
const TIERS = 6;

/** A heap of coins. It grows with the tier, and the highest tiers have a gift on top. */
const heap = (tier: number): Art =>
  art(100, 100, (pen, w) => {
    rays(pen, w / 2, w / 2, w / 2, '255,206,110', 0.1 + tier * 0.05);
    // Each row has one coin fewer than the row below and is centred by half its length. Tier 1
    // gives rows of 3 and 2 coins; tier 6 gives 8, 7, 6 and 5.
    const rows = 1 + Math.ceil(tier / 2);
    for (let row = 0; row < rows; row++) {
      for (let i = 0; i < tier + 2 - row; i++)
        coin(pen, w / 2 + (i - (tier + 1 - row) / 2) * 11, 78 - row * 13, 13, 0.62);
    }
    // Drawn last, so that the gift covers the coins behind it.
    if (tier > 3) drawCentred(pen, w / 2, 32, 36, present);
  });

/** Pictures of the daily recharge window. */
export const dailyRechargePictures: Pictures = {
  images: () => [
    ...POSTERS.map(
      ([mood, thing], i) =>
        [
          `ui/dailycharge/poster_${i + 1}`,
          canvasOf(poster(864, 190, mood, (pen) => drawCentred(pen, 690, 96, 150, thing), [0.8, 0.5])),
        ] as const,
    ),
    ...Array.from(
      { length: TIERS },
      (_, i) => [`ui/dailycharge/tier_${i + 1}`, canvasOf(heap(i + 1))] as const,
    ),
  ],
};
