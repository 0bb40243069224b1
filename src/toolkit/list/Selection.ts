import { Button } from '../Button';
import type { Controller } from '../Controller';
import type { ListChild } from '../format';
import type { UiObject } from '../UiObject';

export type SelectMode = NonNullable<ListChild['select']>;

const MOST: Record<SelectMode, number> = { none: 0, single: 1, multiple: Infinity };

/** Which rows of a list are selected; their cells and a controller follow. */
export class Selection {
  private current: SelectMode = 'single';
  private chosen = new Set<number>();
  private controller: Controller | null = null;

  constructor(private readonly cellOf: (row: number) => UiObject | null) {}

  get mode(): SelectMode {
    return this.current;
  }

  set mode(mode: SelectMode) {
    this.set(this.all.slice(0, MOST[mode]));
    this.current = mode;
  }

  get first(): number {
    return this.chosen.size > 0 ? Math.min(...this.chosen) : -1;
  }

  get all(): number[] {
    return [...this.chosen].sort((a, b) => a - b);
  }

  set(indexes: readonly number[]): void {
    const before = this.chosen;
    this.chosen = new Set(indexes.slice(0, MOST[this.current]));
    for (const index of new Set([...before, ...this.chosen])) {
      const cell = this.cellOf(index);
      if (cell) this.show(index, cell);
    }
    if (this.controller) this.controller.selectedIndex = this.first;
  }

  /** The player clicked a row. */
  click(index: number): void {
    if (this.current === 'single') this.set([index]);
    else if (this.current === 'multiple') {
      this.set(this.chosen.has(index) ? this.all.filter((one) => one !== index) : [...this.chosen, index]);
    }
  }

  /** Rows beyond the end can't be selected. */
  limit(count: number): void {
    if ([...this.chosen].some((index) => index >= count)) this.set(this.all.filter((index) => index < count));
  }

  show(index: number, cell: UiObject): void {
    if (this.current !== 'none' && cell instanceof Button) cell.showSelected(this.chosen.has(index));
  }

  tieTo(controller: Controller): void {
    this.controller = controller;
    controller.follow({ onPage: ({ selectedIndex }) => this.set(selectedIndex < 0 ? [] : [selectedIndex]) });
  }
}
