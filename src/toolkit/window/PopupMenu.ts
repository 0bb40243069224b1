import type { DisplayNode } from '../../engine';
import type { Component } from '../Component';
import type { List } from '../list/List';
import { Packages } from '../Packages';
import { TextField } from '../text/TextField';
import { UiSettings } from '../UiSettings';
import { type PopupDirection, Root } from './Root';

interface MenuItem {
  label: string;
  run: () => void;
}

/** A menu that opens beside an object or at the pointer. */
export class PopupMenu {
  private items: MenuItem[] = [];
  /** Null if the menu's component is missing. Then the menu never opens. */
  private readonly view: Component | null;

  constructor(url = UiSettings.popupMenuUrl) {
    this.view = Packages.create(url) as Component | null;
    const { list } = this;
    if (!list) return;
    list.selectMode = 'none';
    list.itemRenderer = (i, cell) => {
      cell.text = this.items[i].label;
    };
    list.listen('clickItem', this, ({ index }) => {
      Root.hidePopup(this.view);
      this.items[index].run();
    });
  }

  get list(): List | null {
    return this.view?.child<List>('list') ?? null;
  }

  /** Removes all items. */
  clear(): void {
    this.items = [];
  }

  /** Width of the menu. It becomes wider if a label needs more. */
  set width(value: number) {
    if (this.view) this.view.width = value;
  }

  addItem(label: string, run: () => void): void {
    this.items.push({ label, run });
  }

  /** Opens the menu beside `target`, or at the pointer. */
  show(target: DisplayNode | null = null, direction: PopupDirection = 'auto'): void {
    const { list, view } = this;
    if (!list || !view) return;
    list.numItems = this.items.length;
    const borders = view.height - list.height;
    list.resizeToFit();
    const { height } = list;
    view.height = height + borders;
    // In some layouts, the list grows with the menu around it. So its height must be set again.
    list.height = height;
    this.fitLabels(list, view);
    Root.showPopup(view, target, direction);
  }

  /** Makes the menu wide enough for its longest label. */
  private fitLabels(list: List, view: Component): void {
    this.fitCells(list);
    const missingWidths = this.items.map((_item, i) => {
      const title = (list.getItem(i) as Component | null)?.getChild('title');
      return title instanceof TextField ? title.textWidth - title.width : 0;
    });
    const missing = Math.max(0, ...missingWidths);
    if (missing === 0) return;
    view.width += missing;
    this.fitCells(list);
  }

  /** Makes the cells as wide as the list. */
  private fitCells(list: List): void {
    for (const i of this.items.keys()) {
      const cell = list.getItem(i);
      if (cell) cell.width = list.width;
    }
  }
}
