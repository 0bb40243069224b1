import type { Art } from '../../drawing/art';
import { crown, moods, poster, stand } from '../art/posters';

export const pictures: Record<string, Art> = {
  crowned: poster(600, 190, moods.violet, (pen) => stand(pen, 300, 104, 140, crown)),
};
