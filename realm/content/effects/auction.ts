/*
 * Plans one effect from a pulsing glow, a steady ring and sparks.
 */
import type { Pen } from '../../../drawing/art';
import { glow, ring, sparks, TURN } from '../../../drawing/light';
import type { SheetPlan } from '../sheets';
import { effect, room } from './effect';

/** Light behind the next item of the auction. */
const next = (pen: Pen, t: number): void => {
  // The strength swings between 0.4 and 0.8 and ends where it began, so the loop doesn't jump.
  glow(pen, 0, 0, 78, 'rgba(255,206,110,A)', 0.6 + 0.2 * Math.sin(t * TURN));
  ring(pen, 52, 1, 'rgba(255,232,170,0.8)', 2);
  sparks(pen, t, 12, 50, 60, 'rgba(255,226,150,A)');
};

export const auctionLights = (): SheetPlan[] => [effect('uieff/92/92', 12, 80, room(90), next)];
