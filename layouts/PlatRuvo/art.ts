import type { Art } from '../../drawing/art';
import { crown, monthCard, moods, poster, stand, supremeCard } from '../art/posters';

const MOODS = [moods.blue, moods.gold, moods.violet, moods.red];

const DRAWN = [crown, monthCard, supremeCard];

/** What members get. */
const badge = (place: number): Art =>
  poster(120, 120, MOODS[place % MOODS.length], (pen) => stand(pen, 60, 60, 84, DRAWN[place % 3]));

export const pictures: Record<string, Art> = {
  hall: poster(852, 232, moods.blue, (pen) => stand(pen, 426, 112, 116, crown)),
  ...Object.fromEntries(Array.from({ length: 12 }, (_, place) => [`${place}`, badge(place)])),
};
