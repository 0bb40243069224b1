import type { Pen } from '../../../drawing/art';
import { glow, ring, shine, sparks, TURN } from '../../../drawing/light';
import { frozenArmour } from '../icons/frost';
import { specialRings } from '../icons/rings';
import type { SheetPlan } from '../sheets';
import { effect, room } from './effect';

const ICE = 'rgba(130,215,255,A)';
const GOLD = 'rgba(255,210,120,A)';
const VIOLET = 'rgba(200,120,255,A)';

/** Clothes of ice that float between snowflakes. */
function armour(pen: Pen, t: number): void {
  glow(pen, 0, 0, 108, ICE, 0.5);
  pen.save();
  pen.globalCompositeOperation = 'lighter';
  for (let i = 0; i < 18; i++) {
    const angle = ((i + (i % 2 ? t : 1 - t) * 3) / 18) * TURN;
    const reach = 62 + (i % 4) * 11;
    glow(pen, Math.cos(angle) * reach, Math.sin(angle) * reach * 0.9, 3 + (i % 3) * 1.6, ICE, 0.9);
  }
  pen.restore();
  pen.save();
  pen.translate(0, Math.sin(t * TURN) * 4);
  pen.scale(1.9, 1.9);
  pen.translate(-30, -30);
  frozenArmour(pen);
  pen.restore();
}

/** Two circles of light that turn behind the special rings. */
function wheel(pen: Pen, t: number): void {
  pen.globalCompositeOperation = 'lighter';
  glow(pen, 0, 0, 150, VIOLET, 0.28);
  for (const [radius, spokes, way, color] of [
    [118, 6, 1, GOLD],
    [88, 12, -1, VIOLET],
  ] as const) {
    ring(pen, radius, 1, color.replace('A', '0.45'), 1.8);
    for (let i = 0; i < spokes; i++) {
      const angle = ((i + t * way) / spokes) * TURN;
      const at = (reach: number) => [Math.cos(angle) * reach, Math.sin(angle) * reach] as const;
      glow(pen, ...at(radius), 8, color, 0.9);
      shine(pen, color, 1.4, 0.5, (path) => {
        path.moveTo(...at(radius - 16));
        path.lineTo(...at(radius + 6));
      });
    }
  }
}

/**
 * A special ring that floats. The window puts it a little above and left of the middle; the first line moves it back.
 */
const floating =
  (index: number) =>
  (pen: Pen, t: number): void => {
    const color = [GOLD, ICE, 'rgba(140,240,150,A)', ICE, 'rgba(255,110,110,A)', VIOLET][index];
    pen.translate(5, 8);
    glow(pen, 0, -4, 30, color, 0.5 + 0.2 * Math.sin(t * TURN));
    pen.save();
    pen.translate(0, Math.sin(t * TURN) * 2);
    pen.translate(-30, -30);
    specialRings[index](pen);
    pen.restore();
    glow(pen, Math.cos(t * TURN) * 8, -12 + Math.sin(t * TURN) * 4, 7, 'rgba(255,255,255,A)', 0.7);
  };

/** Effects of the windows of branded equipment and of special rings. */
export const suitEffects = (): SheetPlan[] => [
  effect('uieff/701/701', 16, 90, room(140), wheel),
  effect('uieff/702/702', 12, 90, room(120, 170, 60), (pen, t) => sparks(pen, t, 22, 90, 90, GOLD)),
  effect('uieff/704/704', 16, 90, room(130), armour),
  ...specialRings.map((_paint, i) => effect(`uieff/${980 + i}/${980 + i}`, 12, 90, room(50), floating(i))),
];
