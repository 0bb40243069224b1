/** A point or a direction in space: x to the figure's right, y forward, z up. Units are pixels at scale 1. */
export type Vector = [x: number, y: number, z: number];

/** Adds `b`, or `b` multiplied by a number. */
export const add = (a: Vector, b: Vector, by = 1): Vector => [
  a[0] + b[0] * by,
  a[1] + b[1] * by,
  a[2] + b[2] * by,
];

/** A point on the line from `a` (share 0) to `b` (share 1). */
export const mix = (a: Vector, b: Vector, share: number): Vector => [
  a[0] + (b[0] - a[0]) * share,
  a[1] + (b[1] - a[1]) * share,
  a[2] + (b[2] - a[2]) * share,
];

export const scale = (a: Vector, by: number): Vector => [a[0] * by, a[1] * by, a[2] * by];

/** The cross product: a vector at right angles to both. */
export const cross = (a: Vector, b: Vector): Vector => [
  a[1] * b[2] - a[2] * b[1],
  a[2] * b[0] - a[0] * b[2],
  a[0] * b[1] - a[1] * b[0],
];

/** The same direction with a length of 1. A vector without length stays as it is. */
export const unit = (a: Vector): Vector =>
  scale(a, 1 / (Math.sqrt(a[0] * a[0] + a[1] * a[1] + a[2] * a[2]) || 1));

export const minus = (a: Vector, b: Vector): Vector => add(a, b, -1);
