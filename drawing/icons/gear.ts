/*
 * Paints pieces of equipment and a chest straight onto the square of 60, and offers them by
 * display id to the list of item icons. The painters work from back to front, so a later shape
 * hides what lies under it. Most shapes come from the brush; `metal` adds shaded lines along
 * curves and closed outlines. The painters leave the pen's styles changed, and each one sets those
 * it needs.
 */
import { ball, cloth, limb, tone } from '../figures/brush';
import type { Painter } from './fit';

const TURN = Math.PI * 2;
/**
 * The brush takes points with a depth. These icons are flat, so it is 0 throughout.
 */
const at = (x: number, y: number) => ({ x, y, depth: 0 });
type Pen = Parameters<Painter>[0];

/** A line of shining metal along a path. */
function metal(pen: Pen, path: () => void, width: number, color: string): void {
  pen.lineCap = 'round';
  for (const [wide, shade] of [
    [width + 3, '#1e1206'],
    [width, color],
    [width * 0.35, tone(color, 1.6)],
  ] as const) {
    // `path` runs once for each of the three strokes, so it may only add to the path and mustn't
    // start a new one. The strokes get narrower: a width of 6 gives 9, 6 and 2.1, which leaves 1.5
    // of the dark edge on both sides.
    pen.beginPath();
    path();
    pen.lineWidth = wide;
    pen.strokeStyle = shade;
    pen.stroke();
  }
}

const necklace: Painter = (pen) => {
  // Canvas angles run clockwise from the right, so this is the lower part of the ellipse: a chain
  // that is open at the top and hangs down to y = 42, where the large stone covers it.
  metal(pen, () => pen.ellipse(30, 18, 19, 24, 0, 0.25, Math.PI - 0.25), 3.4, '#d8a23c');
  for (const [x, y, size] of [
    [15, 35, 4],
    [45, 35, 4],
    [22, 41, 4.6],
    [38, 41, 4.6],
  ])
    ball(pen, at(x, y), size, '#e8dcc0');
  ball(pen, at(30, 46), 8.5, '#3aa878');
};

const bracelet =
  (color: string, stone: string): Painter =>
  (pen) => {
    metal(pen, () => pen.ellipse(30, 32, 20, 15, 0, 0, TURN), 9, color);
    // The sines are positive, so the stones sit on the lower half of the band. 0.6 and 2.54 mirror
    // each other around the lowest point, (30, 47).
    for (const angle of [0.6, 1.57, 2.54])
      ball(pen, at(30 + Math.cos(angle) * 20, 32 + Math.sin(angle) * 15), 5, stone);
  };

const ring: Painter = (pen) => {
  metal(pen, () => pen.ellipse(30, 37, 15, 14, 0, 0, TURN), 6, '#b8c4d0');
  ball(pen, at(30, 19), 8.5, '#4a8ae0');
};

const gauntlet: Painter = (pen) => {
  cloth(pen, [at(14, 6), at(44, 6), at(40, 32), at(18, 32)], '#8f98a4', 0.16);
  cloth(pen, [at(18, 32), at(40, 32), at(46, 46), at(38, 55), at(20, 55), at(14, 46)], '#6d4a30', 0.22);
  for (const y of [12, 22]) limb(pen, at(16, y), at(42, y), 3.6, '#d8a23c');
  for (const x of [21, 27, 33]) limb(pen, at(x, 44), at(x, 54), 5, '#83593a');
};

const belt: Painter = (pen) => {
  cloth(pen, [at(2, 24), at(58, 24), at(58, 40), at(2, 40)], '#7a4c2c', 0.16);
  for (const y of [26, 38]) limb(pen, at(3, y), at(57, y), 2, '#c8a060');
  // The buckle is higher than the strap (19 to 45 against 24 to 40) and comes later, so it hides
  // the strap's lines in the middle.
  cloth(pen, [at(20, 19), at(40, 19), at(40, 45), at(20, 45)], '#d8a23c', 0.2);
  ball(pen, at(30, 32), 7, '#c23a2e');
};

