import { type ColorMatrix, ColorMatrixFilter, type Filter } from 'pixi.js';

/**
 * Four rows, for red, green, blue and alpha. Each row has four factors, for the old red, green, blue and alpha, and a
 * number from 0 to 255 that is added.
 */
export type MatrixRows = readonly number[];

/** Makes a filter that computes new colours from the old ones. Nodes can share a filter. */
export function colourMatrix(rows: MatrixRows): Filter {
  const filter = new ColorMatrixFilter({ resolution: 'inherit' });
  const isOffset = (index: number) => index % 5 === 4;
  filter.matrix = rows.map((value, i) => (isOffset(i) ? value / 255 : value)) as ColorMatrix;
  return filter;
}

/** A row that computes the brightness of a colour. If red, green and blue all use it, the result is grey. */
const BRIGHTNESS = [0.3, 0.59, 0.11, 0, 0];
const SAME_ALPHA = [0, 0, 0, 1, 0];

let grey: Filter | undefined;

/** The filter that shows disabled things in grey. */
export function greyFilter(): Filter {
  grey ??= colourMatrix([...BRIGHTNESS, ...BRIGHTNESS, ...BRIGHTNESS, ...SAME_ALPHA]);
  return grey;
}
