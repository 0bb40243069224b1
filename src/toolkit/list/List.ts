import type { DisplayNode, EventTypes, PointerInfo } from '../../engine';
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

/** Passed to listeners of 'clickItem'. The clicked row is already selected. */
export interface ItemClick<Row extends UiObject = UiObject> {
  /** The cell that shows the row. */
  item: Row;
  /** Number of the row. */
  index: number;
  stageX: number;
  stageY: number;
}

interface RowRenderer<Row> {
  /** Fills a cell with the data of a row. */
  render(index: number, item: Row): void;
}

/** The type of a method, not of a function: otherwise a `List<ItemGrid>` wouldn't count as a `List`. */
type ItemRenderer<Row> = RowRenderer<Row>['render'];

interface ScrollToRow {
  /** Whether the list scrolls smoothly to the row, instead of at once. */
  animated?: boolean;
  /** Whether the row becomes the first visible one. Otherwise the list only scrolls as far as needed. */
  asFirst?: boolean;
}

/** How often `resizeToFit` corrects the length: rows that come into view may have other lengths than expected. */
const MAX_FITS = 50;
/** How often `scrollTo` corrects the position: rows that come into view may have other lengths than expected. */
const MAX_SCROLLS = 10;

/**
 * A list of rows. Each row is shown by a cell, which `itemRenderer` fills. To show new data, set `numItems`; the cells
 * are filled at once and in order. A virtual list has cells only for the visible rows and reuses them. `Row` is the
 * class of the cells.
 */
export class List<Row extends UiObject = UiObject> extends Component {
  itemRenderer: ItemRenderer<Row> | null = null;
  /** The value of `this` in `itemRenderer`. */
  renderOwner: object | null = null;
  /** Returns the address of the component that shows a row. Only for lists with different kinds of rows. */
  itemProvider: ((index: number) => string) | null = null;
  /** Address of the component that shows the rows. */
  defaultItem = '';
  layout: ListChild['layout'] = 'column';
  /** Number of columns and rows of a grid or page; 0 for as many as fit. */
  columns = 0;
  rows = 0;
  gapX = 0;
  gapY = 0;
  align: NonNullable<ListChild['align']> = 'left';
  valign: NonNullable<ListChild['valign']> = 'top';

  private count = 0;
  private readonly selected = new Selection((row) => this.getItem(row));
  private readonly pool = new CellPool(this);
  /** The rows of a virtual list; null in other lists. */
  private virtualRows: VirtualRows | null = null;
  /** Whether cells are being filled or placed. Their changes don't arrange the list again then. */
  private isArranging = false;
  private bar: Component | null = null;

  constructor() {
    super();
    this.listen('click', this, this.onItemClick);
    this.listen('scroll', this, () => this.virtualRows?.update());
  }

  /** Whether the list grows and scrolls downwards, not to the right. */
  get isVertical(): boolean {
    return this.layout === 'column' || this.layout === 'grid';
  }

  get numItems(): number {
    return this.count;
  }

  /** Sets the number of rows and fills all cells, also when the number is the same as before. */
  set numItems(value: number) {
    this.count = Math.max(Math.trunc(value) || 0, 0);
    this.selected.limit(this.count);
    if (this.virtualRows) this.virtualRows.render();
    else this.renderAll();
  }

  /** From now on the list has cells only for its visible rows. */
  setVirtual(): void {
    if (this.virtualRows) return;
    for (const cell of [...this.cells]) this.pool.release(cell);
    this.virtualRows = new VirtualRows(this, this.pool);
  }

  /** Makes the list endless: after the last row comes the first again. */
  setLoop(): void {
    this.setVirtual();
    if (this.virtualRows) this.virtualRows.isLoop = true;
  }

  /** Removes rows at the beginning whose data was deleted. The other rows keep their place on the screen. */
  dropFirst(rows: number): void {
    const { start } = this.spanOf(rows);
    this.count -= rows;
    this.virtualRows?.dropFirst(rows);
    this.selection = this.selection.map((row) => row - rows);
    this.shiftView(-Math.min(start, this.scrolled));
    this.refresh();
  }

  /** Fills all cells again. */
  refresh(): void {
    this.numItems = this.count;
  }

  get selectMode(): SelectMode {
    return this.selected.mode;
  }

  set selectMode(mode: SelectMode) {
    this.selected.mode = mode;
  }

  /** Number of the selected row; -1 for none. Setting it raises no 'clickItem'. */
  get selectedIndex(): number {
    return this.selected.first;
  }

  set selectedIndex(index: number) {
    this.selected.set(index >= 0 && index < this.count ? [index] : []);
  }

  /** Numbers of all selected rows. */
  get selection(): number[] {
    return this.selected.all;
  }

  set selection(indexes: readonly number[]) {
    this.selected.set(indexes.filter((index) => index >= 0 && index < this.count));
  }

  clearSelection(): void {
    this.selected.set([]);
  }

