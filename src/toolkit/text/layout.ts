import { measureContext } from '../../engine';
import { fontStack } from '../UiSettings';

/** How a piece of text looks. */
export interface RunStyle {
  size: number;
  color: string;
  font?: string;
  bold?: boolean;
  italic?: boolean;
  underline?: boolean;
}

/** Text of one look, or a picture in the line. */
export interface Run {
  text: string;
  style: RunStyle;
  /** Target of the link that the run belongs to. */
  href?: string;
  image?: { src: string; width: number; height: number; padding: number };
}

interface LayoutOptions {
  /** Width at which lines break; endless without. */
  width?: number;
  leading: number;
  spacing: number;
}

/** A part of a line that is drawn in one go. */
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
  /** Where letters stand, from the line's top. */
  baseline: number;
}

export interface TextLayout {
  lines: Line[];
  /** Extra room after each letter. */
  spacing: number;
  width: number;
  height: number;
}

/** Height of a line of text over its size, and where its letters stand. */
const LINE_HEIGHT = 1.3;
const BASELINE = 1.02;

const advances = new Map<string, Map<string, number>>();

export function fontOf({ bold, italic, size, font }: RunStyle): string {
  return `${italic ? 'italic ' : ''}${bold ? 'bold ' : ''}${size}px ${fontStack(font)}`;
}

/** Widths of single letters are kept, so that measuring a text again costs next to nothing. */
function widthOf(char: string, font: string): number {
  let widths = advances.get(font);
  if (!widths) advances.set(font, (widths = new Map()));
  let width = widths.get(char);
  if (width === undefined) {
    const context = measureContext();
    context.font = font;
    width = context.measureText(char).width;
    widths.set(char, width);
  }
  return width;
}

function textWidth(text: string, style: RunStyle, spacing = 0): number {
  const font = fontOf(style);
  let width = 0;
  for (const char of text) width += widthOf(char, font) + spacing;
  return width;
}

/** As many of the letters as there is room for. */
export function fittingText(text: string, style: RunStyle, room: number, spacing = 0): string {
  const font = fontOf(style);
  let end = 0;
  let width = 0;
  for (const char of text) {
    width += widthOf(char, font) + spacing;
    if (width > room) break;
    end += char.length;
  }
  return text.slice(0, end);
}

