import type { Art } from '../../drawing/art';
import { moods, poster, stand } from '../art/posters';
import { savings } from '../art/treasures';

export const pictures: Record<string, Art> = {
  plan: poster(732, 116, moods.green, (pen) => stand(pen, 74, 58, 92, savings), [0.1, 0.5]),
};