const wideHat: Painter = (pen) => {
  cloth(pen, [at(30, 8), at(58, 40), at(44, 48), at(16, 48), at(2, 40)], '#c8a468', 0.14);
  pen.strokeStyle = 'rgba(90,60,24,0.7)';
  pen.lineWidth = 1.3;
  for (const x of [8, 19, 30, 41, 52]) {
    pen.beginPath();
    pen.moveTo(30, 9);
    pen.lineTo(x, 46);
    pen.stroke();
  }
  // Covers the point where the five lines meet.
  ball(pen, at(30, 10), 4.5, '#b03a2a');
};

const shield: Painter = (pen) => {
  cloth(pen, [at(30, 4), at(54, 12), at(50, 38), at(30, 57), at(10, 38), at(6, 12)], '#5a6f8c', 0.12);
  metal(
    pen,
    () => {
      pen.moveTo(30, 8);
      pen.lineTo(50, 15);
      pen.lineTo(46, 36);
      pen.lineTo(30, 52);
      pen.lineTo(14, 36);
      pen.lineTo(10, 15);
      pen.closePath();
    },
    3,
    '#d8a23c',
  );
  ball(pen, at(30, 28), 7.5, '#e8c45c');
};

const mirror: Painter = (pen) => {
  limb(pen, at(30, 40), at(30, 56), 6, '#8a5a30');
  ball(pen, at(30, 25), 20, '#c8903c');
  ball(pen, at(30, 25), 14.5, '#a8dcf0', 0.5);
  pen.fillStyle = 'rgba(255,255,255,0.65)';
  pen.beginPath();
  pen.ellipse(25, 19, 3, 7, 0.7, 0, TURN);
  pen.fill();
};

const pendant: Painter = (pen) => {
  limb(pen, at(30, 3), at(30, 14), 3, '#b03a2a');
  ball(pen, at(30, 27), 15, '#6fc08a');
  pen.beginPath();
  pen.arc(30, 27, 5, 0, TURN);
  pen.fillStyle = '#1e3a28';
  pen.fill();
  for (const x of [25, 30, 35]) limb(pen, at(30, 43), at(x, 57), 2.6, '#c84a34');
};

const edge: Painter = (pen) => {
  for (const [from, to] of [
    [at(12, 8), at(46, 50)],
    [at(48, 8), at(14, 50)],
  ] as const) {
    limb(pen, from, to, 6.5, '#c8d4e0');
    // The highlight ends halfway down the blade, at (29, 29) for the first one.
    limb(pen, from, at((from.x + to.x) / 2, (from.y + to.y) / 2), 2, '#ffffff');
    ball(pen, to, 5, '#a8341e');
  }
};

const godStone: Painter = (pen) => {
  cloth(pen, [at(30, 3), at(48, 20), at(44, 46), at(30, 57), at(16, 46), at(12, 20)], '#8a5ae0', 0.04);
  // The lighter and the darker facet share corners with each other and with the outline, so moving
  // a corner means changing it in each shape.
  cloth(pen, [at(30, 3), at(40, 22), at(30, 40), at(20, 22)], '#c8a4ff', 0.04);
  cloth(pen, [at(30, 40), at(40, 22), at(44, 46), at(30, 57)], '#5a34a8', 0.04);
};

const chest: Painter = (pen) => {
  cloth(pen, [at(6, 26), at(54, 26), at(52, 54), at(8, 54)], '#8a4a26', 0.08);
  cloth(pen, [at(6, 27), at(11, 10), at(49, 10), at(54, 27)], '#a85c30', 0.12);
  for (const x of [13, 47]) limb(pen, at(x, 12), at(x, 52), 4, '#e0b04a');
  // Hides the seam between the box and the lid.
  limb(pen, at(7, 27), at(53, 27), 4, '#e0b04a');
  ball(pen, at(30, 30), 6.5, '#ffe08a');
};

/** Pieces that figures don't show, and a chest, by display id. */
export const gearIcons: Record<string, Painter> = {
  27: chest,
  41: necklace,
  42: bracelet('#d8a23c', '#c23a2e'),
  43: gauntlet,
  44: ring,
  45: belt,
  51: wideHat,
  52: shield,
  53: mirror,
  54: pendant,
  55: edge,
  56: godStone,
};
