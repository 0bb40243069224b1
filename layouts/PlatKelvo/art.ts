import type { Art } from '../../drawing/art';
import { crown, moods, poster, stand } from '../art/posters';

export const pictures: Record<string, Art> = {
  rights: poster(664, 232, moods.gold, (pen) => stand(pen, 332, 126, 150, crown)),
};
