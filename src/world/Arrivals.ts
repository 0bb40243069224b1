import type { AnimaType } from '../core/kinds';
import { Clock } from '../engine';

/** The most figures that are built in one frame. Building a figure with its head bar takes long. */
const MOST_PER_FRAME = 6;

/** A player or monster that the server has announced, but whose figure isn't built yet. */
interface Arrival {
  id: number;
  kind: AnimaType;
  build: () => void;
}

/** Ids are unique only among figures of the same kind. */
const keyOf = (id: number, kind: AnimaType) => `${kind} ${id}`;

/** Builds the figures of a crowd over several frames. A figure that is needed earlier is built at once. */
export class Arrivals {
  private readonly waiting = new Map<string, Arrival>();
  /** The frame in which `add` last built a figure. */
  private frame = -1;
  /** How many figures `add` has built in the frame `frame`. */
  private built = 0;

  /** Builds a figure now, or in a later frame if enough figures were built in this one. */
  add(id: number, kind: AnimaType, build: () => void): void {
    if (this.frame !== Clock.frame) {
      this.frame = Clock.frame;
      this.built = 0;
    }
    if (this.waiting.size === 0 && this.built < MOST_PER_FRAME) {
      this.built++;
      build();
      return;
    }
    this.waiting.set(keyOf(id, kind), { id, kind, build });
    Clock.onFrame(this, this.buildSome);
  }

  /** Builds a figure at once if it is waiting. */
  buildNow(id: number, kind: AnimaType): void {
    const key = keyOf(id, kind);
    const arrival = this.waiting.get(key);
    this.waiting.delete(key);
    arrival?.build();
  }

  /** Forgets all figures that are waiting. */
  clear(): void {
    this.waiting.clear();
    Clock.offFrame(this, this.buildSome);
  }

  private buildSome(): void {
    const next = [...this.waiting.values()].slice(0, MOST_PER_FRAME);
    for (const { id, kind } of next) this.buildNow(id, kind);
    if (this.waiting.size === 0) this.clear();
  }
}
