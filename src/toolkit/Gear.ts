import { Tween } from '../engine';
import type { Controller, PageFollower } from './Controller';
import type { GearDef, PageState } from './format';
import { applyState, readState } from './objectState';
import type { UiObject } from './UiObject';

type Key = keyof PageState;

/** Properties that can move to their new value. The others change at once. */
const MOVING = new Set<Key>(['x', 'y', 'width', 'height', 'alpha', 'rotation']);

/** Changes one object with the pages of one controller: a page can hide it or set some of its properties. */
export class Gear implements PageFollower {
  /** The object's own values, for pages that don't set them. */
  private readonly own: PageState = {};
  /** Whether a page has been shown yet. The first one is applied without an animation. */
  private hasPage = false;
  /** How far the object has moved and grown with its parent's edges since it was built. */
  private readonly shift: Record<string, number> = { x: 0, y: 0, width: 0, height: 0 };

  constructor(
    private readonly object: UiObject,
    private readonly def: GearDef,
    /** The bit of `HIDDEN_BY` with which this gear hides the object. */
    private readonly hiddenBit: number,
  ) {
    if (!def.states) return;
    for (const state of Object.values(def.states)) {
      for (const key of Object.keys(state) as Key[])
        Object.assign(this.own, { [key]: readState(object, key) });
    }
    object.listen('pinned', this, (change) => {
      for (const key of Object.keys(this.shift)) this.shift[key] += change[key];
    });
  }

  onPage({ selectedIndex }: Controller): void {
    const { object, def } = this;
    if (def.show) object.setHiddenBy(this.hiddenBit, !def.show.includes(selectedIndex));
    if (def.states) this.change(this.stateOn(selectedIndex));
    this.hasPage = true;
  }

  /**
   * The object's properties on a page. Places in the layout are for the parent's original size, so `shift` is added.
   */
  private stateOn(page: number): PageState {
    const state: PageState = { ...this.own, ...this.def.states?.[page] };
    const numbers = state as Record<string, number>;
    for (const [key, distance] of Object.entries(this.shift)) {
      if (key in numbers) numbers[key] += distance;
    }
    return state;
  }

  private change(state: PageState): void {
    const { object, def } = this;
    if (!def.tween || !this.hasPage || !object.onStage) {
      applyState(object, state);
      return;
    }
    const ends: Record<string, number> = {};
    const atOnce: PageState = {};
    for (const key of Object.keys(state) as Key[]) {
      if (MOVING.has(key)) ends[key === 'rotation' ? 'angle' : key] = state[key] as number;
      else Object.assign(atOnce, { [key]: state[key] });
    }
    applyState(object, atOnce);
    Tween.to(object as unknown as Record<string, number>, ends, def.tween, { ease: 'cubicOut' });
  }
}
