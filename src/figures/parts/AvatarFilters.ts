import { colourMatrix, type MatrixRows } from '../../engine';

type Filters = ReturnType<typeof colourMatrix>[];

/** The filters that were created already, by their matrix. */
const created = new Map<MatrixRows, Filters>();

/** Returns the filter for a matrix. It is created at its first use, because it needs the renderer. */
function filterOf(rows: MatrixRows): Filters {
  let filters = created.get(rows);
  if (!filters) {
    filters = [colourMatrix(rows)];
    created.set(rows, filters);
  }
  return filters;
}

// Colour matrices with four rows: for the new red, green, blue and alpha. The numbers of a row are the shares
// of the old red, green, blue and alpha, and a constant that is added.
const KEEP_ALPHA = [0, 0, 0, 1, 0];
const GREY_ROW = [0.25, 0.25, 0.25, 0, 0];
const MABI = [...GREY_ROW, ...GREY_ROW, ...GREY_ROW, ...KEEP_ALPHA];
const GREEN = [0.1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 0.1, 0, 0, ...KEEP_ALPHA];
const BLUE = [0, 0, 0, 0, 0, 0, 0.44, 0, 0, 0, 0, 0, 1, 0, 0, ...KEEP_ALPHA];
const GOLD = [1.2, 0, 0, 0, 0, 0, 1.2, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0.8, 0];
const LIGHT_WHITE = [1.4, 0, 0, 0, 8, 0, 1.4, 0, 0, 8, 0, 0, 1.3, 0, 8, 0, 0, 0, 0.9, 0];

/** Colours for figures, as lists of filters for the property `filters`. */
export const AvatarFilters = {
  /** Grey, for paralysed figures. */
  get FILTER_MABI(): Filters {
    return filterOf(MABI);
  },
  get FILTER_GREEN(): Filters {
    return filterOf(GREEN);
  },
  get FILTER_BLUE(): Filters {
    return filterOf(BLUE);
  },
  get FILTER_GOLD(): Filters {
    return filterOf(GOLD);
  },
  /** Brighter colours, for the figure under the pointer and for the target. */
  get FILTER_LIGHT_WHITE(): Filters {
    return filterOf(LIGHT_WHITE);
  },
};
