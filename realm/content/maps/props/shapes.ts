import { shade } from '../../../../drawing/figures/colors';
import type { Ring, Solid, Surface } from '../../../../drawing/figures/solid';
import type { Vector } from '../../../../drawing/figures/vectors';

// Shapes and surfaces that several props use. Positions are right, front and up from the middle of the prop's foot.

/**
 * Adds the shapes of a prop. `next` returns random numbers. `variant` is a number from 0 to 4: props of one kind differ by
 * it.
 */
export type PropMaker = (solid: Solid, next: () => number, variant: number) => void;

/** A number from 0 to 1 that looks random, but is always the same for the same arguments. */
export const speck = (a: number, b: number, seed: number): number => {
  const value = Math.sin(a * 127.1 + b * 311.7 + seed * 74.7) * 43758.5453;
  return value - Math.floor(value);
};

/** Adds an ellipsoid. The second vector has half its width, depth and height. */
export const addBall = (solid: Solid, at: Vector, [x, y, z]: Vector, surface: Surface): void =>
  solid.ball(at, [x, 0, 0], [0, y, 0], [0, 0, z], surface);

/** A horizontal circle, as a ring of `Solid.loft`. */
export const circle = (at: Vector, radius: number): Ring => ({
  at,
  side: [radius, 0, 0],
  front: [0, radius, 0],
});

/** A horizontal rectangle, as a ring of `addBox`. It gets half its width and depth. */
export const rectangle = (at: Vector, halfWidth: number, halfDepth: number): Ring => ({
  at,
  side: [halfWidth, halfDepth, 0],
  front: [-halfWidth, halfDepth, 0],
});

/** Adds a shape with four flat sides that connects rectangles. */
export const addBox = (solid: Solid, rectangles: readonly Ring[], surface: Surface): void =>
  solid.loft(rectangles, surface, 4, 'sharp');

export const bark: Surface = {
  color: 0x6a4a30,
  folds: [0.5, 7],
  paint: (around, along) =>
    shade(0x6e4e34, 0.8 + speck(Math.floor(around / 14), Math.floor(along * 16), 3) * 0.4),
};
