import type { Joint } from './rig';

/** How a person is dressed. */
export interface Outfit {
  skin: string;
  hair: string;
  /** Long hair falls over the shoulders. */
  longHair?: boolean;
  top: string;
  trim: string;
  legs: string;
  boots: string;
  /** A gown down to the feet instead of trousers. */
  gown?: string;
  /** Metal over chest, shoulders and shins. */
  plate?: string;
  helmet?: string;
  /** A priest's tall cap. */
  cap?: string;
  cape?: string;
  /** Only bones. */
  bones?: boolean;
  beard?: string;
  bareArms?: boolean;
  horns?: string;
}

/** The directions of a body, whatever its pose. */
export interface Axes {
  side: Joint;
  front: Joint;
  up: Joint;
  /** Pixels of a hundredth of the body's height. */
  size: number;
}
