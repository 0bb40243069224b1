import { Button } from './Button';
import type { Component } from './Component';
import type { ComponentDef, UseChild } from './format';
import type { ItemClick, List } from './list/List';
import { Packages } from './Packages';
import type { BuildContext } from './UiObject';
import { Root } from './window/Root';

/** A longer drop-down list scrolls. */
const MAX_VISIBLE_ROWS = 10;

/** A button that opens a drop-down list. Raises 'change' when the player chooses another row. */
export class ComboBox extends Button {
  /** A value for each row, for use by code. */
  values: unknown[] = [];
  private rows: string[] = [];
  private index = -1;
  /** Address of the drop-down component. */
  private dropDownUrl = '';
  /** The drop-down component; null until the player first opens it. */
  private dropDown: Component | null = null;

  /** The texts of the rows. */
  get items(): readonly string[] {
    return this.rows;
  }

  set items(items: readonly string[]) {
    this.rows = [...items];
    this.selectedIndex = items.length > 0 ? Math.min(Math.max(this.index, 0), items.length - 1) : -1;
  }

  /** Number of the chosen row; -1 for none. */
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

  override applyUse(def: UseChild, context: BuildContext): void {
    super.applyUse(def, context);
    if (def.items) this.items = def.items;
  }

  override dispose(): void {
    this.dropDown?.dispose();
    super.dispose();
  }

  protected override applyKind(def: ComponentDef): void {
    super.applyKind(def);
    this.dropDownUrl = def.popup ?? '';
    this.onClick(this, this.toggle);
  }

  /** Opens the drop-down list, or closes it if it is open. */
  private toggle(): void {
    this.dropDown ??= Packages.create(this.dropDownUrl) as Component | null;
    if (!this.dropDown) return;
    if (Root.isPopup(this.dropDown)) {
      Root.hidePopup(this.dropDown);
      return;
    }
    this.fill(this.dropDown);
    Root.showPopup(this.dropDown, this);
  }

  private fill(dropDown: Component): void {
    const list = dropDown.child<List>('list');
    list.itemRenderer = (i, row) => {
      row.text = this.rows[i];
    };
    list.unlistenAll('clickItem').listen('clickItem', this, this.choose);
    dropDown.width = this.width;
    list.numItems = this.rows.length;
    list.selectedIndex = this.index;
    const before = list.height;
    list.resizeToFit(MAX_VISIBLE_ROWS);
    const { height } = list;
    dropDown.height += height - before;
    // In some layouts, the list grows with the component around it. So its height must be set again.
    list.height = height;
  }

  private choose({ index }: ItemClick): void {
    Root.hidePopup(this.dropDown);
    if (index === this.index) return;
    this.selectedIndex = index;
    this.raise('change', this);
  }
}

Packages.kinds.set('combo', ComboBox);
