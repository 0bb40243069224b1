import type { Art } from '../../drawing/art';
import { art } from '../../drawing/paint';
import { moods, poster } from '../art/posters';
import { present } from '../art/welfare';

export const pictures: Record<string, Art> = {
  stage: poster(400, 502, moods.violet, () => {}, [0.5, 0.5]),
  words: poster(474, 96, moods.red),
  present: art(68, 68, present),
};
