import type { DisplayNode } from '../../engine';
import type { Component } from '../Component';
import type { ItemClick, List } from '../list/List';
import { Packages } from '../Packages';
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

  addItem(label: string, run: () => void): void {
    this.entries.push({ label, run });
  }

  show(target: DisplayNode | null = null, direction: PopupDirection = 'auto'): void {
    const { list, view } = this;
    if (!list || !view) return;
    list.numItems = this.entries.length;
    const before = list.height;
    list.resizeToFit();
    view.height += list.height - before;
    Root.showPopup(view, target, direction);
  }
}
