import { art } from '../../drawing/paint';
import { gem } from '../art/panels';

export const pictures = {
  /** The handle of a volume slider. */
  knob: art(22, 22, (pen, w) => gem(pen, w / 2, w / 2, 8, ['#ffe9a8', '#e0992e', '#8a4c10'])),
};
