/*
 * Paints a podium from shares of the icon size and registers it under id 7 through `menuFace`.
 */
import type { Art, Pen } from '../../drawing/art';
import { down, fillStroke, rounded, tone } from '../../drawing/paint';
import { METAL, menuFace } from './menu';

/** The three steps for winners, with a crown above the highest. */
function podium(pen: Pen, size: number): void {
  const columns: [x: number, top: number, colours: readonly string[]][] = [
    [0.08, 0.52, ['#e8eef4', '#8a98a6']],
    [0.64, 0.64, ['#f0b48a', '#8a4a26']],
    [0.36, 0.34, METAL],
  ];
  // The highest step comes last, so its outline covers the edges it shares with its neighbours at
  // 0.36 and 0.64.
  for (const [x, top, colours] of columns) {
    // The height is what remains down to 0.92, so all steps share one floor: a top of 0.34 gives
    // 0.58.
    rounded(pen, size * x, size * top, size * 0.28, size * (0.92 - top), 2);
    fillStroke(pen, down(pen, size * top, size * 0.6, colours), tone.edge, 1.2);
  }
  pen.beginPath();
  pen.moveTo(size * 0.36, size * 0.28);
  for (const [x, y] of [
    [0.34, 0.08],
    [0.43, 0.17],
    [0.5, 0.04],
    [0.57, 0.17],
    [0.66, 0.08],
    [0.64, 0.28],
  ])
    pen.lineTo(size * x, size * y);
  pen.closePath();
  fillStroke(pen, down(pen, 0, size * 0.3, METAL), tone.edge, 1);
}

export const rankingIcons: Record<number, Art> = { 7: menuFace(podium) };
