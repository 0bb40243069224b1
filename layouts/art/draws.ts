/*
 * Draws one icon, a sheet between two metal rods with a star on it, from back to front, and
 * exports it by number through `menuFace`.
 */
import type { Art, Pen } from '../../drawing/art';
import { down, fillStroke, rounded, tone } from '../../drawing/paint';
import { METAL, menuFace } from './menu';

/** A scroll with a shining star: the icon of the draws for companions. */
function starScroll(pen: Pen, size: number): void {
  rounded(pen, size * 0.2, size * 0.1, size * 0.6, size * 0.8, 3);
  fillStroke(pen, down(pen, size * 0.1, size * 0.8, ['#4a3a8a', '#221848']), tone.edge, 1.2);
  for (const y of [0.04, 0.84]) {
    rounded(pen, size * 0.12, size * y, size * 0.76, size * 0.13, 3);
    fillStroke(pen, down(pen, size * y, size * 0.13, METAL), tone.edge, 1);
  }
  pen.beginPath();
  for (let i = 0; i < 10; i++) {
    // Taking off a quarter turn puts the first point at the top. Even points reach 0.22 and odd
    // ones 0.09, which gives five tips.
    const angle = (i * Math.PI) / 5 - Math.PI / 2;
    const reach = size * (i % 2 ? 0.09 : 0.22);
    pen.lineTo(size / 2 + Math.cos(angle) * reach, size / 2 + Math.sin(angle) * reach);
  }
  pen.closePath();
  fillStroke(pen, down(pen, size * 0.28, size * 0.44, ['#fff6c8', '#ffcf5a', '#d88a20']), tone.edge, 1);
}

export const drawIcons: Record<number, Art> = { 608: menuFace(starScroll) };
