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
const MOST_FITS = 50;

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
    if (!this.isVirtual) return this.placed[index] ?? null;
    if (!this.isLoop) return this.cells.get(index) ?? null;
    for (const [number, cell] of this.cells) if (this.wrap(number) === index) return cell;
    return null;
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
    // Rows that come into view may turn out longer than they were taken for: then the aim is taken again.
    for (let tries = 0; tries < 10; tries++) {
      const to = this.aimAt(index, first);
      if (to === this.scrolled) return;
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

  override dispose(): void {
    for (const cells of this.spare.values()) for (const cell of cells) cell.dispose();
    this.spare.clear();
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

  private urlOf(index: number): string {
    return this.itemProvider?.(index) ?? this.defaultItem;
  }

  private makeCell(url: string): UiObject {
    const kept = this.spare.get(url)?.pop();
    if (kept) return this.renew(kept);
    const cell = Packages.create(url, this.classes) ?? new Component();
    cell.data = undefined;
    sourceOf.set(cell, url);
    this.adopt(cell);
    return cell;
  }

  /** Nothing of its former row stays with a cell that is used again. */
  private renew(cell: UiObject): UiObject {
    cell.data = undefined;
    cell.tooltip = '';
    cell.alpha = 1;
    cell.visible = true;
    if (!cell.enabled || !cell.touchable) cell.enabled = true;
    if (cell.grayed !== this.grayed) cell.grayed = this.grayed;
    if (cell.sourceWidth > 0) cell.setSize(cell.sourceWidth, cell.sourceHeight);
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
    const { scroll, sizes, count, perLine } = this;
    if (!this.isVirtual || !scroll || this.arranging) return;
    this.arranging = true;
    const lines = Math.ceil(count / perLine);
    const isPaged = this.layout === 'pages';
    const { usual } = this;
    sizes.fit(lines, isPaged ? scroll.viewWidth : (this.runsDown ? usual.height : usual.width) + this.gap);
    const position = this.scrolled;
    const anchor = this.lineAt(position, lines);
    const beyond = position - this.startOfLine(anchor, lines);
    const end = position + this.viewLength + AHEAD;
    const seen = new Set<number>();
    let line = this.lineAt(position - AHEAD, lines);
    for (let start = this.startOfLine(line, lines); count > 0 && start < end; line++) {
      if (this.isLoop ? sizes.total <= 0 : line >= lines) break;
      const length = this.showLine(line, start, seen, renderAgain);
      if (!isPaged) sizes.setSize(modulo(line, lines), length > 0 ? length + this.gap : 0);
      start = this.startOfLine(line + 1, lines);
    }
    for (const [index, cell] of this.cells) {
      if (seen.has(index)) continue;
      this.release(cell);
      this.cells.delete(index);
    }
    this.arranging = false;
    // What is seen stays where it is when rows before it turn out longer or shorter.
    const moved = count > 0 ? this.startOfLine(anchor, lines) + beyond - position : 0;
    if (Math.abs(moved) > 0.01) scroll.shift(this.runsDown ? 0 : moved, this.runsDown ? moved : 0);
    const length = this.isLoop ? sizes.total * LOOPS : Math.max(sizes.total - this.gap, 0);
    if (this.runsDown) scroll.setContentSize(scroll.viewWidth, length);
    else scroll.setContentSize(length, scroll.viewHeight);
    this.placeBar();
  }

  /** Places the cells of one line and gives its length, 0 when all are hidden. */
  private showLine(line: number, start: number, seen: Set<number>, renderAgain: boolean): number {
    const { perLine, count } = this;
    let longest = 0;
    for (let n = 0; n < perLine; n++) {
      const index = line * perLine + n;
      const row = this.wrap(index);
      if (row >= count) break;
      seen.add(index);
      const had = this.cells.get(index);
      const cell = had ?? this.takeCell(index, row);
      if (!had || renderAgain) this.render(row, cell);
      placeCell(this, cell, n, start, this.usual);
      if (cell.visible) longest = Math.max(longest, this.runsDown ? cell.height : cell.width);
    }
    return longest;
  }

  /** How far the list is scrolled in its direction. */
  private get scrolled(): number {
    return (this.runsDown ? this.scroll?.y : this.scroll?.x) ?? 0;
  }

  private get viewLength(): number {
    const { scroll } = this;
    return this.runsDown ? (scroll?.viewHeight ?? this.height) : (scroll?.viewWidth ?? this.width);
  }

  /** Room between two lines. */
  private get gap(): number {
    return this.layout === 'pages' ? 0 : this.runsDown ? this.gapY : this.gapX;
  }

  private lineAt(place: number, lines: number): number {
    const { sizes } = this;
    const round = this.isLoop && sizes.total > 0 ? Math.floor(place / sizes.total) : 0;
    return round * lines + sizes.rowAt(Math.max(place - round * sizes.total, 0));
  }

  private startOfLine(line: number, lines: number): number {
    const round = this.isLoop && lines > 0 ? Math.floor(line / lines) : 0;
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
    return this.isLoop && this.count > 0 ? modulo(index, this.count) : index;
  }

  /** Where the list must be scrolled to for a row to be seen. */
  private aimAt(index: number, first: boolean): number {
    const { scrolled: position, viewLength } = this;
    const { start, size } = this.spanOf(index);
    if (first || start < position) return Math.min(start, this.farthest);
    return start + size > position + viewLength ? start + size - viewLength : position;
  }

  private get farthest(): number {
    return (this.runsDown ? this.scroll?.maxY : this.scroll?.maxX) ?? 0;
  }

  private spanOf(index: number): { start: number; size: number } {
    const { sizes } = this;
    if (this.isVirtual) {
      const line = Math.floor(index / this.perLine);
      const round = this.isLoop && sizes.total > 0 ? Math.floor(this.scrolled / sizes.total) : 0;
      return { start: round * sizes.total + sizes.startOf(line), size: sizes.sizeOf(line) - this.gap };
    }
    const cell = this.getItem(index);
    if (!cell) return { start: 0, size: 0 };
    return this.runsDown ? { start: cell.y, size: cell.height } : { start: cell.x, size: cell.width };
  }

  /** Length of the first lines; hidden rows don't count. */
  private lengthOf(most: number): number {
    if (this.isVirtual) {
      const lines = Math.min(Math.ceil(this.count / this.perLine), most);
      return Math.max(this.sizes.startOf(lines) - this.gap, 0);
    }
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

function modulo(value: number, by: number): number {
  return ((value % by) + by) % by;
}

/** The address each cell was built from. */
const sourceOf = new WeakMap<DisplayNode, string>();

childKinds.list = (def, context) => {
  const list = new List();
  list.take(def, context);
  return list;
};
