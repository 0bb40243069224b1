import type { Cell } from './table';

/** What a row of the table of openings is unless it says otherwise. */
export const COMMON = {
  key: 0,
  mid: 0,
  subType: 0,
  pos: 0,
  style: '',
  type: 0,
  isShow: 0,
  hshow: 1,
  closeWin: 0,
  midType: 0,
  upMid: [],
  openType: 1,
  needValue: [1],
  name: '',
  sysType: 0,
  plats: '',
  line: 0,
  pos2: 0,
  row: 0,
  eff: 0,
};

export type Opening = Partial<Record<keyof typeof COMMON, Cell>> & { key: number; mid: number };

/** `openType` of what opens with a main task; `needValue` is its type and state. */
export const BY_TASK = 2;
/** `openType` of what is open on some days of the server; `needValue` is the first and the last of them. */
export const BY_DAY = 3;

/** Kind of rows with an icon in the bar beside the small map. */
export const BAR = 1;
/** After the icons that have a place of their own. */
const LAST = 50;

/** A window, or one of its pages, that opens with a level. */
export const opens = (window: number, name: string, level: number, page = 0): Opening => ({
  key: page ? 100_000 + window * 100 + page : 100 + window,
  mid: window,
  subType: page,
  style: `window${window}_${page}`,
  needValue: [level],
  name,
});

/** A window with an icon in the function menu, in one of the columns 1 to 4. */
export const menuIcon = (window: number, name: string, column: number, level = 1, place = LAST): Opening => ({
  ...opens(window, name, level),
  style: `menu${window}`,
  line: column,
  pos2: place,
});

/** A window with an icon in the bar beside the small map; `hshow: 0` lets it go when the bar folds. */
export const barIcon = (window: number, name: string, level = 1, place = LAST): Opening => ({
  ...opens(window, name, level),
  key: 20_000 + window,
  pos: place,
  style: `${window}`,
  type: BAR,
  row: 1,
});
