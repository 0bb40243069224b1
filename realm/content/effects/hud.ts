import type { Pen } from '../../../drawing/art';
import { glow, ring, shine, swell, TURN } from '../../../drawing/light';
import { text } from '../../../drawing/paint';
import type { SheetPlan } from '../sheets';
import { effect } from './effect';

/** Words whose letters jump one after another. */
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

/** Half the width and half the height of a task in the task panel. */
const TASK = { x: 122, y: 23 };
const TASK_ROOM: SheetPlan['room'] = [132, 34, 132, 34];

/** A point on the border of a task. `share` goes from 0 to 1, once around. */
function onBorder(share: number): [x: number, y: number] {
  const { x, y } = TASK;
  const way = (((share % 1) + 1) % 1) * 4 * (x + y);
  if (way < 2 * x) return [way - x, -y];
  if (way < 2 * (x + y)) return [x, way - 2 * x - y];
  if (way < 4 * x + 2 * y) return [x - (way - 2 * (x + y)), y];
  return [-x, y - (way - 4 * x - 2 * y)];
}

/** Two lights that run around a task: its reward can be claimed. */
function reward(pen: Pen, t: number): void {
  pen.globalCompositeOperation = 'lighter';
  for (const start of [0, 0.5]) {
    for (let i = 0; i < 60; i++) {
      glow(
        pen,
        ...onBorder(start + t / 2 - (i / 60) * 0.3),
        5.5 - i * 0.06,
        'rgba(255,200,90,A)',
        0.5 * (1 - i / 60),
      );
    }
  }
}

/** Light that sweeps over a new task. */
function sweep(pen: Pen, t: number): void {
  pen.globalCompositeOperation = 'lighter';
  const { x, y } = TASK;
  pen.beginPath();
  pen.rect(-x, -y, 2 * x, 2 * y);
  pen.clip();
  const middle = -x - 60 + t * (2 * x + 120);
  const light = pen.createLinearGradient(middle - 70, 0, middle + 40, 0);
  light.addColorStop(0, 'rgba(255,226,150,0)');
  light.addColorStop(0.75, 'rgba(255,236,180,0.55)');
  light.addColorStop(1, 'rgba(255,255,255,0)');
  pen.fillStyle = light;
  pen.fillRect(-x, -y, 2 * x, 2 * y);
}

/** A boss is executed: a red cut across his health bar, and the word 斩杀. */
function execution(pen: Pen, t: number): void {
  const way = Math.min(t * 3.5, 1);
  const fade = Math.min((1 - t) * 3, 1);
  const stamp = Math.min(Math.max(t - 0.22, 0) * 7, 1);
  shine(pen, 'rgba(255,70,40,A)', 5, fade, (line) => {
    line.moveTo(-130, 16);
    line.lineTo(-130 + 260 * way, 16 - 32 * way);
  });
  if (stamp === 0) return;
  glow(pen, 0, 0, 48, 'rgba(255,60,30,A)', 0.7 * fade);
  pen.globalAlpha = stamp * fade;
  text(pen, '斩杀', 0, 0, 54 - 22 * stamp, '#ffe6b8', '#7a0d08', 7);
}

/** Effects of the main window. */
export const hudEffects = (): SheetPlan[] => [
  effect('uieff/101/101', 16, 80, [90, 24, 90, 18], words('自动寻路中', 'rgba(110,200,255,A)')),
  effect('uieff/103/103', 16, 80, [90, 24, 90, 18], words('自动战斗中', 'rgba(255,170,60,A)')),
  // A green ring around a button that is switched on.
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
  effect('uieff/5901/5901', 24, 70, TASK_ROOM, reward),
  effect('uieff/5902/5902', 16, 45, TASK_ROOM, sweep),
  effect('uieff/545/545', 16, 55, [140, 50, 140, 50], execution),
  // A flash when experience reaches its bar.
  effect('effect/601/601', 10, 50, [40, 40, 40, 40], (pen, t) => {
    glow(pen, 0, 0, 26, 'rgba(255,226,110,A)', swell(t));
    ring(pen, 8 + t * 26, 1, `rgba(255,240,170,${1 - t})`, 3);
  }),
];
