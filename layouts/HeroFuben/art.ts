/*
 * Combines two terraces at dawn with the stand of the companions and three medals borrowed from
 * the ranking pictures, so a change to those shows here as well.
 */
import type { Art } from '../../drawing/art';
import { companionPictures, terrace } from '../art/companions';
import { pictures as rankPictures } from '../Rank/art';

export const pictures: Record<string, Art> = {
  summit: terrace(500, 482, 'dawn'),
  plain: terrace(724, 190, 'dawn'),
  stand: companionPictures.stand,
  medal_1: rankPictures.medal_1,
  medal_2: rankPictures.medal_2,
  medal_3: rankPictures.medal_3,
};
