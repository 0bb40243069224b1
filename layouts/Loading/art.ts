/*
 * Provides the background with heroes, the title in large letters, and a bar whose filling is
 * given 14 against 22 for its back.
 */
import type { Art } from '../../drawing/art';
import * as controls from '../art/controls';
import { word } from '../art/digits';
import { heroes } from '../art/scenery';

export const pictures: Record<string, Art> = {
  heroes,
  logo: word('雾岭英雄', 84, ['#fffbe6', '#ffd676', '#c8781e', '#ffdf8a'], '#2a0f04'),
  bar_back: controls.barBack(22),
  bar_gold: controls.barFill('gold', 14),
};
