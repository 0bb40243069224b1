import { Button } from './Button';
import type { Component } from './Component';
import type { ComponentDef, UseChild } from './format';
import type { ItemClick, List } from './list/List';
import { Packages } from './Packages';
import type { BuildContext } from './UiObject';
import { Root } from './window/Root';

/** Most rows a drop-down list shows before it scrolls. */
const MOST_ROWS = 10;

/** A button that offers a choice in a drop-down list. Raises 'change' when the player chose. */
export class ComboBox extends Button {
  /** What stands for each row in code. */
  values: unknown[] = [];
  private rows: string[] = [];
  private index = -1;
  private popup = '';
  private dropDown: Component | null = null;

  get items(): readonly string[] {
    return this.rows;
  }

  set items(items: readonly string[]) {
    this.rows = [...items];
    this.selectedIndex = items.length > 0 ? Math.min(Math.max(this.index, 0), items.length - 1) : -1;
  }

  get selectedIndex(): number {
    return this.index;
  }

  set selectedIndex(value: number) {
    this.index = value >= 0 && value < this.rows.length ? value : -1;
    this.title = this.rows[this.index] ?? '';
  }

  get value(): unknown {
    return this.values[this.index];
  }

  override useAs(def: UseChild, context: BuildContext): void {
    super.useAs(def, context);
    if (def.items) this.items = def.items;
  }

  override dispose(): void {
    this.dropDown?.dispose();
    super.dispose();
  }

  protected override constructFrom(def: ComponentDef): void {
    super.constructFrom(def);
    this.popup = def.popup ?? '';
    this.onClick(this, this.open);
  }

  private open(): void {
    this.dropDown ??= Packages.create(this.popup) as Component | null;
    if (!this.dropDown) return;
    if (Root.isPopup(this.dropDown)) {
      Root.hidePopup(this.dropDown);
      return;
    }
    const list = this.dropDown.child<List>('list');
    list.itemRenderer = (i, row) => {
      row.text = this.rows[i];
    };
    list.unlistenAll('clickItem').listen('clickItem', this, this.choose);
    this.dropDown.width = this.width;
    list.numItems = this.rows.length;
    list.selectedIndex = this.index;
    const before = list.height;
    list.resizeToFit(MOST_ROWS);
    const { height } = list;
    this.dropDown.height += height - before;
    // It may be pinned to both edges, which have just moved.
    list.height = height;
    Root.showPopup(this.dropDown, this);
  }

  private choose({ index }: ItemClick): void {
    Root.hidePopup(this.dropDown);
    if (index === this.index) return;
    this.selectedIndex = index;
    this.raise('change', this);
  }
}

Packages.kinds.set('combo', ComboBox);
