import { type ColorMatrix, ColorMatrixFilter, type Filter } from 'pixi.js';

/** Red, green, blue and alpha rows, each four weights and an offset in 0–255 units. */
export type MatrixRows = readonly number[];

/** A filter that mixes the colours anew. Make it once and share it between nodes. */
export function colourMatrix(rows: MatrixRows): Filter {
  const filter = new ColorMatrixFilter({ resolution: 'inherit' });
  filter.matrix = rows.map((value, i) => (i % 5 === 4 ? value / 255 : value)) as ColorMatrix;
  return filter;
}

const GREY = [0.3, 0.59, 0.11, 0, 0];

let grey: Filter | undefined;

/** The look of what can't be used now. */
export function greyFilter(): Filter {
  grey ??= colourMatrix([...GREY, ...GREY, ...GREY, 0, 0, 0, 1, 0]);
  return grey;
}
