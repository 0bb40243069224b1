import type { Vector } from './vectors';

/** The clothes and the colours of a person. Parts without a colour aren't drawn. */
export interface Outfit {
  skin: string;
  hair: string;
  /** Hair that falls over the shoulders. */
  longHair?: boolean;
  top: string;
  trim: string;
  legs: string;
  boots: string;
  /** A long gown, worn instead of trousers. */
  gown?: string;
  /** Metal plates over chest, shoulders, arms and knees. */
  plate?: string;
  helmet?: string;
  /** A tall cap, as taoists wear it. */
  cap?: string;
  cape?: string;
  /** The person is a skeleton. */
  bones?: boolean;
  beard?: string;
  bareArms?: boolean;
  horns?: string;
}

/** The directions of a person's body in its present pose, each of length 1. */
export interface Axes {
  side: Vector;
  front: Vector;
  up: Vector;
  /** Length of a hundredth of the person's height. */
  size: number;
}
