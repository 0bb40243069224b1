/*
 * Paints the mine: a cave as background, one pickaxe for each kind of ore and the menu icon of the
 * mine. ORES ties them together, since its order sets both the names of the pickaxes and the lumps
 * that lie in the cave. The cave is built from back to front by rocks, lantern and ore, and its
 * irregular shapes take their numbers from one shared source, so the order of those calls is part
 * of the picture.
 */
import type { Art, Pen } from '../../drawing/art';
import { art, clipped, down, fillStroke, random, rounded, tone } from '../../drawing/paint';
import { glow } from './bag';
import { METAL, menuFace } from './menu';

const TURN = Math.PI * 2;

/** Colours of the ore that each pickaxe finds, from the simplest pickaxe to the best. */
export const ORES: readonly (readonly [light: string, middle: string, dark: string])[] = [
  ['#f0b088', '#a85c34', '#4a2410'],
  ['#ffffff', '#a8b8cc', '#46546a'],
  ['#fff3b0', '#e0a02c', '#7a4a08'],
  ['#f0c8ff', '#a052d8', '#3a1260'],
];

/** A lump of ore: crystals that grow out of a stone. */
export function ore(pen: Pen, x: number, y: number, size: number, colors: readonly string[]): void {
  // The point (x, y) is the middle of the stone, and the crystals rise from there. At size 46 the
  // tallest is 0.82 * 46, about 38 high.
  pen.beginPath();
  pen.ellipse(x, y, size * 0.62, size * 0.2, 0, 0, TURN);
  fillStroke(pen, '#2a221c', tone.edge, 1);
  for (const [lean, height, width] of [
    [-0.5, 0.5, 0.2],
    [0.52, 0.56, 0.2],
    [-0.2, 0.82, 0.24],
    [0.2, 0.7, 0.22],
  ]) {
    // The tip is shifted almost twice as far as the foot, so crystals lean outwards. A lean of
    // 0.52 at size 46 moves the foot by about 12 and the tip by about 23.
    const foot = x + lean * size * 0.5;
    const top = x + lean * size * 0.95;
    const half = (width * size) / 2;
    pen.beginPath();
    pen.moveTo(foot - half, y);
    pen.lineTo(top - half * 0.8, y - height * size * 0.76);
    pen.lineTo(top, y - height * size);
    pen.lineTo(top + half * 0.8, y - height * size * 0.7);
    pen.lineTo(foot + half, y);
    pen.closePath();
    fillStroke(pen, down(pen, y - height * size, height * size, colors), tone.edge, 1);
    pen.beginPath();
    pen.moveTo(foot, y);
    pen.lineTo(top, y - height * size);
    fillStroke(pen, null, 'rgba(255,255,255,0.45)', 1);
  }
}

/** A pickaxe whose head has the colours of an ore. */
function pickaxe(pen: Pen, size: number, colors: readonly string[] = METAL): void {
  // Handle and head are drawn upright around the middle and turned together by 0.7 radians, about
  // 40 degrees. The head comes second to cover the handle.
  pen.save();
  pen.translate(size / 2, size / 2);
  pen.rotate(0.7);
  rounded(pen, -size * 0.045, -size * 0.36, size * 0.09, size * 0.86, size * 0.03);
  fillStroke(pen, down(pen, -size * 0.4, size, ['#b07a44', '#5c381a']), tone.edge, 1.2);
  pen.beginPath();
  pen.moveTo(-size * 0.46, -size * 0.12);
  pen.quadraticCurveTo(-size * 0.2, -size * 0.5, 0, -size * 0.48);
  pen.quadraticCurveTo(size * 0.2, -size * 0.5, size * 0.46, -size * 0.12);
  pen.quadraticCurveTo(size * 0.2, -size * 0.32, 0, -size * 0.3);
  pen.quadraticCurveTo(-size * 0.2, -size * 0.32, -size * 0.46, -size * 0.12);
  fillStroke(pen, down(pen, -size * 0.5, size * 0.4, colors), tone.edge, 1.4);
  pen.restore();
}

/**
 * Draws a jagged edge and fills it up to the ceiling if `hangs` is set, otherwise down to 400
 * below `level`. It takes one number from `next` per step of 30, so a wider cave uses more of them
 * and changes what is drawn afterwards.
 */
