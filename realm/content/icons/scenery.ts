/*
 * Paints the two large backdrops from one landscape. `valley` makes a new canvas with the scenery,
 * and `heroes` adds three armed figures and a dark lower edge to it. `backdrops` hands out
 * functions, so nothing is painted until one is called, and each call paints afresh.
 */
import { type Canvas, createCanvas } from '@napi-rs/canvas';
import type { Pen } from '../../../drawing/art';
import { armed, cloths } from '../../../drawing/figures/looks';
import type { WeaponLook } from '../../../drawing/figures/weapon';
import { paintValley } from './valley';

const [WIDTH, HEIGHT] = [1280, 720];

function valley(): [Canvas, Pen] {
  const canvas = createCanvas(WIDTH, HEIGHT);
  const pen = canvas.getContext('2d');
  // The landscape is painted at double scale, so 640 by 360 units fill the canvas. Restoring gives
  // the caller a pen that counts in whole pixels again.
  pen.save();
  pen.scale(2, 2);
  paintValley(pen);
  pen.restore();
  return [canvas, pen];
}

/** One of each job before the valley; the lower edge is dark, for what is written there. */
function heroes(weapons: Record<string, WeaponLook>): Canvas {
  const [canvas, pen] = valley();
  // The order of rows is the order of painting: job 1 comes last and stands in front, larger and
  // 40 pixels lower.
  for (const [job, x, zoom, direction] of [
    [2, 390, 4.1, 3],
    [3, 890, 4.1, 5],
    [1, 640, 4.9, 4],
  ]) {
    pen.save();
    pen.translate(x, job === 1 ? 700 : 660);
    pen.scale(zoom, zoom);
    // Job 2 wears entry 1012, while jobs 1 and 3 wear 1001 and 1003.
    const cloth = cloths[1000 + job + (job === 2 ? 10 : 0)];
    armed(pen, { ...cloth, weapon: weapons[310_010 + job] }, 's', 0, direction, zoom);
    pen.restore();
  }
  // Beyond y 620 the gradient keeps its last colour, so the dark reaches the lower edge.
  const dark = pen.createLinearGradient(0, 440, 0, 620);
  dark.addColorStop(0, 'rgba(6,4,12,0)');
  dark.addColorStop(0.6, 'rgba(6,4,12,0.82)');
  dark.addColorStop(1, 'rgba(6,4,12,0.96)');
  pen.fillStyle = dark;
  pen.fillRect(0, 440, WIDTH, HEIGHT - 440);
  return canvas;
}

/** Pictures behind login and loading, by their place among the interface pictures. */
export function backdrops(weapons: Record<string, WeaponLook>): Record<string, () => Canvas> {
  return {
    'login/backdrop': () => valley()[0],
    'loading/backdrop': () => heroes(weapons),
  };
}
