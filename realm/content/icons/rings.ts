/*
 * Paints six rings, six pearls and one stone, and registers them both as items and as pictures of
 * equipment slots. `ring` and `pearl` make painters from a row of `STONES`, and `roundLight` turns
 * such a row into a gradient that gives the shape depth. The painters are joined in `all`, whose
 * order fixes both the item id and the slot of each one. Moving an entry there would therefore
 * give its picture to another item.
 */
import type { Pen } from '../../../drawing/art';
import { type Painter, type Pictures, SIDE, slotPictures } from '../../../drawing/icons/fit';
import { text } from '../../../drawing/paint';

const TURN = Math.PI * 2;
const MIDDLE = SIDE / 2;
const EDGE = '#140a08';
type Tones = readonly [light: string, body: string, shade: string];

/** A gradient that makes a shape look round. */
function roundLight(
  pen: Pen,
  [light, body, shade]: Tones,
  x: number,
  y: number,
  radius: number,
): CanvasGradient {
  // The bright point lies up and to the left of the centre. The gradient ends at 1.15 times the
  // radius, so the rim of a shape does not quite reach the darkest tone.
  const glow = pen.createRadialGradient(x - radius * 0.35, y - radius * 0.45, 1, x, y, radius * 1.15);
  glow.addColorStop(0, light);
  glow.addColorStop(0.5, body);
  glow.addColorStop(1, shade);
  return glow;
}

/** Light, middle and dark colour of the stones in the six special rings. */
const STONES: readonly Tones[] = [
  ['#fff6c0', '#f0b028', '#6c3c04'],
  ['#d8f0ff', '#3c88e8', '#0c2c70'],
  ['#e8ffd8', '#48c050', '#0c4c1c'],
  ['#e4ffff', '#38c8cc', '#084c58'],
  ['#ffd0d0', '#e03040', '#5c0814'],
  ['#f4d8ff', '#a048e8', '#380c70'],
];

/** A heavy ring with a stone of this number of corners. */
const ring =
  (stone: Tones, corners: number): Painter =>
  (pen) => {
    // The same ellipse is drawn four times, from wide to narrow, so each colour remains as a
    // border around the next. The dark edge, for example, shows (10 - 7.4) / 2 = 1.3 units on
    // either side.
    for (const [width, color] of [
      [10, EDGE],
      [7.4, '#a8702c'],
      [4.6, '#e8b858'],
      [1.4, '#fff2c0'],
    ] as const) {
      pen.beginPath();
      pen.ellipse(MIDDLE, 39, 16, 14.5, 0, 0, TURN);
      pen.strokeStyle = color;
      pen.lineWidth = width;
      pen.stroke();
    }
    // Leaves a closed polygon as the current path, for the caller to fill or stroke. The first
    // `lineTo` after `beginPath` acts as a `moveTo`. With 4 corners and reach 16 the points lie at
    // y 2, 18, 34 and 18, beginning at the top.
    const cut = (reach: number) => {
      pen.beginPath();
      for (let i = 0; i < corners; i++) {
        const angle = (i / corners) * TURN - TURN / 4;
        pen.lineTo(MIDDLE + Math.cos(angle) * reach, 18 + Math.sin(angle) * reach);
      }
      pen.closePath();
    };
    cut(16);
    pen.fillStyle = roundLight(pen, ['#fff4c8', '#d09a3c', '#5c3408'], MIDDLE, 18, 16);
    pen.fill();
    pen.strokeStyle = EDGE;
    pen.lineWidth = 1.5;
    pen.stroke();
    cut(12.5);
    pen.fillStyle = roundLight(pen, stone, MIDDLE, 18, 13);
    pen.fill();
    // The edge colour and the width of 1.5 are still set from the golden setting around the stone.
    pen.stroke();
    cut(6.5);
    pen.fillStyle = 'rgba(255,255,255,0.35)';
    pen.fill();
  };

