import type { DisplayNode, PointerInfo } from '../../engine';
import { Component } from '../Component';
import type { Controller } from '../Controller';
import { childKinds } from '../childKinds';
import type { ListChild } from '../format';
import { Packages } from '../Packages';
import type { BuildContext, UiObject } from '../UiObject';
import { arrangeAll } from './arrange';
import { CellPool } from './CellPool';
import { ScrollBar } from './ScrollBar';
import { Selection, type SelectMode } from './Selection';
import { VirtualRows } from './VirtualRows';

/** A click on a row: comes after the selection has changed. */
export interface ItemClick {
  item: UiObject;
  index: number;
  stageX: number;
  stageY: number;
}

type ItemRenderer = (index: number, item: UiObject) => void;

/** How often a list that learns its rows' lengths while it grows is fitted to them. */
const MOST_FITS = 50;

/**
 * Rows of one component, filled by `itemRenderer`. Setting `numItems` renders at once and in order; a
 * virtual list has cells only for what is seen and reuses them.
 */
export class List extends Component {
  itemRenderer: ItemRenderer | null = null;
  /** What `this` is in the renderer. */
  renderOwner: object | null = null;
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
  private readonly chosen = new Selection((row) => this.getItem(row));
  private readonly pool = new CellPool(this);
  /** Present in virtual lists only. */
  private seen: VirtualRows | null = null;
  private arranging = false;
  private bar: Component | null = null;

  constructor() {
    super();
    this.listen('click', this, this.onItemClick);
    this.listen('scroll', this, () => this.seen?.update());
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
    if (this.seen) this.seen.render();
    else this.renderAll();
  }

  /** Builds cells only for the rows that are seen. */
  setVirtual(): void {
    if (this.seen) return;
    for (const cell of [...this.placed]) this.pool.release(cell);
    this.seen = new VirtualRows(this, this.pool);
  }

  /** After the last row comes the first again. */
  setLoop(): void {
    this.setVirtual();
    if (this.seen) this.seen.isLoop = true;
  }

  /** The first rows of a column have gone from its data: what is seen of the others stays in its place. */
  dropFirst(rows: number): void {
    const { start } = this.spanOf(rows);
    this.count -= rows;
    this.seen?.dropFirst(rows);
    this.selection = this.selection.map((row) => row - rows);
    this.shiftView(-Math.min(start, this.scrolled));
    this.refresh();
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
    this.chosen.set(indexes.filter((index) => index >= 0 && index < this.count));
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
    return this.seen ? this.seen.get(index) : (this.placed[index] ?? null);
  }

  /** The row that a cell shows; −1 when it is none of this list's. */
  indexOf(item: DisplayNode): number {
    return this.seen ? this.seen.indexOf(item) : this.placed.indexOf(item as UiObject);
  }

  childIndexToItemIndex(index: number): number {
    const child = this.placed[index];
    return child ? this.indexOf(child) : -1;
  }

