/*
 * Draws the three rank medals with one function, which varies the number and the two metal
 * colours.
 */
import type { Art } from '../../drawing/art';
import { art, down, fillStroke, text, tone } from '../../drawing/paint';

/** A medal with the number 1, 2 or 3. */
function medal(place: number, [light, dark]: readonly [string, string]): Art {
  return art(40, 40, (pen, w) => {
    // Mirrors one ribbon tail to the left and right. The notch is at 0.9 of the height between two
    // points at 0.98. Both tails start at y 20, inside the disc, which is drawn later and hides
    // their upper ends.
    for (const side of [-1, 1]) {
      pen.beginPath();
      pen.moveTo(w / 2, w * 0.5);
      pen.lineTo(w / 2 + side * 13, w * 0.98);
      pen.lineTo(w / 2 + side * 5, w * 0.9);
      pen.lineTo(w / 2 + side * 1, w * 0.98);
      pen.closePath();
      fillStroke(pen, down(pen, w * 0.5, w * 0.5, ['#d8483c', '#7a1810']), tone.edge, 1);
    }
    pen.beginPath();
    pen.arc(w / 2, w * 0.42, 14, 0, Math.PI * 2);
    fillStroke(pen, down(pen, 2, 28, ['#ffffff', light, dark]), tone.edge, 1.5);
    text(pen, `${place}`, w / 2, w * 0.42, 17, '#3a2208', 'rgba(255,255,255,0.6)', 2);
  });
}

export const pictures: Record<string, Art> = {
  medal_1: medal(1, ['#ffd864', '#b87818']),
  medal_2: medal(2, ['#dfe6ee', '#7c8a98']),
  medal_3: medal(3, ['#f0b07c', '#96502a']),
};
