import type { Art } from '../../drawing/art';
import { art, down, fillStroke, tone } from '../../drawing/paint';

/** A small triangle that points to the right. The layout turns it down when the group is open. */
function fold(): Art {
  return art(14, 12, (pen, w, h) => {
    pen.beginPath();
    pen.moveTo(3, 1);
    pen.lineTo(w - 2, h / 2);
    pen.lineTo(3, h - 1);
    pen.closePath();
    fillStroke(pen, down(pen, 0, h, [tone.bronzeLight, tone.bronze]), tone.edge, 1);
  });
}

export const pictures: Record<string, Art> = { fold: fold() };
