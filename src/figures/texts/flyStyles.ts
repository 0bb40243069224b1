/**
 * How a number is drawn: the name of its text field, the page of the layout that shows this field, and the
 * width of a character in pixels. With the width 0 the number isn't centred.
 */
type NumberStyle = readonly [child: string, page: number, width: number];

/** How numbers are drawn whose type isn't in the table `NUMBERS`. */
const PLAIN: NumberStyle = ['valueF11', 0, 0];

/** How numbers are drawn, by the type of the text. */
const NUMBERS: Record<number, NumberStyle> = {
  1: ['valueF14', 3, 22],
  2: ['valueF15', 0, 21],
  3: ['valueF5', 3, 0],
  5: ['valueF8', 6, 0],
  6: ['valueF15', 0, 21],
  8: ['valueF11', 1, 27],
  9: ['valueF9', 7, 0],
  12: ['valueF7', 2, 25],
  29: ['valueF6', 4, 27],
  30: ['valueF9', 7, 30],
  31: ['valueF12', 5, 30],
  32: ['valueF5', 8, 30],
  33: ['valueF8', 6, 30],
  34: ['valueF16', 9, 25],
  40: ['valueF15', 0, 21],
  41: ['fontZhHc', 11, 26],
  42: ['fontQG', 12, 15],
  43: ['fontZhanSha', 13, 37],
  44: ['valueF11', 14, 0],
  45: ['fontDoBaoJi', 15, 37],
  46: ['valueF15', 0, 0],
  47: ['fonHuan', 16, 20],
  48: ['value17', 17, 0],
  49: ['valueF11', 1, 0],
  50: ['valueF14', 3, 0],
};

/** How soul strikes of the own player are drawn, by the cards that he wears. */
const CARD_NUMBERS: Record<number, NumberStyle> = {
  14: ['valueF12', 5, 25],
  15: ['valueF8', 6, 25],
  16: ['valueF9', 7, 25],
  17: ['valueF5', 8, 25],
};

/** The labels next to the number, by the state: the page of the layout, and the width in pixels. */
const LABELS: Record<number, readonly [page: number, width: number]> = {
  0: [2, 0],
  1: [1, 0],
  9: [4, 125],
  10: [0, 57],
  12: [6, 57],
  14: [5, 45],
  26: [7, 85],
  29: [8, 39],
  30: [11, 34],
  31: [9, 34],
  32: [12, 34],
  33: [10, 34],
  34: [13, 56],
  41: [19, 0],
  42: [20, 0],
  43: [21, 0],
  45: [22, 0],
  46: [23, 0],
  47: [24, 0],
  48: [25, 0],
  49: [26, 0],
  50: [27, 0],
};

/** Type of the text, and also its state, for a soul strike (a special kind of hit). */
export const SOUL_STRIKE = 34;

/**
 * Returns how a number is drawn. `card` is the kind of cards that the own player wears; 0 when the text isn't his soul
 * strike.
 */
export function numberStyle(type: number, card: number): NumberStyle {
  const cardStyle = type === SOUL_STRIKE ? CARD_NUMBERS[card] : undefined;
  return cardStyle ?? NUMBERS[type] ?? PLAIN;
}

/**
 * Returns the label next to a number. `card` is the kind of cards that the own player wears, and the page of their
 * label; 0 when the text isn't his soul strike.
 */
export function labelStyle(state: number, card: number): readonly [page: number, width: number] {
  const [page, width] = LABELS[state] ?? [0, 0];
  const isOwnSoulStrike = state === SOUL_STRIKE && card !== 0;
  return [isOwnSoulStrike ? card : page, width];
}

/** Groups of states that rise higher than others. */
type Height = 'soul' | 'slay' | 'multiply' | 'cut';

/** How a text with a state moves. Values that are missing are the usual ones, see `begin` of `FlyText`. */
export interface StateMotion {
  /** A critical hit: it is large, and fades while it drifts. */
  isBaoji?: boolean;
  /** 1 for a text that moves only a little to the side, 2 for one that falls at the end. */
  isBuffState?: 1 | 2;
  /** A heal. */
  iszhiliao?: boolean;
  /** 1 for a text that shakes. */
  shackRange?: 0 | 1;
  /** Added to the horizontal distance, in pixels. */
  offsetx?: number;
  /** How long the text is visible before it fades. */
  useTime?: number;
  /** The text stands still at least until this time. */
  maxValue?: number;
  height?: Height;
  /** Whether the text rises straight up when the own player has hit. */
  isOwn?: boolean;
}

/** Gives several states the same motion. */
const many = (states: number[], motion: StateMotion) => states.map((state) => [state, motion] as const);

/** How texts move, by their state. */
export const STATE_MOTIONS: Readonly<Record<number, StateMotion>> = Object.fromEntries([
  ...many([2, 3, 11, 13, 19, 20], { isBaoji: true, isBuffState: 1 }),
  ...many([0, 1, 5, 6, 7, 8, 22, 24, 46], { isBuffState: 1 }),
  ...many([10, 12, 50], { iszhiliao: true }),
  ...many([21], { isBuffState: 2, useTime: 2200, maxValue: 1000 }),
  ...many([9, 27], { isBaoji: true, shackRange: 1, offsetx: 260, useTime: 2000, maxValue: 1000 }),
  ...many([25, 29], { isOwn: true }),
  ...many([26], { offsetx: 120 }),
  ...many([30], { offsetx: 150, maxValue: 800 }),
  ...many([34], { offsetx: 200, maxValue: 900, height: 'soul' }),
  ...many([41], { offsetx: 250, maxValue: 700, height: 'soul' }),
  ...many([42], { offsetx: 0, maxValue: 400, height: 'cut' }),
  ...many([43], { offsetx: 250, maxValue: 800, height: 'slay' }),
  ...many([45], { offsetx: 200, maxValue: 700, height: 'multiply' }),
  ...many([47], { offsetx: 160, maxValue: 700 }),
]);

/** How high the texts of each group rise, in pixels while `speed` grows by 1. */
export const HEIGHTS: Record<Height, number> = { soul: 176, slay: 182, multiply: 174, cut: 134 };
