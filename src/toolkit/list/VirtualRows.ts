import type { DisplayNode } from '../../engine';
import { Packages } from '../Packages';
import type { UiObject } from '../UiObject';
import { cellsPerLine, placeCell, type RowLayout } from './arrange';
import type { CellPool } from './CellPool';
import { SizeTree } from './SizeTree';

/** Rows that are less than this many pixels outside of the visible part have cells, too. */
const MARGIN = 20;
/** An endless list repeats its rows this often. It starts in the middle. */
const ROUNDS = 2000;

/** The list that contains the rows. */
interface VirtualList extends RowLayout {
  readonly numItems: number;
  /** How far the list is scrolled. */
  readonly scrolled: number;
  /** Length of the visible part. */
  readonly viewLength: number;
  /** Space between two lines. */
  readonly gap: number;
  urlOf(row: number): string;
  render(row: number, cell: UiObject): void;
  scrollBy(pixels: number): void;
  shiftView(by: number): void;
  setLength(length: number): void;
}

/**
 * The rows of a virtual list, which has cells only for its visible rows. The real length of a row is known when it has
 * been visible once; until then it counts as the usual length.
 *
 * In an endless list, the numbers of cells and lines go on after the last row: with 10 rows, number 12 shows row 2 in
 * the second round. In other lists, numbers and rows are the same.
 */
export class VirtualRows {
  /** Whether the list is endless. */
  isLoop = false;

  /** The present cells, by number. */
  private readonly cells = new Map<number, UiObject>();
  /** Length of each line, with the gap after it. */
  private readonly sizes = new SizeTree();
  /** Size of a cell in its layout. */
  private usual = { width: 0, height: 0 };
  /** Whether cells are being placed: this may resize them, which would call `update` again. */
  private isUpdating = false;

  constructor(
    private readonly list: VirtualList,
    private readonly pool: CellPool,
  ) {}

  /** The cell that shows a row; null if the row isn't visible. */
  get(row: number): UiObject | null {
    if (!this.isLoop) return this.cells.get(row) ?? null;
    for (const [number, cell] of this.cells) {
      if (this.rowOf(number) === row) return cell;
    }
    return null;
  }

  /** The row that a cell shows; -1 if it isn't a cell of this list. */
  indexOf(item: DisplayNode): number {
    for (const [number, cell] of this.cells) {
      if (cell === item) return this.rowOf(number);
    }
    return -1;
  }

  /** Fills all cells again after the data has changed. */
  render(): void {
    const { list } = this;
    if (this.usual.width === 0) {
      const [width, height] = Packages.component(list.urlOf(0))?.size ?? [1, 1];
      this.usual = { width, height };
    }
    for (const [number, cell] of this.cells) {
      const row = this.rowOf(number);
      const canStay = row < list.numItems && this.pool.fits(cell, list.urlOf(row));
      if (!canStay) this.removeCell(number, cell);
    }
    this.update({ renderAll: true });
    const isNew = this.isLoop && list.scrolled === 0;
    if (isNew) list.scrollBy((this.sizes.total * ROUNDS) / 2);
  }

  /** Removes rows at the beginning. The other cells keep their rows, which get lower numbers. */
  dropFirst(rows: number): void {
    const cells = [...this.cells];
    this.cells.clear();
    for (const [number, cell] of cells) {
      if (number < rows) this.pool.release(cell);
      else this.cells.set(number - rows, cell);
    }
    this.sizes.dropFirst(rows);
  }

  /** Adds cells for rows that have become visible, and removes those of other rows. */
  update(options?: { renderAll: boolean }): void {
    const { list, sizes, lines } = this;
    if (this.isUpdating) return;
    this.fitSizes();
    const { scrolled } = list;
    const firstLine = this.lineAt(scrolled);
    const hiddenPart = scrolled - this.startOf(firstLine);
    this.isUpdating = true;
    try {
      this.showLines(scrolled - MARGIN, scrolled + list.viewLength + MARGIN, options?.renderAll ?? false);
    } finally {
      this.isUpdating = false;
    }
    // Lines before the visible ones may have got another length. The list scrolls along, so that nothing moves on the
    // screen.
    const moved = lines > 0 ? this.startOf(firstLine) + hiddenPart - scrolled : 0;
    if (Math.abs(moved) > 0.01) list.shiftView(moved);
    list.setLength(this.isLoop ? sizes.total * ROUNDS : this.lengthOf(lines));
  }

