import type { Art } from '../../drawing/art';
import { crown, drawCentred, monthCard, moods, poster, supremeCard } from '../art/posters';

const MOODS = [moods.blue, moods.gold, moods.violet, moods.red];

const DRAWINGS = [crown, monthCard, supremeCard];

/** The picture of a privilege of members, by its place in the list. */
const badge = (place: number): Art =>
  poster(120, 120, MOODS[place % MOODS.length], (pen) => drawCentred(pen, 60, 60, 84, DRAWINGS[place % 3]));

export const pictures: Record<string, Art> = {
  hall: poster(852, 232, moods.blue, (pen) => drawCentred(pen, 426, 112, 116, crown)),
  ...Object.fromEntries(Array.from({ length: 12 }, (_, place) => [`${place}`, badge(place)])),
};
