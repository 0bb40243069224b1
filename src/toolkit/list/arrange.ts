import { SPACE_BEFORE } from '../align';
import type { ListChild } from '../format';
import type { UiObject } from '../UiObject';

interface Size {
  width: number;
  height: number;
}

/** What the functions here need to know about a list. */
export interface RowLayout extends Size {
  readonly layout: ListChild['layout'];
  /** Whether the list grows downwards, not to the right. */
  readonly isVertical: boolean;
  /** Number of columns; 0 for as many as fit. */
  readonly columns: number;
  readonly rows: number;
  readonly gapX: number;
  readonly gapY: number;
  readonly align: NonNullable<ListChild['align']>;
  readonly valign: NonNullable<ListChild['valign']>;
  readonly scroll: { readonly viewWidth: number; readonly viewHeight: number } | null;
}

/**
 * Places all cells of a list one after the other. Hidden cells take no space. Returns the size of all cells together.
 */
export function arrangeAll(list: RowLayout, cells: readonly UiObject[]): Size {
  const shown = cells.filter((cell) => cell.visible);
  const view = viewOf(list);
  const size = list.layout === 'pages' ? arrangePages(list, shown, view) : arrangeLines(list, shown, view);
  const byX = Math.max(Math.round((view.width - size.width) * SPACE_BEFORE[list.align]), 0);
  const byY = Math.max(Math.round((view.height - size.height) * SPACE_BEFORE[list.valign]), 0);
  if (byX > 0 || byY > 0) {
    for (const cell of shown) cell.setXY(cell.x + byX, cell.y + byY);
  }
  return size;
}

/** How many cells stand beside each other in a line; 0 for as many as fit. */
function cellsInLine(list: RowLayout): number {
  if (list.layout === 'grid') return list.columns;
  return list.layout === 'grid-down' ? list.rows : 1;
}

/**
 * Fills line after line. In a vertical list the lines are rows below each other, otherwise columns beside each other.
 * "Along" is the list's direction, "across" the direction of a line.
 */
function arrangeLines(list: RowLayout, shown: readonly UiObject[], view: Size): Size {
  const { isVertical } = list;
  const cellsPerLine = cellsInLine(list);
  const lineLength = isVertical ? view.width : view.height;
  const gapAcross = isVertical ? list.gapX : list.gapY;
  const gapAlong = isVertical ? list.gapY : list.gapX;
  let along = 0;
  let across = 0;
  let cellsInThisLine = 0;
  let thickness = 0;
  let longestLine = 0;
  for (const cell of shown) {
    const length = isVertical ? cell.width : cell.height;
    const isFull = cellsPerLine > 0 ? cellsInThisLine >= cellsPerLine : across + length > lineLength + 0.5;
    if (isFull && cellsInThisLine > 0) {
      along += thickness + gapAlong;
      across = 0;
      cellsInThisLine = 0;
      thickness = 0;
    }
    if (isVertical) cell.setXY(across, along);
    else cell.setXY(along, across);
    longestLine = Math.max(longestLine, across + length);
    across += length + gapAcross;
    thickness = Math.max(thickness, isVertical ? cell.height : cell.width);
    cellsInThisLine++;
  }
  const end = along + thickness;
  return isVertical ? { width: longestLine, height: end } : { width: end, height: longestLine };
}

/** Places the cells on pages beside each other. Each page is as large as the visible part of the list. */
function arrangePages(list: RowLayout, shown: readonly UiObject[], view: Size): Size {
  const [first] = shown;
  if (!first) return { width: 0, height: 0 };
  const { columns, rows } = pageGrid(list, first, view);
  const cellsPerPage = columns * rows;
  for (const [i, cell] of shown.entries()) {
    const page = Math.floor(i / cellsPerPage);
    const place = i % cellsPerPage;
    const x = (place % columns) * (first.width + list.gapX);
    const y = Math.floor(place / columns) * (first.height + list.gapY);
    cell.setXY(page * view.width + x, y);
  }
  return { width: Math.ceil(shown.length / cellsPerPage) * view.width, height: view.height };
}

/** How many columns and rows of cells are on a page. */
function pageGrid(list: RowLayout, cell: Size, view: Size): { columns: number; rows: number } {
  return {
    columns: list.columns || countFitting(view.width, cell.width, list.gapX),
    rows: list.rows || countFitting(view.height, cell.height, list.gapY),
  };
}

function countFitting(space: number, size: number, gap: number): number {
  return Math.max(Math.floor((space + gap) / Math.max(size + gap, 1)), 1);
}

/** How many cells of this size are in a line of a list, or on a page. */
export function cellsPerLine(list: RowLayout, cell: Size): number {
  const { columns, rows } = pageGrid(list, cell, viewOf(list));
  return { column: 1, row: 1, grid: columns, 'grid-down': rows, pages: columns * rows }[list.layout];
}

function viewOf(list: RowLayout): Size {
  return { width: list.scroll?.viewWidth ?? list.width, height: list.scroll?.viewHeight ?? list.height };
}

/**
 * Places one cell of a virtual list. `n` is its number in its line, `start` the place of the line, `usual` a cell's
 * size.
 */
export function placeCell(list: RowLayout, cell: UiObject, n: number, start: number, usual: Size): void {
  const stepX = usual.width + list.gapX;
  const stepY = usual.height + list.gapY;
  switch (list.layout) {
    case 'grid':
      cell.setXY(n * stepX, start);
      break;
    case 'grid-down':
      cell.setXY(start, n * stepY);
      break;
    case 'pages': {
      const { columns } = pageGrid(list, usual, viewOf(list));
      cell.setXY(start + (n % columns) * stepX, Math.floor(n / columns) * stepY);
      break;
    }
    case 'row':
      cell.setXY(start, 0);
      break;
    default:
      cell.setXY(0, start);
  }
}
