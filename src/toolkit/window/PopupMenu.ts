import type { DisplayNode } from '../../engine';
import type { Component } from '../Component';
import type { ItemClick, List } from '../list/List';
import { Packages } from '../Packages';
import { TextField } from '../text/TextField';
import { UiSettings } from '../UiSettings';
import { type PopupDirection, Root } from './Root';

interface Entry {
  label: string;
  run: () => void;
}

/** A list of choices that opens at an object or the pointer. */
export class PopupMenu {
  private entries: Entry[] = [];
  /** None when the menu's component can't be had: then no menu opens. */
  private readonly view: Component | null;

  constructor(url = UiSettings.popupMenuUrl) {
    this.view = Packages.create(url) as Component | null;
    const { list } = this;
    if (!list) return;
    list.selectMode = 'none';
    list.itemRenderer = (i, item) => {
      item.text = this.entries[i].label;
    };
    list.listen<ItemClick>('clickItem', this, ({ index }) => {
      Root.hidePopup(this.view);
      this.entries[index].run();
    });
  }

  get list(): List | null {
    return this.view?.child<List>('list') ?? null;
  }

  clear(): void {
    this.entries = [];
  }

  /** How wide the menu is, unless a label needs more. */
  set width(value: number) {
    if (this.view) this.view.width = value;
  }

  addItem(label: string, run: () => void): void {
    this.entries.push({ label, run });
  }

  show(target: DisplayNode | null = null, direction: PopupDirection = 'auto'): void {
    const { list, view } = this;
    if (!list || !view) return;
    list.numItems = this.entries.length;
    const borders = view.height - list.height;
    list.resizeToFit();
    const { height } = list;
    view.height = height + borders;
    // Where the list is tied to the menu's borders, it has just grown once more.
    list.height = height;
    this.widen(list, view);
    Root.showPopup(view, target, direction);
  }

  /** Gives the longest label the room that it needs. */
  private widen(list: List, view: Component): void {
    this.fitItems(list);
    const titles = this.entries
      .map((_, i) => list.getItem(i))
      .map((item) => {
        const title = (item as Component | null)?.getChild('title');
        return title instanceof TextField ? title.textWidth - title.width : 0;
      });
    const missing = Math.max(0, ...titles);
    if (missing === 0) return;
    view.width += missing;
    this.fitItems(list);
  }

  private fitItems(list: List): void {
    for (const i of this.entries.keys()) {
      const item = list.getItem(i);
      if (item) item.width = list.width;
    }
  }
}
