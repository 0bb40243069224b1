import type { DisplayNode, PointerInfo } from '../../engine';
import { Component } from '../Component';
import type { Controller } from '../Controller';
import { childKinds } from '../childKinds';
import type { ListChild } from '../format';
import { Packages } from '../Packages';
import type { BuildContext, ClassMap, UiObject } from '../UiObject';
import { arrangeAll, placeCell } from './arrange';
import { ScrollBar } from './ScrollBar';
import { Selection } from './Selection';
import { SizeTree } from './SizeTree';

/** A click on a row: comes after the selection has changed. */
export interface ItemClick {
  item: UiObject;
  index: number;
  stageX: number;
  stageY: number;
}

export type ItemRenderer = (index: number, item: UiObject) => void;
export type SelectMode = NonNullable<ListChild['select']>;

/** How far beyond its edges a virtual list has cells ready. */
const AHEAD = 20;
/** Rounds an endless list has; it starts in the middle of them. */
const LOOPS = 2000;

/**
 * Rows of one component, filled by `itemRenderer`. Setting `numItems` renders at once and in order; a
 * virtual list has cells only for what is seen and reuses them.
 */
export class List extends Component {
  itemRenderer: ItemRenderer | null = null;
  /** Address of the component of one row, when rows differ. */
  itemProvider: ((index: number) => string) | null = null;
  defaultItem = '';
  layout: ListChild['layout'] = 'column';
  columns = 0;
  rows = 0;
  gapX = 0;
  gapY = 0;
  align: NonNullable<ListChild['align']> = 'left';
  valign: NonNullable<ListChild['valign']> = 'top';

  private count = 0;
  private isVirtual = false;
  private isLoop = false;
  private classes: ClassMap | undefined;
  private readonly chosen = new Selection(this);
  private readonly sizes = new SizeTree();
  private readonly cells = new Map<number, UiObject>();
  private readonly spare = new Map<string, UiObject[]>();
  private usual = { width: 0, height: 0 };
  private arranging = false;
  private bar: Component | null = null;

  constructor() {
    super();
    this.listen('click', this, this.onItemClick);
    this.listen('scroll', this, () => this.showSeen());
  }

  /** Rows along which the list runs are placed below one another. */
  get runsDown(): boolean {
    return this.layout === 'column' || this.layout === 'grid';
  }

  get numItems(): number {
    return this.count;
  }

  /** Renders that many rows, also when the number is the same. */
  set numItems(value: number) {
    this.count = Math.max(Math.trunc(value) || 0, 0);
    this.chosen.limit(this.count);
    if (this.isVirtual) this.renderSeen();
    else this.renderAll();
  }

  /** Builds cells only for the rows that are seen. */
  setVirtual(): void {
    this.isVirtual = true;
  }

  /** After the last row comes the first again. */
  setLoop(): void {
    this.isVirtual = true;
    this.isLoop = true;
  }

  get virtual(): boolean {
    return this.isVirtual;
  }

  /** Renders the rows that are there anew. */
  refresh(): void {
    this.numItems = this.count;
  }

  get selectMode(): SelectMode {
    return this.chosen.mode;
  }

  set selectMode(mode: SelectMode) {
    this.chosen.mode = mode;
  }

  /** The selected row, −1 for none. Setting it raises no click. */
  get selectedIndex(): number {
    return this.chosen.first;
  }

  set selectedIndex(index: number) {
    this.chosen.set(index >= 0 && index < this.count ? [index] : []);
  }

  get selection(): number[] {
    return this.chosen.all;
  }

  set selection(indexes: readonly number[]) {
    this.chosen.set(indexes);
  }

  clearSelection(): void {
    this.chosen.set([]);
  }

  /** The controller whose page follows the selection. */
  followBy(controller: Controller): void {
    this.chosen.tieTo(controller);
  }

  /** The cell that shows a row now, if any. */
  getItem(index: number): UiObject | null {
    return (this.isVirtual ? this.cells.get(index) : this.placed[index]) ?? null;
  }

