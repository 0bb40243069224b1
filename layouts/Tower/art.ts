import type { Art, Pen } from '../../drawing/art';
import { art, down, fillStroke, metalEdge, plate } from '../../drawing/paint';
import { terrace } from '../art/companions';

const FACES = {
  ahead: ['#3a3430', '#241f1c', '#171310'],
  current: ['#a8682c', '#6c3a18', '#3a1c0c'],
  passed: ['#2f5a3c', '#1c3a28', '#10241a'],
};

/** A stone of the stair that leads up the tower. */
const stone = (stops: readonly string[]): Art =>
  art(96, 56, (pen: Pen, w, h) => {
    const shape = (inset: number) => plate(pen, inset, inset, w - inset * 2, h - inset * 2, 8);
    shape(0.5);
    fillStroke(pen, down(pen, 0, h, stops));
    metalEdge(pen, shape, h, 2);
  });

export const pictures: Record<string, Art> = {
  sky: terrace(540, 520),
  ...Object.fromEntries(Object.entries(FACES).map(([name, stops]) => [`floor_${name}`, stone(stops)])),
};
