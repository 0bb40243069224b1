/*
 * Paints a menu face with two tilted cards, the second over the first.
 */
import type { Art, Pen } from '../../drawing/art';
import { down, fillStroke, rounded, tone } from '../../drawing/paint';
import { METAL, menuFace } from './menu';

/** Two cards that overlap. */
function cards(pen: Pen, size: number): void {
  for (const [angle, colours] of [
    [-0.28, ['#5aa0e0', '#163a6a']],
    [0.16, ['#a86ae0', '#3a1470']],
  ] as const) {
    // Saving and restoring gives either card its own angle; otherwise the second would be turned
    // from the first one's place, to -0.28 + 0.16 = -0.12.
    pen.save();
    pen.translate(size / 2, size * 0.54);
    pen.rotate(angle);
    rounded(pen, -size * 0.25, -size * 0.4, size * 0.5, size * 0.76, 3);
    fillStroke(pen, down(pen, -size * 0.4, size * 0.76, colours), tone.edge, 1.4);
    rounded(pen, -size * 0.19, -size * 0.34, size * 0.38, size * 0.64, 2);
    fillStroke(pen, null, METAL[0], 1.2);
    pen.restore();
  }
}

export const collectionIcons: Record<number, Art> = { 488: menuFace(cards) };
