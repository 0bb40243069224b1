/*
 * Measures the trimmed pictures of monsters, and of one bare solid, instead of comparing pixels.
 */
import { createCanvas } from '@napi-rs/canvas';
import { expect, it } from 'vitest';
import { trim } from '../trim';
import { monsters } from './looks';
import { drawMonster } from './monster';
import { Solid } from './solid';

function sizeOf(look: string, letter: 's' | 'd', t: number, direction: number) {
  const canvas = createCanvas(300, 300);
  const pen = canvas.getContext('2d');
  pen.translate(150, 200);
  drawMonster(pen, look, 1, letter, t, direction);
  return trim(canvas);
}

/**
 * Snakes are left out because `drawMonster` doesn't turn them aside when they face the viewer.
 */
const beasts = Object.entries(monsters).filter(([, { beast }]) => beast && !beast.isSnake);

it.each(beasts.map(([look]) => look))(
  'shows the flank of beast %s, too, when it faces the viewer',
  (look) => {
    const { w, h } = sizeOf(look, 's', 0, 4);
    expect(w / h).toBeGreaterThan(0.75);
  },
);

it('stretches a snake that has fallen, head and all', () => {
  expect(sizeOf('2005', 'd', 1, 2).w).toBeGreaterThan(sizeOf('2005', 's', 0, 2).w * 1.2);
});

it('draws a limb without length as a ball: eyes and noses are some', () => {
  const canvas = createCanvas(40, 40);
  const pen = canvas.getContext('2d');
  pen.translate(20, 20);
  const solid = new Solid(4, [20, 20, 20, 20]);
  solid.limb([0, 0, 0], [0, 0, 0], [8], { color: 0xffffff });
  solid.draw(pen);
  const { w, h } = trim(canvas);
  // The radius of 8 makes a ball 16 wide. A precision of -1 accepts differences below 5, so soft
  // edges don't matter.
  expect(w).toBeCloseTo(16, -1);
  expect(h).toBeCloseTo(16, -1);
});
