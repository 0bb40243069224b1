import { random } from '../../../drawing/paint';

const SIZE = 512;
const LAST = SIZE - 1;

/** A curve from 0 to 1 that begins and ends flat. */
export const easeInOut = (share: number): number => share * share * (3 - 2 * share);

/** Random values from 0 to 1 on a square of 512 × 512 points. Neighbouring values are similar, and the square repeats. */
export class Noise {
  private readonly values: Float32Array;

  constructor(seed: number) {
    const next = random(seed);
    const values = new Float32Array(SIZE * SIZE);
    // Coarse patterns count most, and finer ones are added to them.
    let weight = 0.5;
    for (let cells = 8; cells <= 256; cells *= 2) {
      addPattern(values, cells, weight, next);
      weight *= 0.56;
    }
    this.values = stretch(values);
  }

  /** Points outside of the square are allowed, if they aren't negative. */
  at(x: number, y: number): number {
    return this.values[(y & LAST) * SIZE + (x & LAST)];
  }
}

/** Adds a pattern that has a random value at each corner of its cells, and soft transitions between them. */
function addPattern(values: Float32Array, cells: number, weight: number, next: () => number): void {
  const corners = Float32Array.from({ length: cells * cells }, () => next());
  const cellSize = SIZE / cells;
  for (let y = 0; y < SIZE; y++) {
    const row = Math.floor(y / cellSize);
    const down = easeInOut((y % cellSize) / cellSize);
    const upperRow = row * cells;
    const lowerRow = ((row + 1) % cells) * cells;
    for (let x = 0; x < SIZE; x++) {
      const left = Math.floor(x / cellSize);
      const right = (left + 1) % cells;
      const across = easeInOut((x % cellSize) / cellSize);
      const upper =
        corners[upperRow + left] + (corners[upperRow + right] - corners[upperRow + left]) * across;
      const lower =
        corners[lowerRow + left] + (corners[lowerRow + right] - corners[lowerRow + left]) * across;
      values[y * SIZE + x] += (upper + (lower - upper) * down) * weight;
    }
  }
}

/** Changes the values so that the lowest one becomes 0 and the highest one 1. */
function stretch(values: Float32Array): Float32Array {
  let lowest = 1;
  let highest = 0;
  for (const value of values) {
    lowest = Math.min(lowest, value);
    highest = Math.max(highest, value);
  }
  return values.map((value) => (value - lowest) / (highest - lowest));
}