function rocks(pen: Pen, w: number, level: number, color: string, next: () => number, hangs: boolean): void {
  pen.beginPath();
  pen.moveTo(0, hangs ? 0 : level + 400);
  // Running to w + 30 makes the last step reach or pass the right side: for w = 100 the points are
  // 0, 30, 60, 90 and 120.
  for (let x = 0; x <= w + 30; x += 30) {
    const reach = next() * 46 + Math.abs(Math.sin(x * 0.011)) * 20;
    pen.lineTo(x, hangs ? level + reach : level - reach);
  }
  pen.lineTo(w, hangs ? 0 : level + 400);
  fillStroke(pen, color);
}

/** A lantern on a chain from the ceiling. */
function lantern(pen: Pen, x: number, y: number): void {
  // The glow goes first so that it lies behind the chain and the lamp.
  glow(pen, x, y + 14, 90, '#ffc46a', '66');
  pen.beginPath();
  pen.moveTo(x, 0);
  pen.lineTo(x, y);
  fillStroke(pen, null, '#6a5238', 1.5);
  rounded(pen, x - 7, y, 14, 24, 4);
  fillStroke(pen, down(pen, y, 24, ['#fff3c0', '#ffb03c', '#b0541a']), tone.edge, 1.5);
  for (const [left, top, width] of [
    [-9, -3, 18],
    [-9, 22, 18],
    [-4, -7, 8],
  ]) {
    rounded(pen, x + left, y + top, width, 5, 2);
    fillStroke(pen, down(pen, y + top, 5, [tone.bronzeLight, tone.bronzeDark]), tone.edge, 1);
  }
}

/** A cave with lanterns, and with ore in its walls. */
export const cave = (width: number, height: number): Art =>
  art(width, height, (pen, w, h) => {
    rounded(pen, 0.5, 0.5, w - 1, h - 1, 5);
    fillStroke(pen, down(pen, 0, h, ['#15100e', '#33261e', '#4a3728', '#2a1e16']));
    clipped(pen, () => {
      // Made anew with the same argument for each painting and shared by the rocks and the patches
      // below. An added or moved call shifts the numbers for everything after it.
      const next = random(41);
      glow(pen, w / 2, h * 0.55, w * 0.36, '#ffb45a', '55');
      rocks(pen, w, h * 0.12, '#241a15', next, true);
      rocks(pen, w, h * 0.42, '#3a2b21', next, false);
      rocks(pen, w, h * 0.05, '#16100d', next, true);
      pen.fillStyle = down(pen, h * 0.4, h * 0.6, ['#4f3c2c', '#3a2a1e', '#1c130d']);
      // The height h reaches far below the picture, and the clipping cuts off the rest.
      pen.fillRect(0, h * 0.42, w, h);
      for (let i = 0; i < 70; i++) {
        pen.beginPath();
        pen.ellipse(next() * w, h * (0.45 + next() * 0.55), 5 + next() * 16, 2 + next() * 5, 0, 0, TURN);
        fillStroke(pen, next() > 0.5 ? 'rgba(255,220,170,0.05)' : 'rgba(0,0,0,0.22)');
      }
      for (const x of [0.04, 0.27, 0.73, 0.96]) lantern(pen, w * x, h * 0.16);
      // The index also picks the colours, so ORES needs at least four entries. The first two lumps
      // lie near the bottom corners, the others at the foot of the back wall.
      for (const [i, x] of [0.05, 0.95, 0.4, 0.61].entries())
        ore(pen, w * x, h * (i < 2 ? 0.93 : 0.42), 46, ORES[i]);
    });
    rounded(pen, 1, 1, w - 2, h - 2, 5);
    fillStroke(pen, null, down(pen, 0, h, [tone.bronzeLight, tone.bronzeDark, tone.bronze]), 1.5);
  });

/**
 * Names count from 1 while ORES counts from 0, so the first entry becomes pick_1.
 */
export const pickaxes: Record<string, Art> = Object.fromEntries(
  ORES.map((colors, i) => [`pick_${i + 1}`, art(100, 100, (pen, size) => pickaxe(pen, size, colors))]),
);

export const mineIcons: Record<number, Art> = { 624: menuFace((pen, size) => pickaxe(pen, size)) };
