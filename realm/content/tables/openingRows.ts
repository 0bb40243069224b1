import type { Cell } from './table';

/** The columns of the table of opening rules, with the values of a rule that doesn't name them. */
export const DEFAULTS = {
  /** Identifies the rule. */
  key: 0,
  /** The window. */
  mid: 0,
  /** The page of the window, from 1; 0 for the window itself. */
  subType: 0,
  /** The position of the icon in the bar. */
  pos: 0,
  /** The name of the icon's picture, by which the rule can also be found. */
  style: '',
  /** 1 for an icon in the bar beside the small map. */
  type: 0,
  isShow: 0,
  /** 0 if the icon is hidden while the bar is folded. */
  hshow: 1,
  /** 1 if the window closes when the player changes maps. */
  closeWin: 0,
  /** 1 if the window replaces one of the windows in `upMid`, which opens again afterwards. */
  midType: 0,
  upMid: [],
  /** The kind of condition: 1 for a level. */
  openType: 1,
  /** The numbers that the condition needs. */
  needValue: [1],
  name: '',
  sysType: 0,
  /** The publisher's platform on which the window exists; empty for all. */
  plats: '',
  /** The column of the function menu, from 1; 0 if the icon isn't in the menu. */
  line: 0,
  /** The position in this column. */
  pos2: 0,
  /** The row of the bar: 1 for the upper, 2 for the lower one. */
  row: 0,
  /** 1 if a light runs around the icon. */
  eff: 0,
};

/** A rule that says when a window or one of its pages opens, and where its icon is. */
export type Opening = Partial<Record<keyof typeof DEFAULTS, Cell>> & { key: number; mid: number };

/** `openType` of windows that open with a main task. `needValue` is the task's type and state. */
export const BY_TASK = 2;
/** `openType` of windows that are open on some days of the server. `needValue` is the first and the last day. */
export const BY_DAY = 3;

/** `type` of rules with an icon in the bar beside the small map. */
export const BAR = 1;
/** The position of icons that have none of their own: after all others. */
const LAST = 50;

/** A rule for a window that opens at a level, or for one of its pages. */
export const opens = (window: number, name: string, level: number, page = 0): Opening => ({
  key: page ? 100_000 + window * 100 + page : 100 + window,
  mid: window,
  subType: page,
  style: `window${window}_${page}`,
  needValue: [level],
  name,
});

/** A rule for a window with an icon in the function menu, in one of the columns 1 to 4. */
export const menuIcon = (window: number, name: string, column: number, level = 1, place = LAST): Opening => ({
  ...opens(window, name, level),
  style: `menu${window}`,
  line: column,
  pos2: place,
});

/** A rule for a window with an icon in the bar beside the small map. */
export const barIcon = (window: number, name: string, level = 1, place = LAST): Opening => ({
  ...opens(window, name, level),
  key: 20_000 + window,
  pos: place,
  style: `${window}`,
  type: BAR,
  row: 1,
});
