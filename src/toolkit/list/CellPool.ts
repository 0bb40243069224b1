import type { DisplayNode } from '../../engine';
import { Component } from '../Component';
import { Packages } from '../Packages';
import type { Arranger, ClassMap, UiObject } from '../UiObject';

/** Builds the cells of a list, and keeps unused ones for later rows. */
export class CellPool {
  /** The classes that the window around the list uses for its components. */
  classes: ClassMap | undefined;

  /** Unused cells, by the address of their component. */
  private readonly unused = new Map<string, UiObject[]>();
  /** The address of each cell's component. */
  private readonly urls = new WeakMap<DisplayNode, string>();

  constructor(private readonly list: Component & Arranger) {}

  /** Returns a cell with this component and adds it to the end of the list. */
  take(url: string): UiObject {
    const reused = this.unused.get(url)?.pop();
    if (reused) this.reset(reused);
    const cell = reused ?? Packages.create(url, this.classes) ?? new Component();
    this.urls.set(cell, url);
    return this.adopt(cell);
  }

  /** Adds a cell that was built elsewhere to the list. */
  adopt(cell: UiObject): UiObject {
    cell.arranger = this.list;
    return this.list.addChild(cell);
  }

  /** Removes a cell from the list. */
  release(cell: UiObject): void {
    this.list.removeChild(cell);
    const url = this.urls.get(cell) ?? '';
    const unused = this.unused.get(url);
    if (unused) unused.push(cell);
    else this.unused.set(url, [cell]);
  }

  /** Whether a cell can show rows with this component. Cells from the list's own layout can show all rows. */
  fits(cell: UiObject, url: string): boolean {
    return (this.urls.get(cell) ?? url) === url;
  }

  dispose(): void {
    for (const cells of this.unused.values()) {
      for (const cell of cells) cell.dispose();
    }
    this.unused.clear();
  }

  /** Takes back what the former row has changed in a cell. */
  private reset(cell: UiObject): void {
    cell.data = undefined;
    cell.tooltip = '';
    cell.alpha = 1;
    cell.visible = true;
    if (!cell.enabled || !cell.touchable) cell.enabled = true;
    if (cell.grayed !== this.list.grayed) cell.grayed = this.list.grayed;
    if (cell.sourceWidth > 0) cell.setSize(cell.sourceWidth, cell.sourceHeight);
  }
}
