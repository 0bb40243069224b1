import type { AnimaType } from '../core/kinds';
import { Clock } from '../engine';

/** As many are built at once in a frame; a figure with its head bar is much to build. */
const A_FRAME = 6;

interface Arrival {
  kind: AnimaType;
  build: () => void;
}

/** Builds a crowd that comes at once a few a frame. Whoever asks for one of those that wait finds it built. */
export class Arrivals {
  private readonly waiting = new Map<number, Arrival>();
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
    this.waiting.set(id, { kind, build });
    Clock.onFrame(this, this.buildSome);
  }

  /** Builds that one now, if it waits. */
  call(id: number, kind: AnimaType): void {
    const one = this.waiting.get(id);
    if (one?.kind !== kind) return;
    this.waiting.delete(id);
    one.build();
  }

  clear(): void {
    this.waiting.clear();
    Clock.offFrame(this, this.buildSome);
  }

  private buildSome(): void {
    for (const [id, { kind }] of [...this.waiting].slice(0, A_FRAME)) this.call(id, kind);
    if (this.waiting.size === 0) this.clear();
  }
}
