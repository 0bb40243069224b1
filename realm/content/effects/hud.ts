import { text } from '../../../layouts/art/paint';
import type { Pen } from '../figures/brush';
import type { SheetPlan } from '../sheets';
import { effect, glow, ring, swell, TURN } from './light';

/** Words whose letters rise one after another, so that one sees that something goes on. */
const words =
  (letters: string, colour: string) =>
  (pen: Pen, t: number): void => {
    const all = [...letters];
    for (const [i, letter] of all.entries()) {
      const lift = Math.max(Math.sin((t - i / (all.length + 2)) * TURN), 0);
      const x = (i - (all.length - 1) / 2) * 25;
      glow(pen, x, -lift * 5, 18, colour, 0.25 + lift * 0.5);
      text(pen, letter, x, -lift * 5, 22, '#fff6d8', '#2a1408', 5);
    }
  };

/** What the main window plays: signs of what goes on by itself, and experience that comes in. */
export const hudEffects = (): SheetPlan[] => [
  effect('uieff/101/101', 16, 80, [90, 24, 90, 18], words('自动寻路中', 'rgba(110,200,255,A)')),
  effect('uieff/103/103', 16, 80, [90, 24, 90, 18], words('自动战斗中', 'rgba(255,170,60,A)')),
  effect('uieff/5015/5015', 12, 70, [32, 32, 32, 32], (pen, t) => {
    for (let i = 0; i < 24; i++) {
      const angle = (t + i / 48) * TURN;
      glow(
        pen,
        Math.cos(angle) * 24,
        Math.sin(angle) * 24,
        2 + i * 0.14,
        'rgba(125,255,138,A)',
        0.1 + i * 0.03,
      );
    }
  }),
  effect('effect/601/601', 10, 50, [40, 40, 40, 40], (pen, t) => {
    glow(pen, 0, 0, 26, 'rgba(255,226,110,A)', swell(t));
    ring(pen, 8 + t * 26, 1, `rgba(255,240,170,${1 - t})`, 3);
  }),
];
