import { measureContext } from '../../engine';
import { fontStack } from '../UiSettings';

export interface RunStyle {
  size: number;
  color: string;
  font?: string;
  bold?: boolean;
  italic?: boolean;
  underline?: boolean;
}

/** A part of a text with a single style, or a picture in the text. */
export interface Run {
  text: string;
  style: RunStyle;
  /** Target of the link that contains the run. */
  href?: string;
  image?: { src: string; width: number; height: number; padding: number };
}

interface LayoutOptions {
  /** The greatest width of a line; longer lines are wrapped. Without it, lines can have any length. */
  width?: number;
  /** Extra space between lines. */
  leading: number;
  /** Extra space after each letter. */
  spacing: number;
}

/** The part of a run that is in one line. */
export interface Piece {
  run: Run;
  text: string;
  x: number;
  width: number;
}

interface Line {
  pieces: Piece[];
  width: number;
  height: number;
  /** Top of the line. */
  y: number;
  /** Distance from the top of the line to its baseline. */
  baseline: number;
}

/** A text that is measured and broken into lines. */
export interface TextLayout {
  lines: Line[];
  /** Extra space after each letter. */
  spacing: number;
  width: number;
  height: number;
}

/** Height of a line, as a multiple of the font size. */
const LINE_HEIGHT = 1.3;
/** Distance from the top of a line to its baseline, as a multiple of the font size. */
const BASELINE = 1.02;

/** Widths of single characters, by font. */
const characterWidths = new Map<string, Map<string, number>>();

/** The style's font in the form that canvases and CSS use. */
export function fontOf({ bold, italic, size, font }: RunStyle): string {
  return `${italic ? 'italic ' : ''}${bold ? 'bold ' : ''}${size}px ${fontStack(font)}`;
}

/** Measures a character. Each one is measured only once, which makes long texts fast. */
function widthOf(character: string, font: string): number {
  let widths = characterWidths.get(font);
  if (!widths) {
    widths = new Map();
    characterWidths.set(font, widths);
  }
  let width = widths.get(character);
  if (width === undefined) {
    const context = measureContext();
    context.font = font;
    width = context.measureText(character).width;
    widths.set(character, width);
  }
  return width;
}

function textWidth(text: string, font: string, spacing: number): number {
  let width = 0;
  for (const character of text) width += widthOf(character, font) + spacing;
  return width;
}

/** Returns the beginning of a text that fits into a width. */
export function fittingText(text: string, style: RunStyle, maxWidth: number, spacing = 0): string {
  const font = fontOf(style);
  let end = 0;
  let width = 0;
  for (const character of text) {
    width += widthOf(character, font) + spacing;
    if (width > maxWidth) break;
    end += character.length;
  }
  return text.slice(0, end);
}

/**
 * Chinese characters and punctuation, as ranges of a regular expression. A line can break before and after each of
 * them.
 */
const CHINESE = '\\u2e80-\\u9fff\\uf900-\\ufaff\\uff00-\\uffef';
/** Only the characters, without punctuation. */
const CHINESE_LETTERS = '\\u2e80-\\u2fff\\u3040-\\u9fff\\uf900-\\ufaff';
/** The parts between which a line can break: line breaks, spaces, single Chinese characters, and Latin words. */
const PARTS = new RegExp(`\\n|[ \\t\\f\\v]+|[${CHINESE}]|[^ \\t\\f\\v\\n${CHINESE}]+`, 'g');
const IS_SPACE = /^[ \t\f\v]+$/;
const SPACES_AT_END = /[ \t\f\v]+$/;