/** A pearl with the letter of its element, held by three bronze claws. */
const pearl =
  (element: Tones, sign: string): Painter =>
  (pen) => {
    for (let i = 0; i < 3; i++) {
      // The claws point to 30, 150 and 270 degrees: lower right, lower left and straight up. Their
      // feet lie 20 units from the middle, so the pearl of 20.5, painted next, covers them.
      const angle = (i / 3) * TURN + TURN / 12;
      pen.beginPath();
      pen.moveTo(MIDDLE + Math.cos(angle - 0.5) * 20, MIDDLE + Math.sin(angle - 0.5) * 20);
      pen.lineTo(MIDDLE + Math.cos(angle) * 28, MIDDLE + Math.sin(angle) * 28);
      pen.lineTo(MIDDLE + Math.cos(angle + 0.5) * 20, MIDDLE + Math.sin(angle + 0.5) * 20);
      pen.closePath();
      pen.fillStyle = '#c8923c';
      pen.fill();
      pen.strokeStyle = EDGE;
      pen.lineWidth = 1.4;
      pen.stroke();
    }
    pen.beginPath();
    pen.arc(MIDDLE, MIDDLE, 20.5, 0, TURN);
    pen.fillStyle = roundLight(pen, element, MIDDLE, MIDDLE, 20.5);
    pen.fill();
    pen.strokeStyle = EDGE;
    pen.lineWidth = 1.5;
    pen.stroke();
    text(pen, sign, MIDDLE, MIDDLE + 1, 20, '#fffaf0', 'rgba(20,10,16,0.7)', 3.4);
    pen.beginPath();
    pen.ellipse(MIDDLE - 8, MIDDLE - 11, 6, 3.4, -0.6, 0, TURN);
    pen.fillStyle = 'rgba(255,255,255,0.7)';
    pen.fill();
  };

/**
 * The list of corners runs parallel to `STONES`. A stone without a number here would get a bare
 * ring, because `cut` would trace no points.
 */
export const specialRings: readonly Painter[] = STONES.map((stone, i) => ring(stone, [4, 6, 8, 3, 5, 12][i]));
/**
 * The inner list picks a row of `STONES` for each sign, so the first sign uses row 1, the blue
 * one. Spreading the string gives one entry per character.
 */
const pearls = [...'天地水火风雷'].map((sign, i) => pearl(STONES[[1, 0, 3, 4, 2, 5][i]], sign));

/** The stone that upgrades rings and pearls. */
const stone: Painter = (pen) => {
  pen.beginPath();
  for (const [x, y] of [
    [24, 4],
    [46, 14],
    [52, 36],
    [36, 56],
    [12, 48],
    [8, 22],
  ])
    pen.lineTo(x, y);
  pen.closePath();
  pen.fillStyle = roundLight(pen, STONES[5], MIDDLE, MIDDLE, 28);
  pen.fill();
  pen.strokeStyle = EDGE;
  pen.lineWidth = 1.6;
  pen.stroke();
  pen.beginPath();
  pen.arc(MIDDLE, MIDDLE, 10, 0, TURN);
  pen.strokeStyle = '#ffe08a';
  pen.lineWidth = 4;
  pen.stroke();
};

/** Display ids of the first ring and of the stone. */
const FIRST_RING = 980;
const STONE = 992;
/** The first equipment slot for special rings. */
const FIRST_SLOT = 68;
/**
 * Rings come first and pearls second: they take ids 980 to 985 and 986 to 991, and slots 68 to 79.
 * One more entry would reach 992 and replace the stone in `things`, since later keys win.
 */
const all = [...specialRings, ...pearls];

export const ringPictures: Pictures = {
  things: { [STONE]: stone, ...Object.fromEntries(all.map((paint, i) => [FIRST_RING + i, paint])) },
  images: () => all.flatMap((paint, i) => slotPictures(FIRST_SLOT + i, paint)),
};
