/*
 * Combines a blue poster, given an empty drawing function, with a picture of a present.
 */
import type { Art } from '../../drawing/art';
import { art } from '../../drawing/paint';
import { moods, poster } from '../art/posters';
import { present } from '../art/welfare';

export const pictures: Record<string, Art> = {
  hall: poster(498, 542, moods.blue, () => {}, [0.5, 0.55]),
  gift: art(64, 64, present),
};
