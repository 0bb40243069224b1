/*
 * Paints a road from back to front: sky, overlapping hills, ground, ruts and a last layer of
 * grain.
 */
import type { Art } from '../../drawing/art';
import { art, down, grain, random } from '../../drawing/paint';

const HILLS = 3;

/** The road out of the town at dusk. A cart stands on it. */
const road = art(204, 126, (pen, w, h) => {
  pen.fillStyle = down(pen, 0, h, ['#2a2438', '#6a3f3a', '#b8783c', '#3a2c20']);
  pen.fillRect(0, 0, w, h);
  const next = random(17);
  for (let hill = 0; hill < HILLS; hill++) {
    // Nearer hills are darker and denser: opacity rises from 0.55 to 0.85.
    pen.fillStyle = `rgba(${34 - hill * 8},${26 - hill * 6},${30 - hill * 8},${0.55 + hill * 0.15})`;
    pen.beginPath();
    pen.moveTo(0, h);
    // The width of 204 is 12 steps of 17, so the last point lies exactly on the right edge.
    for (let x = 0; x <= w; x += 17) pen.lineTo(x, h * (0.32 + hill * 0.09) + next() * 18);
    pen.lineTo(w, h);
    pen.fill();
  }
  pen.fillStyle = down(pen, h * 0.62, h * 0.38, ['#6e553a', '#47351f']);
  pen.fillRect(0, h * 0.62, w, h * 0.38);
  pen.fillStyle = 'rgba(24,16,8,0.35)';
  for (const y of [0.74, 0.9]) pen.fillRect(0, h * y, w, 3);
  grain(pen, w, h, 0.06);
});

export const pictures: Record<string, Art> = { road };
