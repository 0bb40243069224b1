import type { Pen } from '../../../drawing/art';
import { glow, pool, ring, shine, sparks, swell, TURN } from '../../../drawing/light';
import type { SheetPlan } from '../sheets';
import { effect, room } from './effect';

const GOLD = 'rgba(255,214,120,A)';
const VIOLET = 'rgba(186,140,255,A)';
const GREEN = 'rgba(140,255,150,A)';

/** A companion gets a new star. */
const star = (pen: Pen, t: number): void => {
  const fade = swell(t);
  glow(pen, 0, 0, 20 + t * 26, GOLD, fade);
  for (let i = 0; i < 8; i++) {
    const angle = (i / 8) * TURN;
    const from = 6 + t * 16;
    const to = 10 + t * 36;
    shine(pen, GOLD, 2, fade, (path) => {
      path.moveTo(Math.cos(angle) * from, Math.sin(angle) * from);
      path.lineTo(Math.cos(angle) * to, Math.sin(angle) * to);
    });
  }
};

/** An attribute in a list has grown. */
const line = (pen: Pen, t: number): void => {
  const x = -150 + t * 300;
  const fade = swell(t);
  pen.save();
  pen.translate(x, 0);
  pen.scale(3.4, 0.5);
  glow(pen, 0, 0, 30, GREEN, fade * 0.9);
  pen.restore();
  shine(pen, GREEN, 1.6, fade, (path) => {
    path.moveTo(x - 70, 13);
    path.lineTo(x + 40, 13);
  });
};

/** A companion takes a place in the formation. The origin is at his chest. */
const arrival = (pen: Pen, t: number): void => {
  const fade = swell(t);
  const feet = 210;
  pool(pen, 0, feet, 110, VIOLET, fade);
  const beam = pen.createLinearGradient(-70, 0, 70, 0);
  for (const [at, alpha] of [
    [0, 0],
    [0.5, 0.6 * fade],
    [1, 0],
  ])
    beam.addColorStop(at, `rgba(220,190,255,${alpha})`);
  pen.fillStyle = beam;
  pen.fillRect(-70, -130, 140, feet + 130);
  pen.save();
  pen.translate(0, feet);
  ring(pen, 30 + t * 80, 0.34, `rgba(255,230,160,${fade})`, 3);
  ring(pen, 10 + t * 60, 0.34, `rgba(214,180,255,${fade})`, 2);
  sparks(pen, t, 26, 80, 300, GOLD);
  pen.restore();
};

/** Light rises from an empty place of the formation. */
const vacant = (pen: Pen, t: number): void => {
  pool(pen, 8, -2, 76, GOLD, 0.4 + 0.15 * Math.sin(t * TURN));
  pen.translate(8, 0);
  sparks(pen, t, 18, 60, 130, GOLD);
};

/** An arrow beside a companion's head: the player has a better one for this place. */
const better = (pen: Pen, t: number): void => {
  const y = -250 + Math.sin(t * TURN) * 6;
  const x = 72;
  glow(pen, x, y, 30, GREEN, 0.6);
  pen.beginPath();
  for (const [dx, dy] of [
    [0, -15],
    [13, 0],
    [5, 0],
    [5, 14],
    [-5, 14],
    [-5, 0],
    [-13, 0],
  ])
    pen.lineTo(x + dx, y + dy);
  pen.closePath();
  pen.fillStyle = '#8cf06a';
  pen.strokeStyle = '#123c0c';
  pen.lineWidth = 2;
  pen.fill();
  pen.stroke();
};

/** Effects of the companions' windows. */
export const companionEffects = (): SheetPlan[] => [
  effect('uieff/41/41', 12, 50, room(64), star),
  effect('uieff/42/42', 14, 45, room(280, 40), line),
  effect('uieff/43/43', 16, 50, [150, 180, 150, 270], arrival),
  effect('uieff/94/94', 14, 90, room(110, 160, 50), vacant),
  effect('uieff/95/95', 12, 90, [40, 300, 130, 10], better),
];