  /** The row that a cell shows; −1 when it is none of this list's. */
  indexOf(item: DisplayNode): number {
    if (!this.isVirtual) return this.placed.indexOf(item as UiObject);
    for (const [index, cell] of this.cells) if (cell === item) return this.wrap(index);
    return -1;
  }

  childIndexToItemIndex(index: number): number {
    const child = this.placed[index];
    return child ? this.indexOf(child) : -1;
  }

  itemIndexToChildIndex(index: number): number {
    const item = this.getItem(index);
    return item ? this.placed.indexOf(item) : -1;
  }

  /** Brings a row into view, as the first one if wished. */
  scrollTo(index: number, animated = false, first = false): void {
    const { scroll } = this;
    if (!scroll || index < 0 || index >= this.count) return;
    const { start, size } = this.spanOf(index);
    const view = this.runsDown ? scroll.viewHeight : scroll.viewWidth;
    const at = this.runsDown ? scroll.y : scroll.x;
    let to = at;
    if (first || start < at) to = start;
    else if (start + size > at + view) to = start + size - view;
    scroll.scrollTo(this.runsDown ? scroll.x : to, this.runsDown ? to : scroll.y, animated);
  }

  scrollBy(pixels: number, animated = false): void {
    this.scroll?.scrollBy(this.runsDown ? 0 : pixels, this.runsDown ? pixels : 0, animated);
  }

  scrollToTop(animated = false): void {
    this.scroll?.scrollTo(0, 0, animated);
  }

  scrollToBottom(animated = false): void {
    this.scroll?.scrollToEnd(animated);
  }

  get atEnd(): boolean {
    return this.scroll?.atEnd ?? true;
  }

  get scrollable(): boolean {
    return this.scroll?.enabled ?? false;
  }

  set scrollable(value: boolean) {
    if (this.scroll) this.scroll.enabled = value;
  }

  /** Makes the list as long as its rows, up to that many of them; beyond, it scrolls. */
  resizeToFit(maxRows = Infinity, minSize = 0): void {
    const rows = Math.min(this.count, maxRows);
    const last = rows > 0 ? this.spanOf(rows - 1) : { start: 0, size: 0 };
    const length = Math.max(last.start + last.size, minSize);
    if (this.runsDown) this.height = length + this.height - (this.scroll?.viewHeight ?? this.height);
    else this.width = length + this.width - (this.scroll?.viewWidth ?? this.width);
    if (this.isVirtual) this.showSeen();
  }

  /** A cell changed its size or visibility. */
  arrange(): void {
    if (this.arranging) return;
    if (this.isVirtual) this.showSeen();
    else this.arrangeRows();
  }

  take(def: ListChild, context: BuildContext): void {
    this.classes = context.classes;
    this.defaultItem = def.item;
    this.layout = def.layout;
    this.columns = def.columns ?? 0;
    this.rows = def.rows ?? 0;
    [this.gapX, this.gapY] = def.gap;
    this.align = def.align ?? 'left';
    this.valign = def.valign ?? 'top';
    this.selectMode = def.select ?? 'single';
    const across = def.scroll === 'horizontal' || def.scroll === 'both';
    this.clipContent({
      vertical: def.scroll === 'vertical' || def.scroll === 'both',
      horizontal: across,
      margin: def.margin,
      paged: def.layout === 'pages',
    });
    if (def.bar) this.addBar(def.bar);
    if (def.virtual) this.setVirtual();
    if (def.loop) this.setLoop();
    if (def.controller) {
      const controller = context.controller(def.controller);
      if (controller) this.followBy(controller);
    }
    for (const given of def.items ?? []) {
      const cell = Packages.create(given.src ?? def.item, context.classes) as UiObject | null;
      if (!cell) continue;
      cell.name = given.name ?? '';
      if (given.title) cell.text = given.title;
      if (given.icon) cell.icon = given.icon;
      this.adopt(cell);
      this.count++;
    }
  }

  protected override onResized(byX: number, byY: number): void {
    super.onResized(byX, byY);
    if (this.count > 0) this.arrange();
  }

  private addBar(url: string): void {
    const bar = Packages.create(url);
    if (!(bar instanceof Component) || !this.scroll) return;
    this.bar = bar;
    this.addBeside(bar);
    this.scroll.attachBar(new ScrollBar(bar));
    this.placeBar();
  }