  /** The cell that shows a row; null if the row has none now. */
  getItem(index: number): Row | null {
    const cell = this.virtualRows ? this.virtualRows.get(index) : this.cells[index];
    return (cell as Row | undefined) ?? null;
  }

  /** Number of the row that a cell shows; -1 if it isn't a cell of this list. */
  indexOf(item: DisplayNode): number {
    return this.virtualRows ? this.virtualRows.indexOf(item) : this.cells.indexOf(item as UiObject);
  }

  childIndexToItemIndex(index: number): number {
    const cell = this.cells[index];
    return cell ? this.indexOf(cell) : -1;
  }

  /** Scrolls until a row is visible. */
  scrollTo(index: number, { animated, asFirst }: ScrollToRow = {}): void {
    const { scroll } = this;
    if (!scroll || index < 0 || index >= this.count) return;
    if (animated) {
      const position = this.positionFor(index, asFirst);
      // Rows that have come into view may have other lengths than expected, so the position is corrected at the end.
      const correct = () => this.scrollTo(index, { asFirst });
      if (position === this.restsAt) return;
      if (this.isVertical) scroll.glideTo(scroll.x, position, correct);
      else scroll.glideTo(position, scroll.y, correct);
      return;
    }
    for (let tries = 0; tries < MAX_SCROLLS; tries++) {
      const position = this.positionFor(index, asFirst);
      if (position === this.scrolled) return;
      if (this.isVertical) scroll.scrollTo(scroll.x, position);
      else scroll.scrollTo(position, scroll.y);
    }
  }

  scrollBy(pixels: number, options?: { animated: boolean }): void {
    const x = this.isVertical ? 0 : pixels;
    const y = this.isVertical ? pixels : 0;
    if (options?.animated) this.scroll?.glideBy(x, y);
    else this.scroll?.scrollBy(x, y);
  }

  scrollToTop(): void {
    this.scroll?.scrollTo(0, 0);
  }

  scrollToBottom(): void {
    this.scroll?.scrollToEnd();
  }

  get atEnd(): boolean {
    return this.scroll?.atEnd ?? true;
  }

  /** Whether the player can scroll the list. Code always can. */
  get scrollable(): boolean {
    return this.scroll?.enabled ?? false;
  }

  set scrollable(value: boolean) {
    if (this.scroll) this.scroll.enabled = value;
  }

  /** Makes the list as long as its rows, but at most `maxLines` lines long: longer lists scroll. */
  resizeToFit(maxLines = Infinity): void {
    const size = () => (this.isVertical ? this.height : this.width);
    const border = this.scroll ? size() - this.viewLength : 0;
    for (let tries = 0; tries < MAX_FITS; tries++) {
      const length = this.lengthOf(maxLines) + border;
      if (length === size()) return;
      if (this.isVertical) this.height = length;
      else this.width = length;
    }
  }

  /** Called when a cell has changed its size or visibility: places the cells again. */
  arrange(): void {
    if (this.isArranging) return;
    if (this.virtualRows) this.virtualRows.update();
    else this.arrangeCells();
  }

  /** How far the list is scrolled in its direction, in pixels. */
  get scrolled(): number {
    return (this.isVertical ? this.scroll?.y : this.scroll?.x) ?? 0;
  }

  /** How far the list will be scrolled when the present animation ends. */
  get restsAt(): number {
    return (this.isVertical ? this.scroll?.restY : this.scroll?.restX) ?? 0;
  }

  /** Length of the visible part in the list's direction. */
  get viewLength(): number {
    const { scroll } = this;
    return this.isVertical ? (scroll?.viewHeight ?? this.height) : (scroll?.viewWidth ?? this.width);
  }

  /** Space between two lines of rows. */
  get gap(): number {
    if (this.layout === 'pages') return 0;
    return this.isVertical ? this.gapY : this.gapX;
  }

  /** Address of the component that shows a row. */
  urlOf(index: number): string {
    return this.itemProvider?.(index) ?? this.defaultItem;
  }

  /** Fills a cell with a row. */
  render(index: number, cell: UiObject): void {
    this.selected.show(index, cell);
    this.itemRenderer?.call(this.renderOwner, index, cell as Row);
  }

  /** Scrolls along with rows that have moved, so that they keep their place on the screen. */
  shiftView(by: number): void {
    this.scroll?.shift(this.isVertical ? 0 : by, this.isVertical ? by : 0);
  }

  /** Sets the length of all rows together. */
  setLength(length: number): void {
    const { scroll } = this;
    if (this.isVertical) scroll?.setContentSize(scroll.viewWidth, length);
    else scroll?.setContentSize(length, scroll.viewHeight);
  }

  /** Where there is no row, the pointer ignores a list that has nothing to scroll. */
  override containsLocal(x: number, y: number): boolean {
    const { scroll } = this;
    const canScroll = !scroll || scroll.maxX > 0 || scroll.maxY > 0;
    return canScroll && super.containsLocal(x, y);
  }

