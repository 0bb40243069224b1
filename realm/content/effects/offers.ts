/*
 * Paints the light, coins and lightning of offers, and ties each painter to the path of its sheet.
 * `beams` and `flash` each serve two sheets, so a change to one shows in both. Positions come from
 * `t` and the index of the part, not from random numbers, so the same `t` gives the same picture.
 */
import type { Pen } from '../../../drawing/art';
import { glow, ring, shine, sparks, swell, TURN } from '../../../drawing/light';
import { coin } from '../../../layouts/art/treasures';
import type { SheetPlan } from '../sheets';
import { effect, room } from './effect';
import { around } from './turning';

const GOLD = 'rgba(255,214,120,A)';

/** Rays that turn slowly. */
function beams(pen: Pen, t: number): void {
  pen.globalCompositeOperation = 'lighter';
  glow(pen, 0, 0, 120, GOLD, 0.5);
  for (let i = 0; i < 12; i++) {
    const angle = ((i + t) / 12) * TURN;
    // Even rays are broader and longer. The first number is half the angle in radians, so an even
    // ray spans 0.18.
    const [wide, reach] = i % 2 ? [0.05, 100] : [0.09, 132];
    const light = pen.createRadialGradient(0, 0, 8, 0, 0, reach);
    light.addColorStop(0, 'rgba(255,236,170,0.6)');
    // The light fades out at the same reach as the corners, so the straight outer edge of the
    // triangle hardly shows.
    light.addColorStop(1, 'rgba(255,190,90,0)');
    pen.fillStyle = light;
    pen.beginPath();
    pen.moveTo(0, 0);
    pen.lineTo(Math.cos(angle - wide) * reach, Math.sin(angle - wide) * reach);
    pen.lineTo(Math.cos(angle + wide) * reach, Math.sin(angle + wide) * reach);
    pen.fill();
  }
}

function flash(pen: Pen, t: number): void {
  pen.globalCompositeOperation = 'lighter';
  glow(pen, 0, 0, 30 + 100 * t, 'rgba(255,250,220,A)', 1 - t);
  // The added 1 keeps the line visible in width while its opacity falls to 0.
  ring(pen, 30 + 90 * t, 1, `rgba(255,230,150,${1 - t})`, 6 * (1 - t) + 1);
}

/** Coins that fall from the golden tree. */
const shower =
  (count: number) =>
  (pen: Pen, t: number): void => {
    glow(pen, 0, -60, 150, GOLD, 0.6 * swell(t));
    for (let i = 0; i < count; i++) {
      // Each coin waits for a delay below 0.5, and the factor 1.5 lets the last one finish before
      // t = 1. Coin 1 waits 0.37, so it falls from about t = 0.25 to t = 0.91.
      const age = t * 1.5 - ((i * 0.37) % 0.5);
      if (age < 0 || age > 1) continue;
      const x = Math.sin(i * 2.4) * 130;
      pen.save();
      // The squared age makes the fall speed up, to 210 below the start.
      pen.translate(x + Math.sin(i) * age * 20, -110 + Math.cos(i * 1.7) * 50 + age * age * 210);
      // The width passes through 0 to negative values, which mirrors the coin and makes it seem to
      // spin.
      pen.scale(Math.cos(age * 9 + i), 1);
      coin(pen, 0, 0, 9);
      pen.restore();
    }
  };

/** Effects of offers and their rewards. */
export const offerEffects = (): SheetPlan[] => [
  effect('uieff/1/1', 16, 70, room(76, 36), around(116, 36, GOLD)),
  // Lightning that paralyses.
  effect('uieff/313100/313100', 12, 70, room(100), (pen, t) => {
    pen.globalCompositeOperation = 'lighter';
    glow(pen, 0, 0, 90, 'rgba(120,200,255,A)', 0.3 + 0.4 * swell(t));
    for (let i = 0; i < 5; i++) {
      // At t = 1 each bolt reaches the place where the next one began, so the bolts can repeat
      // without a jump.
      const angle = (i / 5 + t / 5) * TURN;
      shine(pen, 'rgba(140,210,255,A)', 1.6, 0.8, (path) => {
        path.moveTo(Math.cos(angle) * 40, Math.sin(angle) * 40);
        path.lineTo(Math.cos(angle + 0.3) * 60, Math.sin(angle + 0.3) * 60);
        path.lineTo(Math.cos(angle + 0.1) * 88, Math.sin(angle + 0.1) * 88);
      });
    }
  }),
  // An item that a card gives: rays behind it, a flash over it, and sparks around it.
  effect('uieff/11/11', 12, 110, room(136), beams),
  effect('uieff/12/12', 10, 50, room(134), flash),
  effect('uieff/13/13', 14, 90, room(60, 80), (pen, t) => sparks(pen, t, 14, 44, 70, GOLD)),
  // The same for the cards of privilege.
  effect('uieff/7001/7001', 12, 110, room(136), beams),
  effect('uieff/7002/7002', 14, 90, room(60, 80), (pen, t) => {
    glow(pen, 0, 0, 58, GOLD, 0.35 + 0.25 * swell(t));
    sparks(pen, t, 14, 44, 70, GOLD);
  }),
  effect('uieff/7003/7003', 10, 50, room(134), flash),
  // The golden tree is shaken: a plain gain, and a multiplied one.
  effect('uieff/7021/7021', 12, 70, room(160, 190, 140), shower(22)),
  effect('uieff/7022/7022', 14, 70, room(160, 190, 140), shower(60)),
];