/** Chinese breaks anywhere, Latin between words; a no-break space is part of its word. */
const LETTERS = '\\u2e80-\\u2fff\\u3040-\\u9fff\\uf900-\\ufaff';
const WIDE = '\\u2e80-\\u9fff\\uf900-\\ufaff\\uff00-\\uffef';
const PIECES = new RegExp(`\\n|[ \\t\\f\\v]+|[${WIDE}]|[^ \\t\\f\\v\\n${WIDE}]+`, 'g');
const BLANK = /^[ \t\f\v]+$/;
/** These never begin a line: they take the word or letter before them along. */
const CLOSING = '，。！？；：、）】》」』”’…,.!?;:)\\]}%';
const NO_START = new RegExp(`^[${CLOSING}]`);
const LAST_WORD = new RegExp(`(?:[^ \\t\\f\\v${WIDE}]+|[${WIDE}])[${CLOSING}]*$`);
/** These never end one. */
const OPENING_END = /[（【《「『“‘([{]+$/;
/** A Chinese letter alone on the last line; the letter before it comes along. */
const LONE = new RegExp(`^[${LETTERS}][${CLOSING}]*$`);
const LAST_LETTER = new RegExp(`[${LETTERS}]$`);
/** Lines of fewer letters stay as they are, as in names that stand upright. */
const LONG_LINE = 5;

/** Breaks runs into lines and places every piece. */
export function layoutText(
  runs: readonly Run[],
  { width = Infinity, leading, spacing }: LayoutOptions,
): TextLayout {
  const builder = new LineBuilder(width, leading, spacing);
  for (const run of runs) {
    if (run.image) {
      const wide = run.image.width + run.image.padding * 2;
      builder.put({ run, text: '', x: 0, width: wide });
      continue;
    }
    const font = fontOf(run.style);
    for (const text of run.text.replace(/\r\n?/g, '\n').match(PIECES) ?? []) {
      if (text === '\n') builder.endLine(run.style);
      else {
        let wide = 0;
        for (const char of text) wide += widthOf(char, font) + spacing;
        if (wide > width) putLetters(builder, run, text, font, spacing);
        else builder.put({ run, text, x: 0, width: wide });
      }
    }
  }
  return builder.finish(runs[runs.length - 1]?.style);
}

/** A word longer than a line is broken where it must. */
function putLetters(builder: LineBuilder, run: Run, text: string, font: string, spacing: number): void {
  for (const char of text) builder.put({ run, text: char, x: 0, width: widthOf(char, font) + spacing });
}

class LineBuilder {
  private readonly lines: Line[] = [];
  private pieces: Piece[] = [];
  private x = 0;
  private y = 0;
  private widest = 0;
  /** The line goes on one that was too long. */
  private isWrapped = false;

  constructor(
    private readonly room: number,
    private readonly leading: number,
    private readonly spacing: number,
  ) {}

  put(piece: Piece): void {
    const blank = BLANK.test(piece.text);
    // Half a pixel of room, since widths are sums of fractions.
    if (this.x + piece.width > this.room + 0.5 && this.pieces.length > 0 && !blank) this.wrap(piece);
    const last = this.pieces[this.pieces.length - 1];
    if (last && last.run === piece.run && piece.text !== '') {
      last.text += piece.text;
      last.width += piece.width;
    } else {
      this.pieces.push({ ...piece, x: this.x });
    }
    this.x += piece.width;
  }

  /** Ends a paragraph. */
  endLine(style: RunStyle | undefined): void {
    if (this.isWrapped) this.joinLoneLetter();
    this.breakLine(style);
    this.isWrapped = false;
  }

  private breakLine(style: RunStyle | undefined): void {
    let height = 0;
    let ascent = 0;
    for (const { run } of this.pieces) {
      const { image, style: look } = run;
      height = Math.max(height, image ? image.height : look.size * LINE_HEIGHT);
      // Letters and pictures of a line have one middle.
      const middle = image ? image.height / 2 : (look.size * LINE_HEIGHT) / 2;
      ascent = Math.max(ascent, middle + look.size * (BASELINE - LINE_HEIGHT / 2));
    }
    if (this.pieces.length === 0 && style) {
      height = style.size * LINE_HEIGHT;
      ascent = style.size * BASELINE;
    }
    height = Math.ceil(Math.max(height, ascent));
    this.lines.push({ pieces: this.pieces, width: this.x, height, y: this.y, baseline: ascent });
    this.widest = Math.max(this.widest, this.x);
    this.y += height + this.leading;
    this.pieces = [];
    this.x = 0;
  }

  finish(style: RunStyle | undefined): TextLayout {
    this.endLine(style);
    const { lines, spacing } = this;
    return { lines, spacing, width: Math.ceil(this.widest), height: Math.max(this.y - this.leading, 0) };
  }

  private wrap(next: Piece): void {
    this.isWrapped = true;
    const last = this.pieces[this.pieces.length - 1];
    const [moved = ''] = last.text.match(NO_START.test(next.text) ? LAST_WORD : OPENING_END) ?? [];
    const width = moved && textWidth(moved, last.run.style, this.spacing);
    const isAll = moved === last.text && this.pieces.length === 1;
    if (!width || isAll || width + next.width > this.room) {
      this.trimEnd();
      this.breakLine(next.run.style);
      return;
    }
    this.shorten(last, moved.length, width);
    this.trimEnd();
    this.breakLine(next.run.style);
    this.pieces.push({ run: last.run, text: moved, x: 0, width });
    this.x = width;
  }

  private joinLoneLetter(): void {
    const line = this.lines[this.lines.length - 1];
    const last = line.pieces[line.pieces.length - 1];
    const letters = (pieces: readonly Piece[]) => pieces.map(({ text }) => text).join('');
    const isLong = letters(line.pieces).length >= LONG_LINE;
    if (!isLong || !LONE.test(letters(this.pieces)) || !LAST_LETTER.test(last.text)) return;
    const moved = last.text.slice(-1);
    const width = textWidth(moved, last.run.style, this.spacing);
    if (last.text.length === 1) line.pieces.pop();
    last.text = last.text.slice(0, -1);
    last.width -= width;
    line.width -= width;
    for (const piece of this.pieces) piece.x += width;
    this.pieces.unshift({ run: last.run, text: moved, x: 0, width });
    this.x += width;
  }

  /** Blanks at which a line breaks take no room in it. */
  private trimEnd(): void {
    const last = this.pieces[this.pieces.length - 1];
    const blanks = last?.text.match(/[ \t\f\v]+$/)?.[0];
    if (blanks) this.shorten(last, blanks.length, textWidth(blanks, last.run.style, this.spacing));
  }

  private shorten(last: Piece, letters: number, width: number): void {
    last.text = last.text.slice(0, -letters);
    last.width -= width;
    this.x -= width;
    if (last.text === '') this.pieces.pop();
  }
}
