import { SHARE } from '../align';
import type { ListChild } from '../format';
import type { UiObject } from '../UiObject';

interface Size {
  width: number;
  height: number;
}

/** How the rows of a list are to stand, and in what room. */
export interface Rows extends Size {
  readonly layout: ListChild['layout'];
  readonly runsDown: boolean;
  readonly columns: number;
  readonly rows: number;
  readonly gapX: number;
  readonly gapY: number;
  readonly align: NonNullable<ListChild['align']>;
  readonly valign: NonNullable<ListChild['valign']>;
  readonly scroll: { readonly viewWidth: number; readonly viewHeight: number } | null;
}

/** Places all rows of a list one after the other; hidden ones take no room. Gives the size of the whole. */
export function arrangeAll(list: Rows, cells: readonly UiObject[]): Size {
  const shown = cells.filter((cell) => cell.visible);
  const view = viewOf(list);
  const size = list.layout === 'pages' ? arrangePages(list, shown, view) : arrangeLines(list, shown, view);
  const byX = Math.max(Math.round((view.width - size.width) * SHARE[list.align]), 0);
  const byY = Math.max(Math.round((view.height - size.height) * SHARE[list.valign]), 0);
  if (byX > 0 || byY > 0) for (const cell of shown) cell.setXY(cell.x + byX, cell.y + byY);
  return size;
}

function arrangeLines(list: Rows, shown: readonly UiObject[], view: Size): Size {
  const { layout, gapX, gapY } = list;
  const down = list.runsDown;
  const room = layout === 'column' || layout === 'row' ? 0 : down ? view.width : view.height;
  const most = layout === 'grid' ? list.columns : layout === 'grid-down' ? list.rows : 1;
  const [gapAcross, gapAlong] = down ? [gapX, gapY] : [gapY, gapX];
  let along = 0;
  let across = 0;
  let inLine = 0;
  let thickest = 0;
  let widest = 0;
  for (const cell of shown) {
    const breadth = down ? cell.width : cell.height;
    const full = most > 0 ? inLine >= most : across + breadth > room + 0.5;
    if (inLine > 0 && full) {
      along += thickest + gapAlong;
      across = inLine = thickest = 0;
    }
    cell.setXY(down ? across : along, down ? along : across);
    widest = Math.max(widest, across + breadth);
    across += breadth + gapAcross;
    thickest = Math.max(thickest, down ? cell.height : cell.width);
    inLine++;
  }
  const length = along + thickest;
  return down ? { width: widest, height: length } : { width: length, height: widest };
}

function arrangePages(list: Rows, shown: readonly UiObject[], view: Size): Size {
  const { gapX, gapY } = list;
  const [first] = shown;
  if (!first) return { width: 0, height: 0 };
  const { columns, rows } = pageGrid(list, first, view);
  for (const [i, cell] of shown.entries()) {
    const n = i % (columns * rows);
    const page = Math.floor(i / (columns * rows));
    cell.setXY(
      page * view.width + (n % columns) * (first.width + gapX),
      Math.floor(n / columns) * (first.height + gapY),
    );
  }
  return { width: Math.ceil(shown.length / (columns * rows)) * view.width, height: view.height };
}

function pageGrid(list: Rows, cell: Size, view: Size): { columns: number; rows: number } {
  return {
    columns: list.columns || fitting(view.width, cell.width, list.gapX),
    rows: list.rows || fitting(view.height, cell.height, list.gapY),
  };
}

function fitting(room: number, size: number, gap: number): number {
  return Math.max(Math.floor((room + gap) / Math.max(size + gap, 1)), 1);
}

/** How many cells of that size stand side by side across the list's direction, or on a page. */
export function cellsPerLine(list: Rows, cell: Size): number {
  const { columns, rows } = pageGrid(list, cell, viewOf(list));
  return { column: 1, row: 1, grid: columns, 'grid-down': rows, pages: columns * rows }[list.layout];
}

function viewOf(list: Rows): Size {
  return { width: list.scroll?.viewWidth ?? list.width, height: list.scroll?.viewHeight ?? list.height };
}

/** Places the cell with the number `n` of a line that starts at `start`, in a virtual list. */
export function placeCell(list: Rows, cell: UiObject, n: number, start: number, usual: Size): void {
  const { gapX, gapY, layout } = list;
  switch (layout) {
    case 'grid':
      cell.setXY(n * (usual.width + gapX), start);
      break;
    case 'grid-down':
      cell.setXY(start, n * (usual.height + gapY));
      break;
    case 'pages': {
      const { columns } = pageGrid(list, usual, viewOf(list));
      cell.setXY(
        start + (n % columns) * (usual.width + gapX),
        Math.floor(n / columns) * (usual.height + gapY),
      );
      break;
    }
    case 'row':
      cell.setXY(start, 0);
      break;
    default:
      cell.setXY(0, start);
  }
}
