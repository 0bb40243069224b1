import type { DisplayNode } from '../../engine';
import { Component } from '../Component';
import { Packages } from '../Packages';
import type { Arranger, ClassMap, UiObject } from '../UiObject';

/** The cells of a list: builds them, and keeps those that no row needs now. */
export class CellPool {
  /** Classes that the window around the list builds cells with. */
  classes: ClassMap | undefined;

  private readonly spare = new Map<string, UiObject[]>();
  /** The address each cell was built from. */
  private readonly sources = new WeakMap<DisplayNode, string>();

  constructor(private readonly list: Component & Arranger) {}

  /** A cell of that component, standing last in the list. */
  take(url: string): UiObject {
    const cell = this.spare.get(url)?.pop();
    if (cell) this.renew(cell);
    const taken = cell ?? Packages.create(url, this.classes) ?? new Component();
    this.sources.set(taken, url);
    return this.adopt(taken);
  }

  adopt(cell: UiObject): UiObject {
    cell.arranger = this.list;
    return this.list.addChild(cell);
  }

  release(cell: UiObject): void {
    this.list.removeChild(cell);
    const url = this.sources.get(cell) ?? '';
    const kept = this.spare.get(url);
    if (kept) kept.push(cell);
    else this.spare.set(url, [cell]);
  }

  /** Whether a cell can show rows of that component; one that the layout put there shows any. */
  fits(cell: UiObject, url: string): boolean {
    return (this.sources.get(cell) ?? url) === url;
  }

  dispose(): void {
    for (const cells of this.spare.values()) for (const cell of cells) cell.dispose();
    this.spare.clear();
  }

  /** Nothing of its former row stays with a cell that is used again. */
  private renew(cell: UiObject): void {
    cell.data = undefined;
    cell.tooltip = '';
    cell.alpha = 1;
    cell.visible = true;
    if (!cell.enabled || !cell.touchable) cell.enabled = true;
    if (cell.grayed !== this.list.grayed) cell.grayed = this.list.grayed;
    if (cell.sourceWidth > 0) cell.setSize(cell.sourceWidth, cell.sourceHeight);
  }
}
