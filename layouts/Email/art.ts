/*
 * Collects the pictures for letters and gifts. `letter_open` and `letter_big` show the same opened
 * letter, the second drawn at size 120.
 */
import type { Art } from '../../drawing/art';
import { gift, letterIcon } from '../art/mail';
import { inset } from '../art/panels';

export const pictures: Record<string, Art> = {
  letter: letterIcon(false),
  letter_open: letterIcon(true),
  letter_big: letterIcon(true, 120),
  gift: gift(),
  paper: inset(['#2f271d', '#241d15']),
  head: inset(['#1c1712', '#2a221a'], 6),
};
