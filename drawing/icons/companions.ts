/*
 * Paints small flat pictures for companion items and lists them by display id. Each painter works
 * directly on the pen from back to front, so later shapes cover earlier ones and the order of
 * calls matters.
 */
import { ball, cloth, limb } from '../figures/brush';
import type { Painter } from './fit';

const at = (x: number, y: number) => ({ x, y, depth: 0 });

/** A violet flame with two sparks. */
const soul: Painter = (pen) => {
  // Largest first, or the outer flame would hide the inner ones. `reach` shrinks the flame towards
  // (30, 54), so the bottoms stay together while the tips sit at y 4, 18 and 33.
  for (const [reach, color] of [
    [1, '#6a34c8'],
    [0.72, '#a878ff'],
    [0.42, '#f0e0ff'],
  ] as const) {
    const y = (share: number) => 54 - share * reach;
    pen.beginPath();
    pen.moveTo(30, y(50));
    pen.bezierCurveTo(30 + 4 * reach, y(36), 30 + 24 * reach, y(30), 30 + 18 * reach, y(10));
    pen.bezierCurveTo(30 + 12 * reach, y(-3), 30 - 12 * reach, y(-3), 30 - 18 * reach, y(10));
    pen.bezierCurveTo(30 - 22 * reach, y(24), 30 - 8 * reach, y(30), 30, y(50));
    pen.fillStyle = color;
    pen.fill();
  }
  ball(pen, at(44, 14), 3, '#d8c0ff');
  ball(pen, at(15, 20), 2.2, '#d8c0ff');
};

/** A red flag on a pole. */
const banner: Painter = (pen) => {
  limb(pen, at(18, 6), at(18, 56), 4, '#8a5a30', 4);
  // The point at x 44 between two at x 52 notches the flag's free end.
  cloth(pen, [at(20, 9), at(52, 13), at(44, 24), at(52, 36), at(20, 38)], '#b8342a', 0.12);
  ball(pen, at(33, 23), 6, '#f0c860');
  ball(pen, at(18, 6), 4, '#f0c860');
};

/** A written contract with a round seal. */
const contract =
  (seal: string): Painter =>
  (pen) => {
    cloth(pen, [at(10, 10), at(50, 10), at(50, 50), at(10, 50)], '#e8d8b0', 0.05);
    // The rods lie on the sheet's upper and lower edges and stick out 3 on both sides.
    limb(pen, at(7, 10), at(53, 10), 6, '#9a6a34', 6);
    limb(pen, at(7, 50), at(53, 50), 6, '#9a6a34', 6);
    pen.strokeStyle = 'rgba(90,60,24,0.55)';
    pen.lineWidth = 2;
    for (const y of [19, 25]) {
      pen.beginPath();
      pen.moveTo(17, y);
      pen.lineTo(43, y);
      pen.stroke();
    }
    ball(pen, at(30, 37), 8, seal);
  };

/** Items for companions, by display id. */
export const companionThings: Record<number, Painter> = {
  90: soul,
  91: banner,
  92: contract('#2f9a8c'),
  93: contract('#8a3ad0'),
  94: contract('#e0a030'),
};
