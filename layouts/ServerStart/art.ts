/*
 * Supplies page banners and a halo of rays. Most banners go through `head`, which places a drawing
 * near the left end, while `daily` has no drawing and `tree` is much taller.
 */
import type { Art } from '../../drawing/art';
import { art } from '../../drawing/paint';
import { drawCentred, type Mood, moods, poster, rays } from '../art/posters';
import { coinStacks, coinWithArrows, goldTree, trophy, wingedBoot } from '../art/treasures';
import { present } from '../art/welfare';

/** The banner at the top of a page: one large picture in coloured light. */
const head = (mood: Mood, draw: Parameters<typeof drawCentred>[4]): Art =>
  poster(800, 116, mood, (pen) => drawCentred(pen, 98, 58, 92, draw), [0.1225, 0.5]);

/**
 * In `head`, 98 / 800 = 0.1225 and 58 / 116 = 0.5, so the shares given to `poster` match the
 * centre of the drawing.
 */
export const pictures: Record<string, Art> = {
  funds: head(moods.gold, coinStacks),
  gifts: head(moods.red, present),
  daily: poster(800, 190, moods.blue),
  race: head(moods.green, wingedBoot),
  ranking: head(moods.violet, trophy),
  loop: head(moods.blue, coinWithArrows),
  tree: poster(800, 542, moods.red, (pen) => goldTree(pen, 400, 318, 280), [0.5, 0.36]),
  halo: art(140, 126, (pen, w, h) => rays(pen, w / 2, h / 2, w / 2, '255,206,110', 0.3)),
};
