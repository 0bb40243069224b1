/*
 * Makes one violet banner, 732 by 140, with a crown on it.
 */
import type { Art } from '../../drawing/art';
import { crown, drawCentred, moods, poster } from '../art/posters';

export const pictures: Record<string, Art> = {
  banner: poster(732, 140, moods.violet, (pen) => drawCentred(pen, 64, 70, 92, crown), [0.09, 0.5]),
};
