/*
 * Supplies one red poster with an hourglass and a scatter of coins below it.
 */
import type { Art } from '../../drawing/art';
import { drawCentred, moods, poster } from '../art/posters';
import { coin, hourglass } from '../art/treasures';

export const pictures: Record<string, Art> = {
  offer: poster(
    684,
    382,
    moods.red,
    (pen) => {
      drawCentred(pen, 148, 176, 200, hourglass);
      // Remainders scatter the coins without a random source: coin 6 lands at x 30 + 42 = 72 and y
      // 320 + 38 = 358.
      for (let i = 0; i < 24; i++) coin(pen, 30 + ((i * 47) % 240), 320 + ((i * 13) % 40), 12, 0.5);
    },
    [0.216, 0.46],
  ),
};
