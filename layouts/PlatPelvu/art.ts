import type { Art } from '../../drawing/art';
import { crown, moods, poster, stand } from '../art/posters';

export const pictures: Record<string, Art> = {
  title: poster(180, 180, moods.violet, (pen) => stand(pen, 90, 94, 110, crown)),
};
