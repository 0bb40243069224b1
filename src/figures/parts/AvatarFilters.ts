import { colourMatrix, type MatrixRows } from '../../engine';

type Filters = ReturnType<typeof colourMatrix>[];

const made = new Map<MatrixRows, Filters>();

/** Made when first used: a filter needs the renderer. */
function tint(rows: MatrixRows): Filters {
  let filters = made.get(rows);
  if (!filters) {
    filters = [colourMatrix(rows)];
    made.set(rows, filters);
  }
  return filters;
}

const KEEP_ALPHA = [0, 0, 0, 1, 0];
const GREY_ROW = [0.25, 0.25, 0.25, 0, 0];
const MABI = [...GREY_ROW, ...GREY_ROW, ...GREY_ROW, ...KEEP_ALPHA];
const GREEN = [0.1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 0.1, 0, 0, ...KEEP_ALPHA];
const BLUE = [0, 0, 0, 0, 0, 0, 0.44, 0, 0, 0, 0, 0, 1, 0, 0, ...KEEP_ALPHA];
const GOLD = [1.2, 0, 0, 0, 0, 0, 1.2, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0.8, 0];
const LIGHT_WHITE = [1.4, 0, 0, 0, 8, 0, 1.4, 0, 0, 8, 0, 0, 1.3, 0, 8, 0, 0, 0, 0.9, 0];

/** Tints of figures, each a list of filters ready to be set. */
export const AvatarFilters = {
  /** Grey: paralysed. */
  get FILTER_MABI(): Filters {
    return tint(MABI);
  },
  get FILTER_GREEN(): Filters {
    return tint(GREEN);
  },
  get FILTER_BLUE(): Filters {
    return tint(BLUE);
  },
  get FILTER_GOLD(): Filters {
    return tint(GOLD);
  },
  /** The pointer is on it, or it is the target. */
  get FILTER_LIGHT_WHITE(): Filters {
    return tint(LIGHT_WHITE);
  },
};
