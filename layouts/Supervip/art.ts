/*
 * Supplies one wide violet poster with a crown in its middle.
 */
import type { Art } from '../../drawing/art';
import { crown, drawCentred, moods, poster } from '../art/posters';

export const pictures: Record<string, Art> = {
  crowned: poster(600, 190, moods.violet, (pen) => drawCentred(pen, 300, 104, 140, crown)),
};
