/*
 * Paints mounts and their equipment as item icons. Mounts go through `fitted`, which sets their
 * size and place, while the gear is drawn straight onto the square of 60. The item list numbers
 * the gear by its position, from 66, so reordering the array changes which id shows which piece.
 */
import { ball, limb } from '../figures/brush';
import { mounts } from '../figures/mounts';
import { fitted, type Painter } from './fit';

const at = (x: number, y: number) => ({ x, y, depth: 0 });
const GOLD = '#e8b64c';
const LEATHER = '#8a4f2a';

export const mountIcon = (look: number): Painter =>
  fitted((pen) => {
    pen.scale(4, 4);
    mounts[look](pen, 's', 0, 3, 4);
  });

function ring(pen: Parameters<Painter>[0], x: number, y: number, size: number, width = 5): void {
  for (const [color, more] of [
    ['#2a1206', 2.5],
    [GOLD, 0],
  ] as const) {
    // The dark circle is 2.5 wider and comes first, so 1.25 of it shows on both sides of the gold.
    pen.strokeStyle = color;
    pen.lineWidth = width + more;
    pen.beginPath();
    pen.arc(x, y, size, 0, Math.PI * 2);
    pen.stroke();
  }
}

/** Equipment of mounts: reins, saddle, stirrup and bell. */
export const ridingGear: readonly Painter[] = [
  (pen) => {
    limb(pen, at(10, 12), at(26, 42), 6, LEATHER);
    limb(pen, at(50, 12), at(34, 42), 6, LEATHER);
    limb(pen, at(10, 12), at(50, 12), 6, '#a8683a');
    ring(pen, 30, 46, 8);
  },
  (pen) => {
    limb(pen, at(12, 22), at(30, 34), 16, LEATHER);
    limb(pen, at(30, 34), at(50, 18), 14, LEATHER);
    limb(pen, at(22, 34), at(18, 54), 8, '#b0402c');
    limb(pen, at(38, 34), at(42, 54), 8, '#b0402c');
    ball(pen, at(50, 14), 6, GOLD);
    ball(pen, at(10, 18), 5, GOLD);
  },
  (pen) => {
    limb(pen, at(30, 4), at(30, 18), 7, LEATHER);
    ring(pen, 30, 33, 14);
    limb(pen, at(14, 48), at(46, 48), 8, GOLD);
  },
  (pen) => {
    ring(pen, 30, 10, 5, 4);
    limb(pen, at(30, 20), at(30, 42), 20, GOLD, 34);
    ball(pen, at(30, 51), 5, '#8a5a1c');
  },
];
