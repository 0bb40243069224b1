/*
 * Supplies one square picture, a crown on a violet poster.
 */
import type { Art } from '../../drawing/art';
import { crown, drawCentred, moods, poster } from '../art/posters';

export const pictures: Record<string, Art> = {
  title: poster(180, 180, moods.violet, (pen) => drawCentred(pen, 90, 94, 110, crown)),
};
