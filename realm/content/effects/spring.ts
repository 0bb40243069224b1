/*
 * Draws hot springs and the steam of a bath. `SOURCES` gives the factor and the id of each spring,
 * and `source` turns the factor into a painter: a higher one makes a wider pool with more bubbles
 * that jump higher. Both kinds of sheet share `steam`.
 */
import type { Pen } from '../../../drawing/art';
import { glow, pool, ring, swell } from '../../../drawing/light';
import { text } from '../../../drawing/paint';
import { SOURCES } from '../features/days';
import type { SheetPlan } from '../sheets';
import { effect, room } from './effect';

const STEAM = 'rgba(255,252,244,A)';

function steam(pen: Pen, t: number, count: number, wide: number, tall: number): void {
  for (let i = 0; i < count; i++) {
    // The remainder starts a puff again from the ground: puff 2 at t = 0.5 has 1.282, so its age
    // is 0.282. At t = 1 the ages match those at t = 0, so the steam can repeat without a jump.
    const age = (t + i * 0.391) % 1;
    const x = Math.sin(i * 7.3) * wide + Math.sin(age * 5 + i) * 7;
    glow(pen, x, -age * tall, 9 + age * 17, STEAM, 0.24 * swell(age));
  }
}

/** A hot spring in the ground, with a number: how many times as much experience it gives. */
const source = (times: number) => (pen: Pen, t: number) => {
  pool(pen, 0, 0, 34 + times * 4, 'rgba(255,244,196,A)', 0.5);
  for (let i = 0; i < 3; i++) {
    const age = (t + i / 3) % 1;
    ring(pen, 8 + age * (24 + times * 4), 0.46, `rgba(255,255,246,${0.8 * (1 - age)})`, 2.2);
  }
  for (let i = 0; i < times * 3; i++) {
    const age = (t + i * 0.283) % 1;
    const x = Math.sin(i * 9.1) * 15;
    const y = Math.cos(i * 5.3) * 6 - swell(age) * (5 + times * 3);
    glow(pen, x, y, 3.4, 'rgba(240,255,255,A)', 0.95 * (1 - age * 0.6));
  }
  steam(pen, t, 8, 22, 66);
  // Drawn last so that the steam doesn't cover the number.
  text(pen, `×${times}`, 0, 17, 15, '#ffe9a0', 'rgba(60,24,4,0.85)', 3.4);
};

/** The hot springs, and the steam above the bath. */
export const springMarks = (): SheetPlan[] => [
  ...Object.entries(SOURCES).map(([times, id]) =>
    effect(`effect/${id}/${id}`, 12, 110, room(70, 100, 40), source(Number(times))),
  ),
  effect('effect/805/805', 16, 150, room(120, 130, 40), (pen, t) => steam(pen, t, 14, 84, 90)),
];
