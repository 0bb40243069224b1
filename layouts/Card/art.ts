/*
 * Makes one picture, a seal bearing a single character, under the key `worn`.
 */
import type { Art } from '../../drawing/art';
import { seal } from '../art/hud';

export const pictures: Record<string, Art> = {
  worn: seal('佩', ['#ffd36a', '#a8641c']),
};