  private placeBar(): void {
    const { bar } = this;
    if (!bar) return;
    if (this.runsDown) {
      bar.setXY(this.width - bar.width, 0);
      bar.height = this.height;
    } else {
      bar.setXY(0, this.height - bar.height);
      bar.width = this.width;
    }
  }

  private get placed(): readonly UiObject[] {
    return this.content.children as UiObject[];
  }

  private urlOf(index: number): string {
    return this.itemProvider?.(index) ?? this.defaultItem;
  }

  private makeCell(url: string): UiObject {
    const kept = this.spare.get(url)?.pop();
    if (kept) return kept;
    const cell = Packages.create(url, this.classes) ?? new Component();
    cell.data = undefined;
    sourceOf.set(cell, url);
    this.adopt(cell);
    return cell;
  }

  private adopt(cell: UiObject): void {
    cell.arranger = this;
    this.addChild(cell);
  }

  private release(cell: UiObject): void {
    const url = sourceOf.get(cell) ?? '';
    this.removeChild(cell);
    const kept = this.spare.get(url);
    if (kept) kept.push(cell);
    else this.spare.set(url, [cell]);
  }

  private renderAll(): void {
    this.arranging = true;
    const cells = [...this.placed];
    for (const cell of cells.splice(this.count)) this.release(cell);
    for (let i = 0; i < this.count; i++) {
      const url = this.urlOf(i);
      let cell = cells[i];
      if (cell && sourceOf.has(cell) && sourceOf.get(cell) !== url) {
        this.release(cell);
        cell = this.makeCell(url);
        this.addChildAt(cell, i);
      } else if (!cell) {
        cell = this.makeCell(url);
        if (cell.parent !== this.content) this.addChild(cell);
      }
      this.render(i, cell);
    }
    this.arranging = false;
    this.arrangeRows();
  }

  private render(index: number, cell: UiObject): void {
    this.chosen.show(index, cell);
    this.itemRenderer?.(index, cell);
  }

  private arrangeRows(): void {
    this.arranging = true;
    const size = arrangeAll(this, this.placed);
    this.arranging = false;
    this.scroll?.setContentSize(size.width, size.height);
    this.placeBar();
  }

  /** Cells in one line across the direction of the list. */
  private get perLine(): number {
    const { scroll, usual } = this;
    const across = (view: number, size: number, gap: number) =>
      Math.max(Math.floor((view + gap) / Math.max(size + gap, 1)), 1);
    switch (this.layout) {
      case 'grid':
        return this.columns || across(scroll?.viewWidth ?? this.width, usual.width, this.gapX);
      case 'grid-down':
        return this.rows || across(scroll?.viewHeight ?? this.height, usual.height, this.gapY);
      case 'pages':
        return (
          (this.columns || across(scroll?.viewWidth ?? this.width, usual.width, this.gapX)) *
          (this.rows || across(scroll?.viewHeight ?? this.height, usual.height, this.gapY))
        );
      default:
        return 1;
    }
  }

  private renderSeen(): void {
    if (this.usual.width === 0) {
      const def = Packages.component(this.urlOf(0));
      this.usual = { width: def?.size[0] ?? 1, height: def?.size[1] ?? 1 };
    }
    const gap = this.runsDown ? this.gapY : this.gapX;
    const line =
      this.layout === 'pages'
        ? (this.scroll?.viewWidth ?? 1)
        : this.runsDown
          ? this.usual.height
          : this.usual.width;
    this.sizes.reset(Math.ceil(this.count / this.perLine), line + (this.layout === 'pages' ? 0 : gap));
    // Every cell is filled anew, since all data may have changed.
    for (const [index, cell] of this.cells) {
      if (this.wrap(index) < this.count && sourceOf.get(cell) === this.urlOf(this.wrap(index))) continue;
      this.release(cell);
      this.cells.delete(index);
    }
    this.showSeen(true);
    if (this.isLoop && this.scroll && this.scroll.x + this.scroll.y === 0) {
      this.scrollBy((this.sizes.total * LOOPS) / 2);
    }
  }

