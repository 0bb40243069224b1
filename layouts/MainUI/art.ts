/*
 * Supplies one picture, `bag`: a rounded red body, a curved flap line and a gold disc.
 */
import type { Art } from '../../drawing/art';
import { art, down, fillStroke, rounded } from '../../drawing/paint';

/** A red envelope with a golden seal. */
const bag = art(44, 56, (pen, w, h) => {
  rounded(pen, 2, 2, w - 4, h - 4, 5);
  fillStroke(pen, down(pen, 0, h, ['#f2543c', '#c8241c', '#8a120e']), '#4a0a08', 1.5);
  pen.beginPath();
  pen.moveTo(3, 8);
  pen.quadraticCurveTo(w / 2, 30, w - 3, 8);
  fillStroke(pen, null, '#f0b84a', 1.5);
  // The disc spans y 16 to 32 and hides the lowest point of the flap line, at y 19, so it is drawn
  // last.
  pen.beginPath();
  pen.arc(w / 2, 24, 8, 0, Math.PI * 2);
  fillStroke(pen, down(pen, 16, 16, ['#fff0b0', '#e0a030']), '#8a5a10', 1);
});

export const pictures: Record<string, Art> = { bag };