/** Punctuation that can't begin a line. The character or word before it moves to the new line with it. */
const CLOSING = '，。！？；：、）】》」』”’…,.!?;:)\\]}%';
const BEGINS_CLOSING = new RegExp(`^[${CLOSING}]`);
const LAST_WORD = new RegExp(`(?:[^ \\t\\f\\v${CHINESE}]+|[${CHINESE}])[${CLOSING}]*$`);
/** Opening brackets and quotes can't end a line. */
const OPENING_AT_END = /[（【《「『“‘([{]+$/;

/** A last line with a single Chinese character. It gets the last character of the line before. */
const SINGLE_LETTER = new RegExp(`^[${CHINESE_LETTERS}][${CLOSING}]*$`);
const ENDS_WITH_LETTER = new RegExp(`[${CHINESE_LETTERS}]$`);
/** Shorter lines don't give away their last character: names in narrow columns have only a few characters in a line. */
const MIN_LINE_LENGTH = 5;

/** Breaks a text into lines and measures it. */
export function layoutText(
  runs: readonly Run[],
  { width: maxWidth = Infinity, leading, spacing }: LayoutOptions,
): TextLayout {
  const builder = new LineBuilder(maxWidth, leading, spacing);
  for (const run of runs) {
    if (run.image) {
      builder.add({ run, text: '', x: 0, width: run.image.width + run.image.padding * 2 });
      continue;
    }
    const font = fontOf(run.style);
    for (const text of run.text.replace(/\r\n?/g, '\n').match(PARTS) ?? []) {
      if (text === '\n') {
        builder.endParagraph(run.style);
        continue;
      }
      const width = textWidth(text, font, spacing);
      if (width <= maxWidth) {
        builder.add({ run, text, x: 0, width });
        continue;
      }
      // A word that is longer than a whole line can be broken after any letter.
      for (const letter of text)
        builder.add({ run, text: letter, x: 0, width: widthOf(letter, font) + spacing });
    }
  }
  return builder.finish(runs[runs.length - 1]?.style);
}

/** Adds pieces to a line until it is full, then starts the next one. */
class LineBuilder {
  private readonly lines: Line[] = [];
  /** The pieces of the current line. */
  private pieces: Piece[] = [];
  /** Width of the current line. */
  private x = 0;
  /** Top of the current line. */
  private y = 0;
  private longestLine = 0;
  /** Whether the current line continues the one before. */
  private isWrapped = false;

  constructor(
    private readonly maxWidth: number,
    private readonly leading: number,
    private readonly spacing: number,
  ) {}

  add(piece: Piece): void {
    // Widths are sums of fractions, so a line may be half a pixel too long.
    const isTooLong = this.x + piece.width > this.maxWidth + 0.5;
    if (isTooLong && this.pieces.length > 0 && !IS_SPACE.test(piece.text)) this.wrap(piece);
    const last = this.pieces[this.pieces.length - 1];
    if (last && last.run === piece.run && piece.text !== '') {
      last.text += piece.text;
      last.width += piece.width;
    } else {
      this.pieces.push({ ...piece, x: this.x });
    }
    this.x += piece.width;
  }

  /** Ends the line at a line break of the text. `style` gives an empty line its height. */
  endParagraph(style: RunStyle | undefined): void {
    if (this.isWrapped) this.completeSingleLetter();
    this.endLine(style);
    this.isWrapped = false;
  }

  finish(style: RunStyle | undefined): TextLayout {
    this.endParagraph(style);
    const { lines, spacing } = this;
    const height = Math.max(this.y - this.leading, 0);
    return { lines, spacing, width: Math.ceil(this.longestLine), height };
  }

  private endLine(style: RunStyle | undefined): void {
    let height = 0;
    let baseline = 0;
    for (const { run } of this.pieces) {
      const { size } = run.style;
      const pieceHeight = run.image ? run.image.height : size * LINE_HEIGHT;
      height = Math.max(height, pieceHeight);
      // The middle of the letters is at the middle of the pictures.
      baseline = Math.max(baseline, pieceHeight / 2 + size * (BASELINE - LINE_HEIGHT / 2));
    }
    if (this.pieces.length === 0 && style) {
      height = style.size * LINE_HEIGHT;
      baseline = style.size * BASELINE;
    }
    height = Math.ceil(Math.max(height, baseline));
    this.lines.push({ pieces: this.pieces, width: this.x, height, y: this.y, baseline });
    this.longestLine = Math.max(this.longestLine, this.x);
    this.y += height + this.leading;
    this.pieces = [];
    this.x = 0;
  }

  /**
   * Starts a new line for a piece that doesn't fit. Some characters at the end of the old line may have to move with
   * it.
   */
  private wrap(next: Piece): void {
    this.isWrapped = true;
    const last = this.pieces[this.pieces.length - 1];
    const movedPattern = BEGINS_CLOSING.test(next.text) ? LAST_WORD : OPENING_AT_END;
    const moved = last.text.match(movedPattern)?.[0] ?? '';
    const width = this.measure(moved, last.run.style);
    const isWholeLine = moved === last.text && this.pieces.length === 1;
    const canMove = width > 0 && !isWholeLine && width + next.width <= this.maxWidth;
    if (canMove) this.shorten(last, moved.length, width);
    this.removeSpacesAtEnd();
    this.endLine(next.run.style);
    if (!canMove) return;
    this.pieces.push({ run: last.run, text: moved, x: 0, width });
    this.x = width;
  }

  /**
   * If the current line has only one Chinese character, moves the last character of the line before to its beginning.
   */
  private completeSingleLetter(): void {
    const line = this.lines[this.lines.length - 1];
    const last = line.pieces[line.pieces.length - 1];
    const textOf = (pieces: readonly Piece[]) => pieces.map(({ text }) => text).join('');
    const isLong = textOf(line.pieces).length >= MIN_LINE_LENGTH;
    if (!isLong || !SINGLE_LETTER.test(textOf(this.pieces)) || !ENDS_WITH_LETTER.test(last.text)) return;
    const moved = last.text.slice(-1);
    const width = this.measure(moved, last.run.style);
    if (last.text.length === 1) line.pieces.pop();
    last.text = last.text.slice(0, -1);
    last.width -= width;
    line.width -= width;
    for (const piece of this.pieces) piece.x += width;
    this.pieces.unshift({ run: last.run, text: moved, x: 0, width });
    this.x += width;
  }

  private removeSpacesAtEnd(): void {
    const last = this.pieces[this.pieces.length - 1];
    const spaces = last?.text.match(SPACES_AT_END)?.[0];
    if (spaces) this.shorten(last, spaces.length, this.measure(spaces, last.run.style));
  }

  /** Removes letters from the end of the current line. `last` is its last piece, `width` the width of these letters. */
  private shorten(last: Piece, letters: number, width: number): void {
    last.text = last.text.slice(0, -letters);
    last.width -= width;
    this.x -= width;
    if (last.text === '') this.pieces.pop();
  }

  private measure(text: string, style: RunStyle): number {
    return textWidth(text, fontOf(style), this.spacing);
  }
}
