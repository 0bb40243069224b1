/*
 * Paints a medal whose look follows from one number, `rank`, which picks the metal, the stone, the
 * feathers and the stars. `medal` works from back to front: glow, wings, three discs, the large
 * star and the row of small ones. `star` lays a path without painting it, so its caller has to
 * fill it before another path begins.
 */
import type { Art, Pen } from '../../drawing/art';
import { art, down, fillStroke, tone } from '../../drawing/paint';
import { glow } from './bag';
import { METAL } from './menu';

const TURN = Math.PI * 2;

export const BRONZE = ['#f0b48a', '#a8623a', '#5c2c14'];
export const SILVER = ['#ffffff', '#a8b8c8', '#4c5c6c'];
const IRON = ['#b4b0a8', '#6c6862', '#34312d'];

export function star(pen: Pen, x: number, y: number, reach: number): void {
  pen.beginPath();
  for (let i = 0; i < 10; i++) {
    const length = i % 2 ? reach * 0.42 : reach;
    const angle = (i / 10) * TURN - TURN / 4;
    pen.lineTo(x + Math.cos(angle) * length, y + Math.sin(angle) * length);
  }
  pen.closePath();
}

/** A wing of a medal: feathers that spread to one side (1 right, -1 left). */
function wing(pen: Pen, side: number, feathers: number, metal: readonly string[]): void {
  // Counting down paints the longest, highest feather first and the shorter ones over it. Feather
  // 4 has length 90 and tilts up by 0.38, feather 1 has 57 and tilts down by 0.22.
  for (let i = feathers; i > 0; i--) {
    const length = 46 + i * 11;
    pen.save();
    // The mirroring must come before the turn, so that both wings tilt alike.
    pen.scale(side, 1);
    pen.rotate(0.42 - i * 0.2);
    pen.beginPath();
    pen.moveTo(26, -8);
    pen.quadraticCurveTo(length * 0.7, -20, length + 14, -4);
    pen.quadraticCurveTo(length * 0.7, 8, 26, 9);
    pen.closePath();
    fillStroke(pen, down(pen, -20, 30, metal), tone.edge, 1.2);
    pen.restore();
  }
}

/** The medal of a military rank. A higher rank has wider wings, a nobler metal and more stars. */
export function medal(rank: number): Art {
  // Rank 5 gives floor(4 / 3) = 1, which is silver; from rank 7 on the index stays at 2.
  const metal = rank === 0 ? IRON : [BRONZE, SILVER, METAL][Math.min(Math.floor((rank - 1) / 3), 2)];
  const stone = rank === 0 ? ['#5c5a56', '#2a2826'] : ['#e0503a', '#6c1414'];
  return art(260, 190, (pen, w) => {
    const middle = 96;
    if (rank > 0) glow(pen, w / 2, middle, 94, '#ffd890', '58');
    pen.save();
    pen.translate(w / 2, middle);
    for (const side of [-1, 1]) wing(pen, side, 2 + Math.ceil(rank / 2), metal);
    pen.restore();
    for (const [radius, fill] of [
      [46, metal],
      [38, ['#2a1c12', '#140d08']],
      [33, stone],
    ] as const) {
      pen.beginPath();
      pen.arc(w / 2, middle, radius, 0, TURN);
      fillStroke(pen, down(pen, middle - radius, radius * 2, fill), tone.edge, 1.5);
    }
    star(pen, w / 2, middle, 25);
    fillStroke(pen, down(pen, middle - 25, 50, metal), tone.edge, 1.5);
    // Rank 5 gives (4 % 3) + 1 = 2 stars, which the loop sets 14 to either side of the middle.
    const stars = rank === 0 ? 0 : ((rank - 1) % 3) + 1;
    for (let i = 0; i < stars; i++) {
      star(pen, w / 2 + (i - (stars - 1) / 2) * 28, 162, 11);
      fillStroke(pen, down(pen, 151, 22, metal), tone.edge, 1);
    }
  });
}