  /** Brings a row into view, as the first one if wished. */
  scrollTo(index: number, animated = false, first = false): void {
    const { scroll } = this;
    if (!scroll || index < 0 || index >= this.count) return;
    // Rows that come into view may turn out longer than they were taken for: then the aim is taken again.
    for (let tries = 0; tries < 10; tries++) {
      const to = this.aimAt(index, first);
      if (to === (animated ? this.restsAt : this.scrolled)) return;
      const [x, y] = this.runsDown ? [scroll.x, to] : [to, scroll.y];
      scroll.scrollTo(x, y, animated, () => this.scrollTo(index, false, first));
      if (animated) return;
    }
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

  /** Makes the list as long as its rows, up to that many lines of them; beyond, it scrolls. */
  resizeToFit(maxRows = Infinity, minSize = 0): void {
    const border = this.runsDown
      ? this.height - (this.scroll?.viewHeight ?? this.height)
      : this.width - (this.scroll?.viewWidth ?? this.width);
    // A virtual list learns the true lengths of its rows only as it grows.
    for (let tries = 0; tries < MOST_FITS; tries++) {
      const length = Math.max(this.lengthOf(maxRows), minSize) + border;
      if (length === (this.runsDown ? this.height : this.width)) return;
      if (this.runsDown) this.height = length;
      else this.width = length;
    }
  }

  /** A cell changed its size or visibility. */
  arrange(): void {
    if (this.arranging) return;
    if (this.seen) this.seen.update();
    else this.arrangeRows();
  }

  /** How far the list is scrolled in its direction. */
  get scrolled(): number {
    return (this.runsDown ? this.scroll?.y : this.scroll?.x) ?? 0;
  }

  /** Where it comes to rest, if it glides. */
  get restsAt(): number {
    return (this.runsDown ? this.scroll?.restY : this.scroll?.restX) ?? 0;
  }

  /** Length of the part that is seen. */
  get viewLength(): number {
    const { scroll } = this;
    return this.runsDown ? (scroll?.viewHeight ?? this.height) : (scroll?.viewWidth ?? this.width);
  }

  /** Room between two lines. */
  get gap(): number {
    return this.layout === 'pages' ? 0 : this.runsDown ? this.gapY : this.gapX;
  }

  /** Address of the component that shows a row. */
  urlOf(index: number): string {
    return this.itemProvider?.(index) ?? this.defaultItem;
  }

  render(index: number, cell: UiObject): void {
    this.chosen.show(index, cell);
    this.itemRenderer?.call(this.renderOwner, index, cell);
  }

  /** Moves the view along with rows that have moved. */
  shiftView(by: number): void {
    this.scroll?.shift(this.runsDown ? 0 : by, this.runsDown ? by : 0);
  }

  /** How long all rows are together. */
  setLength(length: number): void {
    const { scroll } = this;
    if (this.runsDown) scroll?.setContentSize(scroll.viewWidth, length);
    else scroll?.setContentSize(length, scroll.viewHeight);
    this.placeBar();
  }

  /** Between and below its rows a list is there for the pointer only while it has something to scroll. */
  override containsLocal(x: number, y: number): boolean {
    const { scroll } = this;
    return (!scroll || scroll.maxX > 0 || scroll.maxY > 0) && super.containsLocal(x, y);
  }

  take(def: ListChild, context: BuildContext): void {
    this.pool.classes = context.classes;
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
      this.pool.adopt(cell);
      this.count++;
    }
  }

  override dispose(): void {
    this.pool.dispose();
    super.dispose();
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

  private renderAll(): void {
    const { pool } = this;
    this.arranging = true;
    try {
      const cells = [...this.placed];
      for (const cell of cells.splice(this.count)) pool.release(cell);
      for (let i = 0; i < this.count; i++) {
        const url = this.urlOf(i);
        let cell = cells[i];
        if (!cell || !pool.fits(cell, url)) {
          if (cell) pool.release(cell);
          cell = pool.take(url);
          this.addChildAt(cell, i);
        }
        this.render(i, cell);
      }
    } finally {
      this.arranging = false;
    }
    this.arrangeRows();
  }

  private arrangeRows(): void {
    this.arranging = true;
    const size = arrangeAll(this, this.placed);
    this.arranging = false;
    this.scroll?.setContentSize(size.width, size.height);
    this.placeBar();
  }

  /** Where the list must be scrolled to for a row to be seen. */
  private aimAt(index: number, first: boolean): number {
    const { restsAt: position, viewLength } = this;
    const { start, size } = this.spanOf(index);
    if (first || start < position) return Math.min(start, this.farthest);
    return start + size > position + viewLength ? start + size - viewLength : position;
  }

  private get farthest(): number {
    return (this.runsDown ? this.scroll?.maxY : this.scroll?.maxX) ?? 0;
  }

  private spanOf(index: number): { start: number; size: number } {
    if (this.seen) return this.seen.spanOf(index);
    const cell = this.getItem(index);
    if (!cell) return { start: 0, size: 0 };
    return this.runsDown ? { start: cell.y, size: cell.height } : { start: cell.x, size: cell.width };
  }

  /** Length of the first lines; hidden rows don't count. */
  private lengthOf(most: number): number {
    if (this.seen) return this.seen.lengthOf(most);
    const starts = new Set<number>();
    let end = 0;
    for (const cell of this.placed) {
      if (!cell.visible) continue;
      const start = this.runsDown ? cell.y : cell.x;
      if (!starts.has(start) && starts.size >= most) break;
      starts.add(start);
      end = Math.max(end, start + (this.runsDown ? cell.height : cell.width));
    }
    return starts.size > 0 ? end - Math.min(...starts) : 0;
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

childKinds.list = (def, context) => {
  const list = new List();
  list.take(def, context);
  return list;
};
