import type { DisplayNode } from '../../engine';
import { Packages } from '../Packages';
import type { UiObject } from '../UiObject';
import { cellsPerLine, placeCell, type Rows } from './arrange';
import type { CellPool } from './CellPool';
import { SizeTree } from './SizeTree';

/** How far beyond the list's edges cells are ready. */
const AHEAD = 20;
/** Rounds an endless list has; it starts in the middle of them. */
const LOOPS = 2000;

/** The list around the rows. */
interface RowsInView extends Rows {
  readonly numItems: number;
  /** How far the list is scrolled, how much of it is seen, and the room between two lines. */
  readonly scrolled: number;
  readonly viewLength: number;
  readonly gap: number;
  urlOf(row: number): string;
  render(row: number, cell: UiObject): void;
  scrollBy(pixels: number): void;
  shiftView(by: number): void;
  setLength(length: number): void;
}

/**
 * The rows of a virtual list: cells exist only for those that are seen. The length of a row is known once
 * it has been seen, and taken for the usual one until then.
 */
export class VirtualRows {
  /** After the last row comes the first again. */
  isLoop = false;

  /** By number; only an endless list has numbers beyond its rows. */
  private readonly cells = new Map<number, UiObject>();
  private readonly sizes = new SizeTree();
  private usual = { width: 0, height: 0 };
  private busy = false;

  constructor(
    private readonly list: RowsInView,
    private readonly pool: CellPool,
  ) {}

  /** The cell that shows a row now. */
  get(row: number): UiObject | null {
    if (!this.isLoop) return this.cells.get(row) ?? null;
    for (const [number, cell] of this.cells) if (this.rowOf(number) === row) return cell;
    return null;
  }

  indexOf(item: DisplayNode): number {
    for (const [number, cell] of this.cells) if (cell === item) return this.rowOf(number);
    return -1;
  }

  /** Fills every cell anew, since all data may have changed. */
  render(): void {
    const { list } = this;
    if (this.usual.width === 0) {
      const [width, height] = Packages.component(list.urlOf(0))?.size ?? [1, 1];
      this.usual = { width, height };
    }
    for (const [number, cell] of this.cells) {
      const row = this.rowOf(number);
      if (row >= list.numItems || !this.pool.fits(cell, list.urlOf(row))) this.drop(number, cell);
    }
    this.update(true);
    if (this.isLoop && list.scrolled === 0) list.scrollBy((this.sizes.total * LOOPS) / 2);
  }

  dropFirst(rows: number): void {
    const cells = [...this.cells];
    this.cells.clear();
    for (const [number, cell] of cells) {
      if (number < rows) this.pool.release(cell);
      else this.cells.set(number - rows, cell);
    }
    this.sizes.dropFirst(rows);
  }

  /** Has a cell for every row that is seen, and for no other. */
  update(renderAgain = false): void {
    const { list, sizes, lines } = this;
    if (this.busy) return;
    this.fitSizes();
    const { scrolled } = list;
    const anchor = this.lineAt(scrolled);
    const beyond = scrolled - this.startOf(anchor);
    this.busy = true;
    try {
      this.showLines(scrolled - AHEAD, scrolled + list.viewLength + AHEAD, renderAgain);
    } finally {
      this.busy = false;
    }
    // What is seen stays where it is when rows before it turn out longer or shorter.
    const moved = lines > 0 ? this.startOf(anchor) + beyond - scrolled : 0;
    if (Math.abs(moved) > 0.01) list.shiftView(moved);
    list.setLength(this.isLoop ? sizes.total * LOOPS : this.lengthOf(lines));
  }

  spanOf(row: number): { start: number; size: number } {
    const { list, sizes } = this;
    const line = Math.floor(row / this.perLine);
    const start = this.roundAt(list.scrolled) * sizes.total + sizes.startOf(line);
    return { start, size: sizes.sizeOf(line) - list.gap };
  }

  /** Length of the first lines. */
  lengthOf(most: number): number {
    return Math.max(this.sizes.startOf(Math.min(this.lines, most)) - this.list.gap, 0);
  }

  private get perLine(): number {
    return cellsPerLine(this.list, this.usual);
  }

  private get lines(): number {
    return Math.ceil(this.list.numItems / this.perLine);
  }

  private fitSizes(): void {
    const { list, usual } = this;
    const length = list.runsDown ? usual.height : usual.width;
    this.sizes.fit(this.lines, list.layout === 'pages' ? list.viewLength : length + list.gap);
  }

  private showLines(from: number, end: number, renderAgain: boolean): void {
    const { list, sizes, lines } = this;
    const seen = new Set<number>();
    let line = this.lineAt(from);
    for (let start = this.startOf(line); lines > 0 && start < end; start = this.startOf(line)) {
      if (this.isLoop ? sizes.total <= 0 : line >= lines) break;
      const length = this.showLine(line, start, seen, renderAgain);
      if (list.layout !== 'pages') sizes.setSize(modulo(line, lines), length > 0 ? length + list.gap : 0);
      line++;
    }
    for (const [number, cell] of this.cells) if (!seen.has(number)) this.drop(number, cell);
  }

  /** Places the cells of one line and gives its length, 0 when all are hidden. */
  private showLine(line: number, start: number, seen: Set<number>, renderAgain: boolean): number {
    const { list, perLine } = this;
    let longest = 0;
    for (let n = 0; n < perLine; n++) {
      const number = line * perLine + n;
      const row = this.rowOf(number);
      if (row >= list.numItems) break;
      seen.add(number);
      let cell = this.cells.get(number);
      const isNew = !cell;
      if (!cell) this.cells.set(number, (cell = this.pool.take(list.urlOf(row))));
      if (isNew || renderAgain) list.render(row, cell);
      placeCell(list, cell, n, start, this.usual);
      if (cell.visible) longest = Math.max(longest, list.runsDown ? cell.height : cell.width);
    }
    return longest;
  }

  private drop(number: number, cell: UiObject): void {
    this.pool.release(cell);
    this.cells.delete(number);
  }

  private rowOf(number: number): number {
    return this.isLoop && this.list.numItems > 0 ? modulo(number, this.list.numItems) : number;
  }

  /** How often an endless list has gone round at a place. */
  private roundAt(place: number): number {
    return this.isLoop && this.sizes.total > 0 ? Math.floor(place / this.sizes.total) : 0;
  }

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

function modulo(value: number, by: number): number {
  return ((value % by) + by) % by;
}
