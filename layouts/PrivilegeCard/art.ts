/*
 * Supplies two wide card posters, a small spark and a placeholder cell with a question mark.
 */
import type { Art } from '../../drawing/art';
import { art, down, fillStroke, rounded, text } from '../../drawing/paint';
import { drawCentred, monthCard, moods, poster, spark, supremeCard } from '../art/posters';

/** A question mark in an empty cell. */
const unknown = art(72, 72, (pen, w) => {
  rounded(pen, 1, 1, w - 2, w - 2, 4);
  fillStroke(pen, down(pen, 0, w, ['#241c2e', '#140f1a']), '#5a4a6c', 1.5);
  text(pen, '?', w / 2, w / 2 + 1, 34, '#6c5a80', '#0c0810', 3);
});

/**
 * The last argument of the posters repeats the centre of the drawing as shares of the size: 74 /
 * 440 is about 0.17 and 57 / 114 is 0.5. Move both together.
 */
export const pictures: Record<string, Art> = {
  month: poster(440, 114, moods.blue, (pen) => drawCentred(pen, 74, 57, 92, monthCard), [0.17, 0.5]),
  supreme: poster(440, 114, moods.gold, (pen) => drawCentred(pen, 74, 57, 92, supremeCard), [0.17, 0.5]),
  spark: art(18, 18, spark),
  item_017: unknown,
};
