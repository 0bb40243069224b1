import type { Art } from '../../drawing/art';
import { art, text } from '../../drawing/paint';
import { terrace } from '../art/companions';

/** A red stamp over the figure of a defeated boss. */
const stamp: Art = art(110, 44, (pen, w, h) => {
  pen.translate(w / 2, h / 2);
  pen.rotate(-0.14);
  pen.strokeStyle = '#e2503c';
  pen.lineWidth = 2.5;
  pen.strokeRect(-44, -15, 88, 30);
  text(pen, '已击败', 0, 1, 20, '#f0624c', 'rgba(0,0,0,0.7)', 3);
});

export const pictures: Record<string, Art> = { den: terrace(760, 300, 'ember'), stamp };
