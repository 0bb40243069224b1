import { Button } from '../Button';
import type { Controller } from '../Controller';
import type { ListChild } from '../format';
import type { UiObject } from '../UiObject';

export type SelectMode = NonNullable<ListChild['select']>;

/** How many rows can be selected at the same time. */
const MAX_SELECTED: Record<SelectMode, number> = { none: 0, single: 1, multiple: Infinity };

/** The selected rows of a list. Their cells look selected, and a controller can show the page of the selected row. */
export class Selection {
  private currentMode: SelectMode = 'single';
  private rows = new Set<number>();
  private controller: Controller | null = null;

  constructor(private readonly cellOf: (row: number) => UiObject | null) {}

  get mode(): SelectMode {
    return this.currentMode;
  }

  set mode(mode: SelectMode) {
    // Deselect rows before the mode changes: in the mode `none`, cells no longer change their look.
    this.set(this.all.slice(0, MAX_SELECTED[mode]));
    this.currentMode = mode;
  }

  /** The first selected row; -1 for none. */
  get first(): number {
    return this.rows.size > 0 ? Math.min(...this.rows) : -1;
  }

  /** All selected rows, in order. */
  get all(): number[] {
    return [...this.rows].sort((a, b) => a - b);
  }

  /** Replaces the selection. */
  set(rows: readonly number[]): void {
    const before = this.rows;
    this.rows = new Set(rows.slice(0, MAX_SELECTED[this.currentMode]));
    for (const row of new Set([...before, ...this.rows])) {
      const cell = this.cellOf(row);
      if (cell) this.show(row, cell);
    }
    if (this.controller) this.controller.selectedIndex = this.first;
  }

  /** Called when the player has clicked a row. */
  click(row: number): void {
    if (this.currentMode === 'single') this.set([row]);
    else if (this.currentMode === 'multiple') this.toggle(row);
  }

  /** Deselects rows that no longer exist because the list has only `count` rows now. */
  limit(count: number): void {
    const { all } = this;
    const existing = all.filter((row) => row < count);
    if (existing.length < all.length) this.set(existing);
  }

  /** Lets the cell of a row look selected or not. */
  show(row: number, cell: UiObject): void {
    if (this.currentMode !== 'none' && cell instanceof Button) cell.showSelected(this.rows.has(row));
  }

  /** Connects the selection with a controller: the selected row is the current page, and the other way round. */
  bindController(controller: Controller): void {
    this.controller = controller;
    controller.addFollower({
      onPage: ({ selectedIndex }) => this.set(selectedIndex < 0 ? [] : [selectedIndex]),
    });
  }

  private toggle(row: number): void {
    if (this.rows.has(row)) this.set(this.all.filter((other) => other !== row));
    else this.set([...this.rows, row]);
  }
}
