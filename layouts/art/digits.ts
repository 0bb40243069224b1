import type { Art } from '../../drawing/art';
import { art, down, text, tone } from '../../drawing/paint';
import type { FontDef } from '../../src/toolkit/format';

export interface DigitLook {
  size: number;
  /** Colours from top to bottom. */
  fill: readonly string[];
  edge?: string;
  edgeWidth?: number;
  /** Colour of a bright line between the letter and its edge. */
  rim?: string;
  /** Characters to draw besides the digits. */
  more?: string;
  /** Distance from the left side of a digit to the left side of the next one. */
  advance?: number;
}

/** How far the top of a digit leans to the right, as a share of its height. */
const SLANT = 0.14;
/** Width of a digit, as a share of its size. */
const DIGIT = 0.56;

const FILE_NAMES: Record<string, string> = {
  '+': 'plus',
  '-': 'minus',
  '%': 'percent',
  '/': 'of',
  '.': 'dot',
  ':': 'colon',
};

/** Draws the digits of a font that is made of pictures, and describes the font for the layouts. */
export function digits(name: string, look: DigitLook): { pictures: Record<string, Art>; font: FontDef } {
  const { size, fill, edge = tone.edge, edgeWidth = Math.max(size / 5, 3), rim, more = '+-' } = look;
  const pictures: Record<string, Art> = {};
  const glyphs: Record<string, string> = {};
  // Widen the digits until they fill their `advance`.
  const room = look.advance ?? size * DIGIT + edgeWidth * 0.5;
  const stretch = Math.min(Math.max((room - edgeWidth * 0.4) / (size * DIGIT), 1), 1.3);
  const box = Math.round(size * DIGIT * stretch + edgeWidth + size * SLANT + 2);
  for (const char of `0123456789${more}`) {
    const wide = char.charCodeAt(0) > 0xff;
    const picture = `${name}_${FILE_NAMES[char] ?? char}`;
    glyphs[char] = picture;
    pictures[picture] = art(wide ? Math.round(size * 1.3) : box, Math.round(size * 1.25), (pen, w, h) => {
      pen.transform(stretch, 0, -SLANT, 1, (SLANT * h) / 2 + (w * (1 - stretch)) / 2, 0);
      const colors = down(pen, h * 0.18, h * 0.64, fill);
      if (rim) text(pen, char, w / 2, h / 2, size, rim, edge, edgeWidth + 2.5);
      text(pen, char, w / 2, h / 2, size, colors, rim ?? edge, rim ? 2.5 : edgeWidth);
    });
  }
  const spacing = Math.round(room) - box;
  return { pictures, font: { glyphs, lineHeight: Math.round(size * 1.25), spacing } };
}

/** A word that is drawn as a picture. */
export function word(letters: string, size: number, fill: readonly string[], edge: string = tone.edge): Art {
  const width = Math.round([...letters].length * size * 1.05 + size * 0.4);
  return art(width, Math.round(size * 1.4), (pen, w, h) => {
    text(pen, letters, w / 2, h / 2, size, down(pen, h * 0.15, h * 0.7, fill), edge, size / 5);
  });
}
