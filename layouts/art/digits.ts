import type { FontDef } from '../../src/toolkit/format';
import type { Art } from '../art';
import { art, down, text, tone } from './paint';

export interface DigitLook {
  size: number;
  /** Colours from top to bottom. */
  fill: readonly string[];
  edge?: string;
  edgeWidth?: number;
  /** Characters beyond the digits. */
  more?: string;
  /** How much narrower than its box a digit stands. */
  spacing?: number;
}

const FILE_NAMES: Record<string, string> = {
  '+': 'plus',
  '-': 'minus',
  '%': 'percent',
  '/': 'of',
  '.': 'dot',
  ':': 'colon',
};

/** Draws the digits of a number art and the font that names them. */
export function digits(name: string, look: DigitLook): { pictures: Record<string, Art>; font: FontDef } {
  const { size, fill, edge = tone.edge, edgeWidth = Math.max(size / 6, 3), more = '+-', spacing = 0 } = look;
  const pictures: Record<string, Art> = {};
  const glyphs: Record<string, string> = {};
  for (const char of `0123456789${more}`) {
    const wide = char.charCodeAt(0) > 0xff;
    const picture = `${name}_${FILE_NAMES[char] ?? char}`;
    glyphs[char] = picture;
    const width = Math.round(wide ? size * 1.16 : size * 0.62 + edgeWidth);
    pictures[picture] = art(width, Math.round(size * 1.2), (pen, w, h) => {
      text(pen, char, w / 2, h / 2, size, down(pen, h * 0.15, h * 0.7, fill), edge, edgeWidth);
    });
  }
  return { pictures, font: { glyphs, lineHeight: Math.round(size * 1.2), spacing } };
}

/** A word drawn as a picture. */
export function word(letters: string, size: number, fill: readonly string[], edge: string = tone.edge): Art {
  const width = Math.round([...letters].length * size * 1.05 + size * 0.4);
  return art(width, Math.round(size * 1.4), (pen, w, h) => {
    text(pen, letters, w / 2, h / 2, size, down(pen, h * 0.15, h * 0.7, fill), edge, size / 5);
  });
}
