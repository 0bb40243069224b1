/*
 * Paints a calendar sheet and a gift and offers both as menu icons by number. Each picture is
 * layered from back to front within a square of the given size.
 */
import type { Art, Pen } from '../../drawing/art';
import { down, fillStroke, rounded, tone } from '../../drawing/paint';
import { METAL, menuFace } from './menu';

/** A sheet of a calendar with the number 7. */
function calendarSheet(pen: Pen, size: number): void {
  rounded(pen, size * 0.08, size * 0.14, size * 0.84, size * 0.8, 4);
  fillStroke(pen, down(pen, size * 0.14, size * 0.8, ['#fff6df', '#d9c7a0', '#a08658']), tone.edge, 1.2);
  // The red head has the same top and width as the sheet, so it covers the sheet's upper corners
  // exactly.
  rounded(pen, size * 0.08, size * 0.14, size * 0.84, size * 0.24, 4);
  fillStroke(pen, down(pen, size * 0.14, size * 0.24, ['#f0603c', '#96301c']), tone.edge, 1.2);
  for (const x of [0.24, 0.66]) {
    rounded(pen, size * x, size * 0.03, size * 0.1, size * 0.2, 2);
    fillStroke(pen, down(pen, 0, size * 0.2, METAL), tone.edge, 1);
  }
  // An open path that is stroked without a fill, which makes the digit.
  pen.beginPath();
  pen.moveTo(size * 0.34, size * 0.5);
  pen.lineTo(size * 0.66, size * 0.5);
  pen.lineTo(size * 0.46, size * 0.84);
  fillStroke(pen, null, '#8a2a18', 3.4);
}

/** A wrapped gift. */
export function present(pen: Pen, size: number): void {
  rounded(pen, size * 0.1, size * 0.42, size * 0.8, size * 0.52, 3);
  fillStroke(pen, down(pen, size * 0.42, size * 0.52, ['#f0603c', '#b02c1c', '#6a140c']), tone.edge, 1.2);
  rounded(pen, size * 0.04, size * 0.28, size * 0.92, size * 0.2, 3);
  fillStroke(pen, down(pen, size * 0.28, size * 0.2, ['#ff8a5c', '#c83c24']), tone.edge, 1.2);
  // Comes after box and lid, so that the ribbon runs across both.
  rounded(pen, size * 0.42, size * 0.28, size * 0.16, size * 0.66, 1);
  fillStroke(pen, down(pen, 0, size, METAL), tone.edge, 1);
  // The opposite tilts make the outer ends of both loops hang down.
  for (const side of [-1, 1]) {
    pen.beginPath();
    pen.ellipse(size * (0.5 + side * 0.17), size * 0.18, size * 0.18, size * 0.1, side * 0.5, 0, Math.PI * 2);
    fillStroke(pen, down(pen, 0, size * 0.3, METAL), tone.edge, 1.2);
  }
}

export const welfareIcons: Record<number, Art> = { 319: menuFace(calendarSheet), 326: menuFace(present) };
