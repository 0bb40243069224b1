/*
 * Makes a blue poster with a bolt centred across its width, at 100 of 200, and slightly above its
 * middle, at 136 of 282.
 */
import type { Art } from '../../drawing/art';
import { drawCentred, moods, poster } from '../art/posters';
import { bolt } from '../art/treasures';

export const pictures: Record<string, Art> = {
  bolt: poster(200, 282, moods.blue, (pen) => drawCentred(pen, 100, 136, 130, bolt), [0.5, 0.48]),
};
