/*
 * Supplies one poster, with coin stacks centred at 58, half its height of 116.
 */
import type { Art } from '../../drawing/art';
import { drawCentred, moods, poster } from '../art/posters';
import { coinStacks } from '../art/treasures';

export const pictures: Record<string, Art> = {
  plan: poster(732, 116, moods.green, (pen) => drawCentred(pen, 74, 58, 92, coinStacks), [0.1, 0.5]),
};