  applyLayout(def: ListChild, context: BuildContext): void {
    this.pool.classes = context.classes;
    this.defaultItem = def.item;
    this.layout = def.layout;
    this.columns = def.columns ?? 0;
    this.rows = def.rows ?? 0;
    [this.gapX, this.gapY] = def.gap;
    this.align = def.align ?? 'left';
    this.valign = def.valign ?? 'top';
    this.selectMode = def.select ?? 'single';
    this.clipContent({
      vertical: def.scroll === 'vertical' || def.scroll === 'both',
      horizontal: def.scroll === 'horizontal' || def.scroll === 'both',
      margin: def.margin,
      paged: def.layout === 'pages',
    });
    if (def.bar) this.addBar(def.bar);
    if (def.virtual) this.setVirtual();
    if (def.loop) this.setLoop();
    const controller: Controller | null = def.controller ? context.controller(def.controller) : null;
    if (controller) this.selected.bindController(controller);
    this.addFixedCells(def, context);
  }

  override dispose(): void {
    this.pool.dispose();
    super.dispose();
  }

  protected override onResized(byX: number, byY: number): void {
    // The bar needs its new length first: then its grip is drawn with the right length.
    this.placeBar();
    super.onResized(byX, byY);
    if (this.count > 0) this.arrange();
  }

  /** Adds the cells that the layout itself contains. */
  private addFixedCells(def: ListChild, context: BuildContext): void {
    for (const item of def.items ?? []) {
      const cell = Packages.create(item.src ?? def.item, context.classes) as UiObject | null;
      if (!cell) continue;
      cell.name = item.name ?? '';
      if (item.title) cell.text = item.title;
      if (item.icon) cell.icon = item.icon;
      this.pool.adopt(cell);
      this.count++;
    }
  }

  private addBar(url: string): void {
    const bar = Packages.create(url);
    if (!(bar instanceof Component) || !this.scroll) return;
    this.bar = bar;
    this.addFixed(bar);
    this.scroll.attachBar(new ScrollBar(bar));
    this.placeBar();
  }

  private placeBar(): void {
    const { bar } = this;
    if (!bar) return;
    if (this.isVertical) {
      bar.setXY(this.width - bar.width, 0);
      bar.height = this.height;
    } else {
      bar.setXY(0, this.height - bar.height);
      bar.width = this.width;
    }
  }

  private get cells(): readonly UiObject[] {
    return this.content.children as UiObject[];
  }

  /** Fills a cell for every row of a list that isn't virtual. */
  private renderAll(): void {
    const { pool } = this;
    this.isArranging = true;
    try {
      const cells = [...this.cells];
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
      this.isArranging = false;
    }
    this.arrangeCells();
  }

  private arrangeCells(): void {
    this.isArranging = true;
    let size: ReturnType<typeof arrangeAll>;
    try {
      size = arrangeAll(this, this.cells);
    } finally {
      this.isArranging = false;
    }
    this.scroll?.setContentSize(size.width, size.height);
  }

  /** How far the list must be scrolled so that a row is visible. */
  private positionFor(index: number, asFirst = false): number {
    const { restsAt: position, viewLength } = this;
    const { start, size } = this.spanOf(index);
    if (asFirst || start < position) return Math.min(start, this.maxScrolled);
    const end = start + size;
    return end > position + viewLength ? end - viewLength : position;
  }

  private get maxScrolled(): number {
    return (this.isVertical ? this.scroll?.maxY : this.scroll?.maxX) ?? 0;
  }

  /** Place and length of a row in the list's direction. */
  private spanOf(index: number): { start: number; size: number } {
    if (this.virtualRows) return this.virtualRows.spanOf(index);
    const cell = this.getItem(index);
    if (!cell) return { start: 0, size: 0 };
    return this.isVertical ? { start: cell.y, size: cell.height } : { start: cell.x, size: cell.width };
  }

  /** Length of the first `maxLines` lines. Hidden rows don't count. */
  private lengthOf(maxLines: number): number {
    if (this.virtualRows) return this.virtualRows.lengthOf(maxLines);
    const lineStarts = new Set<number>();
    let end = 0;
    for (const cell of this.cells) {
      if (!cell.visible) continue;
      const start = this.isVertical ? cell.y : cell.x;
      if (!lineStarts.has(start) && lineStarts.size >= maxLines) break;
      lineStarts.add(start);
      end = Math.max(end, start + (this.isVertical ? cell.height : cell.width));
    }
    return lineStarts.size > 0 ? end - Math.min(...lineStarts) : 0;
  }

  private onItemClick(info: PointerInfo): void {
    let node: DisplayNode | null = info.target;
    while (node && node.parent !== this.content) node = node.parent;
    const index = node ? this.indexOf(node) : -1;
    if (!node || index < 0) return;
    this.selected.click(index);
    const { stageX, stageY } = info;
    this.raise('clickItem', { item: node, index, stageX, stageY } as EventTypes<this>['clickItem']);
  }
}

childKinds.list = (def, context) => {
  const list = new List();
  list.applyLayout(def, context);
  return list;
};
