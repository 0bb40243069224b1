import type { AnimaType } from '../core/kinds';
import { Clock } from '../engine';

/** As many are built at once in a frame; a figure with its head bar is much to build. */
const A_FRAME = 6;

interface Arrival {
  id: number;
  kind: AnimaType;
  build: () => void;
}

/** Ids are unique within a kind only. */
const keyOf = (id: number, kind: AnimaType) => `${kind} ${id}`;

/** Builds a crowd that comes at once a few a frame. Whoever asks for one of those that wait finds it built. */
export class Arrivals {
  private readonly waiting = new Map<string, Arrival>();
  private frame = -1;
  private built = 0;

  add(id: number, kind: AnimaType, build: () => void): void {
    if (this.frame !== Clock.frame) {
      this.frame = Clock.frame;
      this.built = 0;
    }
    if (this.waiting.size === 0 && this.built < A_FRAME) {
      this.built++;
      build();
      return;
    }
    this.waiting.set(keyOf(id, kind), { id, kind, build });
    Clock.onFrame(this, this.buildSome);
  }

  /** Builds that one now, if it waits. */
  call(id: number, kind: AnimaType): void {
    const key = keyOf(id, kind);
    const one = this.waiting.get(key);
    this.waiting.delete(key);
    one?.build();
  }

  clear(): void {
    this.waiting.clear();
    Clock.offFrame(this, this.buildSome);
  }

  private buildSome(): void {
    for (const { id, kind } of [...this.waiting.values()].slice(0, A_FRAME)) this.call(id, kind);
    if (this.waiting.size === 0) this.clear();
  }
}
