import type { Pen } from '../../../drawing/art';
import type { SheetPlan } from '../sheets';

/** Room of a frame: as far to all sides, but for what rises. */
export const room = (size: number, up = size, down = size): SheetPlan['room'] => [size, up, size, down];

/** A sheet whose frames follow `t` from 0 to 1. */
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
