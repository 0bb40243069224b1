import type { Pen } from '../../../drawing/art';
import { SIDE } from '../../../drawing/icons/fit';
import { itemIcons } from '../../../drawing/icons/items';
import { glow, ring, sparks, swell, TURN, tint } from '../../../drawing/light';
import type { SheetPlan } from '../sheets';
import { effect, room } from './effect';
import { around } from './turning';

/** The kinds of money: id of the burst, id of the coin, display id of the item, and colour of the light. */
const KINDS = [
  [7032, 7033, 1, 'rgba(255,200,80,A)'],
  [7034, 7035, 2, 'rgba(255,226,120,A)'],
  [7036, 7037, 3, 'rgba(120,210,255,A)'],
] as const;
const COIN = 40;

/** A coin that turns around its vertical axis. */
function spin(pen: Pen, t: number, icon: number, light: string): void {
  glow(pen, 0, 0, 26, light, 0.45);
  pen.save();
  pen.scale((Math.cos(t * TURN) * 0.75 + 0.25) * (COIN / SIDE), COIN / SIDE);
  pen.translate(-SIDE / 2, -SIDE / 2);
  itemIcons[icon](pen);
  pen.restore();
}

function burst(pen: Pen, t: number, light: string): void {
  pen.globalCompositeOperation = 'lighter';
  glow(pen, 0, 0, 40 + 70 * t, light, 0.9 * (1 - t));
  ring(pen, 20 + 100 * t, 0.9, tint(light, 1 - t), 5 * (1 - t) + 1);
  sparks(pen, t, 26, 30 + 90 * t, 70, light);
  glow(pen, 0, 0, 34, 'rgba(255,255,255,A)', 0.8 * swell(1 - t));
  pen.globalCompositeOperation = 'source-over';
}

/** Effects of money that flies to the player. */
export const moneyEffects = (): SheetPlan[] => [
  // Light around a button that gives a reward.
  effect('uieff/3/3', 16, 70, room(78, 38), around(122, 42, 'rgba(255,226,120,A)')),
  ...KINDS.flatMap(([flash, coin, icon, light]) => [
    effect(`uieff/${flash}/${flash}`, 12, 50, room(135), (pen, t) => burst(pen, t, light)),
    effect(`uieff/${coin}/${coin}`, 12, 50, room(34), (pen, t) => spin(pen, t, icon, light)),
  ]),
];
