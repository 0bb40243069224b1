import type { Art } from '../../drawing/art';
import { art, down } from '../../drawing/paint';

/** Darkens the lower part of a large picture, behind the countdown in days. */
const foot = art(8, 110, (pen, w, h) => {
  pen.fillStyle = down(pen, 0, h, ['rgba(8,6,12,0)', 'rgba(8,6,12,0.7)', 'rgba(8,6,12,0.9)']);
  pen.fillRect(0, 0, w, h);
});

export const pictures: Record<string, Art> = { foot };
