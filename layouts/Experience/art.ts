/*
 * Paints one wide night scene from back to front: sky, light, pillars, platform, sparks and a dark
 * veil. The order matters, because each step covers what was painted before it.
 */
import type { Art } from '../../drawing/art';
import { art, down, random } from '../../drawing/paint';
import { dais, glow, pillar } from '../art/bag';
import { shade } from '../art/cards';

/** The trial ground at night: a round platform between pillars. */
const ground = art(916, 262, (pen, w, h) => {
  const next = random(11);
  pen.fillStyle = down(pen, 0, h, ['#0a0d1c', '#1c2038', '#4a2f2a', '#2a1a12', '#120c09']);
  pen.fillRect(0, 0, w, h);
  glow(pen, w / 2, h * 0.72, w * 0.42, '#ffae54', '88');
  // The pillars stand at x = 60, 176, 710 and 826; the last argument is true for the two left of
  // the middle.
  for (const x of [60, 176, w - 206, w - 90]) pillar(pen, x, 30, h * 0.8, x < w / 2);
  dais(pen, w / 2, h - 44, 190);
  // Each spark takes four numbers from `next`, and its opacity cycles through three steps.
  for (let i = 0; i < 60; i++) {
    pen.fillStyle = `#ffd08a${['44', '77', 'bb'][i % 3]}`;
    pen.fillRect(next() * w, next() * h, 1 + next() * 2, 1 + next() * 2);
  }
  // Comes last so that it dims the whole scene evenly, sparks included.
  pen.fillStyle = 'rgba(10,7,5,0.42)';
  pen.fillRect(0, 0, w, h);
});

export const pictures: Record<string, Art> = { ground, shade };
