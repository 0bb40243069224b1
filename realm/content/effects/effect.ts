import type { Pen } from '../../../drawing/art';
import type { SheetPlan } from '../sheets';

/** Room around the origin of a frame: `size` to the left and right, `up` above and `down` below. */
export const room = (size: number, up = size, down = size): SheetPlan['room'] => [size, up, size, down];

/** An effect in the folder `res/atlas/`. `paint` draws each frame for a time `t` from 0 to almost 1. */
export const effect = (
  path: string,
  frames: number,
  interval: number,
  space: SheetPlan['room'],
  paint: (pen: Pen, t: number) => void,
): SheetPlan => ({
  path,
  frames,
  interval,
  room: space,
  paint: (pen, frame) => paint(pen, frame / frames),
});