  /** Place and length of a row. */
  spanOf(row: number): { start: number; size: number } {
    const { list, sizes } = this;
    const line = Math.floor(row / this.perLine);
    const start = this.roundAt(list.scrolled) * sizes.total + sizes.startOf(line);
    return { start, size: sizes.sizeOf(line) - list.gap };
  }

  /** Length of the first `maxLines` lines. */
  lengthOf(maxLines: number): number {
    return Math.max(this.sizes.startOf(Math.min(this.lines, maxLines)) - this.list.gap, 0);
  }

  private get perLine(): number {
    return cellsPerLine(this.list, this.usual);
  }

  /** Number of lines, in an endless list of one round. */
  private get lines(): number {
    return Math.ceil(this.list.numItems / this.perLine);
  }

  private fitSizes(): void {
    const { list, usual } = this;
    const length = list.isVertical ? usual.height : usual.width;
    this.sizes.fit(this.lines, list.layout === 'pages' ? list.viewLength : length + list.gap);
  }

  /** Shows all lines between two places, and removes the cells of all others. */
  private showLines(from: number, end: number, renderAll: boolean): void {
    const { list, sizes, lines } = this;
    const shown = new Set<number>();
    let line = this.lineAt(from);
    for (let start = this.startOf(line); lines > 0 && start < end; start = this.startOf(line)) {
      const isOver = this.isLoop ? sizes.total <= 0 : line >= lines;
      if (isOver) break;
      const length = this.showLine(line, start, shown, renderAll);
      // A page always has the same length. A line with only hidden rows takes no space, not even for its gap.
      if (list.layout !== 'pages') sizes.setSize(modulo(line, lines), length > 0 ? length + list.gap : 0);
      line++;
    }
    for (const [number, cell] of this.cells) {
      if (!shown.has(number)) this.removeCell(number, cell);
    }
  }

  /**
   * Places the cells of a line and adds their numbers to `shown`. Returns the line's length; 0 if all rows are hidden.
   */
  private showLine(line: number, start: number, shown: Set<number>, renderAll: boolean): number {
    const { list, perLine } = this;
    let length = 0;
    for (let n = 0; n < perLine; n++) {
      const number = line * perLine + n;
      const row = this.rowOf(number);
      if (row >= list.numItems) break;
      shown.add(number);
      const existing = this.cells.get(number);
      const cell = existing ?? this.pool.take(list.urlOf(row));
      if (!existing) this.cells.set(number, cell);
      if (!existing || renderAll) list.render(row, cell);
      placeCell(list, cell, n, start, this.usual);
      if (cell.visible) length = Math.max(length, list.isVertical ? cell.height : cell.width);
    }
    return length;
  }

  private removeCell(number: number, cell: UiObject): void {
    this.pool.release(cell);
    this.cells.delete(number);
  }

  private rowOf(number: number): number {
    return this.isLoop && this.list.numItems > 0 ? modulo(number, this.list.numItems) : number;
  }

  /** The round of an endless list at a place, from 0; always 0 in other lists. */
  private roundAt(place: number): number {
    return this.isLoop && this.sizes.total > 0 ? Math.floor(place / this.sizes.total) : 0;
  }

  /** Number of the line at a place. */
  private lineAt(place: number): number {
    const round = this.roundAt(place);
    return round * this.lines + this.sizes.rowAt(Math.max(place - round * this.sizes.total, 0));
  }

  private startOf(line: number): number {
    const { lines, sizes } = this;
    const round = this.isLoop && lines > 0 ? Math.floor(line / lines) : 0;
    return round * sizes.total + sizes.startOf(line - round * lines);
  }
}

/** The remainder of a division, which is positive for negative values, too. */
function modulo(value: number, by: number): number {
  return ((value % by) + by) % by;
}
