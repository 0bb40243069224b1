import { Tween } from '../engine';
import type { Controller, PageFollower } from './Controller';
import type { GearDef, PageState } from './format';
import type { UiObject } from './UiObject';

type Key = keyof PageState;

const GLIDING = new Set<Key>(['x', 'y', 'width', 'height', 'alpha', 'rotation']);

export function readState(object: UiObject, key: Key): unknown {
  if (key === 'scale') return [object.scaleX, object.scaleY];
  return key === 'rotation' ? object.angle : object[key];
}

export function applyState(object: UiObject, state: PageState): void {
  for (const [key, value] of Object.entries(state)) {
    if (key === 'scale') object.scale.set(value[0], value[1]);
    else if (key === 'rotation') object.angle = value;
    else (object as unknown as Record<string, unknown>)[key] = value;
  }
}

/** What the pages of one controller change on one object. */
export class Gear implements PageFollower {
  /** The object's own look, for pages that say nothing. */
  private readonly own: PageState = {};
  private ready = false;
  /** How far the object's pins have moved and stretched it since it was built. */
  private readonly moved: Record<string, number> = { x: 0, y: 0, width: 0, height: 0 };

  constructor(
    private readonly object: UiObject,
    private readonly def: GearDef,
    /** The bit by which this gear hides the object. */
    private readonly bit: number,
  ) {
    for (const state of Object.values(def.states ?? {})) {
      for (const key of Object.keys(state) as Key[])
        Object.assign(this.own, { [key]: readState(object, key) });
    }
    if (!def.states) return;
    object.listen<Record<string, number>>('pinned', this, (by) => {
      for (const key of Object.keys(this.moved)) this.moved[key] += by[key];
    });
  }

  onPage({ selectedIndex }: Controller): void {
    const { object, def } = this;
    if (def.show) object.hideBy(this.bit, !def.show.includes(selectedIndex));
    if (def.states) this.change(this.follow({ ...this.own, ...def.states[selectedIndex] }));
    this.ready = true;
  }

  private follow(state: PageState): PageState {
    const places = state as Record<string, number>;
    for (const [key, by] of Object.entries(this.moved)) if (key in places) places[key] += by;
    return state;
  }

  private change(state: PageState): void {
    if (!this.def.tween || !this.ready || !this.object.onStage) {
      applyState(this.object, state);
      return;
    }
    const ends: Record<string, number> = {};
    const atOnce: PageState = {};
    for (const key of Object.keys(state) as Key[]) {
      if (GLIDING.has(key)) ends[key === 'rotation' ? 'angle' : key] = state[key] as number;
      else Object.assign(atOnce, { [key]: state[key] });
    }
    applyState(this.object, atOnce);
    Tween.to(this.object as unknown as Record<string, number>, ends, this.def.tween, { ease: 'cubicOut' });
  }
}