  /** Has a cell for every row that is seen, and for no other. */
  private showSeen(renderAgain = false): void {
    const { scroll, sizes, count } = this;
    if (!this.isVirtual || !scroll || this.arranging) return;
    this.arranging = true;
    const perLine = this.perLine;
    const view = this.runsDown ? scroll.viewHeight : scroll.viewWidth;
    const from = (this.runsDown ? scroll.y : scroll.x) - AHEAD;
    const end = from + view + AHEAD * 2;
    const lines = Math.ceil(count / perLine);
    const seen = new Set<number>();
    let line = this.isLoop ? Math.floor(from / Math.max(sizes.total, 1)) * lines : 0;
    const shift = this.isLoop ? Math.floor(from / Math.max(sizes.total, 1)) * sizes.total : 0;
    line += count > 0 ? sizes.rowAt(Math.max(from - shift, 0)) : 0;
    for (let start = this.startOfLine(line, lines); count > 0 && start < end; line++) {
      if (!this.isLoop && line >= lines) break;
      let longest = 0;
      for (let n = 0; n < perLine; n++) {
        const index = line * perLine + n;
        const row = this.wrap(index);
        if (row >= count || (!this.isLoop && index >= count)) break;
        seen.add(index);
        const had = this.cells.get(index);
        const cell = had ?? this.takeCell(index, row);
        if (!had || renderAgain) this.render(row, cell);
        placeCell(this, cell, n, start, this.usual);
        longest = Math.max(longest, this.runsDown ? cell.height : cell.width);
      }
      if (this.layout !== 'pages') {
        sizes.setSize(((line % lines) + lines) % lines, longest + (this.runsDown ? this.gapY : this.gapX));
      }
      start = this.startOfLine(line + 1, lines);
    }
    for (const [index, cell] of this.cells) {
      if (seen.has(index)) continue;
      this.release(cell);
      this.cells.delete(index);
    }
    this.arranging = false;
    const length = this.isLoop
      ? sizes.total * LOOPS
      : Math.max(sizes.total - (this.layout === 'pages' ? 0 : this.runsDown ? this.gapY : this.gapX), 0);
    if (this.runsDown) scroll.setContentSize(scroll.viewWidth, length);
    else scroll.setContentSize(length, scroll.viewHeight);
    this.placeBar();
  }

  private startOfLine(line: number, lines: number): number {
    const round = Math.floor(line / lines);
    return round * this.sizes.total + this.sizes.startOf(line - round * lines);
  }

  private takeCell(index: number, row: number): UiObject {
    const cell = this.makeCell(this.urlOf(row));
    if (cell.parent !== this.content) this.addChild(cell);
    this.cells.set(index, cell);
    return cell;
  }

  /** The row behind a cell's number; only an endless list has numbers beyond its rows. */
  private wrap(index: number): number {
    return this.isLoop && this.count > 0 ? ((index % this.count) + this.count) % this.count : index;
  }

  private spanOf(index: number): { start: number; size: number } {
    if (this.isVirtual) {
      const line = Math.floor(index / this.perLine);
      const gap = this.layout === 'pages' ? 0 : this.runsDown ? this.gapY : this.gapX;
      return { start: this.sizes.startOf(line), size: this.sizes.sizeOf(line) - gap };
    }
    const cell = this.getItem(index);
    if (!cell) return { start: 0, size: 0 };
    return this.runsDown ? { start: cell.y, size: cell.height } : { start: cell.x, size: cell.width };
  }

  private onItemClick(info: PointerInfo): void {
    let node: DisplayNode | null = info.target;
    while (node && node.parent !== this.content) node = node.parent;
    const index = node ? this.indexOf(node) : -1;
    if (!node || index < 0) return;
    this.chosen.click(index);
    const { stageX, stageY } = info;
    this.raise('clickItem', { item: node as UiObject, index, stageX, stageY } satisfies ItemClick);
  }
}

/** The address each cell was built from. */
const sourceOf = new WeakMap<DisplayNode, string>();

childKinds.list = (def, context) => {
  const list = new List();
  list.take(def, context);
  return list;
};
