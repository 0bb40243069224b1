import { Clock, Ease, Emitter, FrameOrder } from '../engine';
import type { PageState, TransitionDef, TransitionStep } from './format';
import { applyState, readState } from './Gear';
import type { UiObject } from './UiObject';

type Values = Record<string, number>;

/** Whose parts move. */
interface Moved extends UiObject {
  child(name: string): UiObject;
}

interface Move {
  step: TransitionStep;
  object: UiObject;
  from: Values | null;
  done: boolean;
  /** What a step without duration changed, for the way back. */
  undo: (() => void) | null;
}

const DEFAULT_EASE = 'linear';

/** An animation of a component's children, drawn up in its layout. */
export class Transition extends Emitter {
  readonly name: string;
  private readonly length: number;
  private moves: Move[] = [];
  private elapsed = 0;
  private backwards = false;
  private left = 0;
  private onEnd: (() => void) | undefined;
  private running = false;

  constructor(
    private readonly component: Moved,
    private readonly def: TransitionDef,
  ) {
    super();
    this.name = def.name;
    this.length = Math.max(
      0,
      ...def.steps.map((step) => step.at + (step.duration ?? 0) * ((step.repeat ?? 0) + 1)),
    );
    if (def.auto) {
      component.listen('shown', this, () => this.play(undefined, def.auto));
      component.listen('hidden', this, () => this.stop());
    }
  }

  get playing(): boolean {
    return this.running;
  }

  /** Plays that many times, endlessly with −1. A new start replaces the one that runs. */
  play(onEnd?: () => void, times = 1, delay = 0): void {
    this.start(false, onEnd, times, delay);
  }

  playBackwards(onEnd?: () => void, times = 1, delay = 0): void {
    this.start(true, onEnd, times, delay);
  }

  /** Stops where it is, or at the last picture. The end callback doesn't run. */
  stop(toEnd = false): void {
    if (toEnd && this.running) this.showAt(this.length);
    this.running = false;
    Clock.offFrame(this, this.advance);
  }

  /** Hears of a mark that the layout sets on a step. */
  onLabel(label: string, owner: object, handler: () => void): void {
    this.listen(`label:${label}`, owner, handler);
  }

  private start(backwards: boolean, onEnd: (() => void) | undefined, times: number, delay: number): void {
    this.stop();
    this.backwards = backwards;
    this.onEnd = onEnd;
    this.left = times;
    this.elapsed = -delay;
    this.running = true;
    this.prepare();
    Clock.onFrame(this, this.advance, FrameOrder.tweens);
    if (delay === 0) this.showAt(0);
  }

  private prepare(): void {
    this.moves = this.def.steps.map((step) => ({
      step,
      object: step.target ? this.component.child(step.target) : this.component,
      from: null,
      done: false,
      undo: null,
    }));
  }

  private advance(delta: number): void {
    this.elapsed += delta;
    if (this.elapsed < 0) return;
    this.showAt(Math.min(this.elapsed, this.length));
    if (this.elapsed < this.length) return;
    if (this.left > 0) this.left--;
    if (this.left !== 0) {
      this.elapsed = 0;
      for (const move of this.moves) move.done = false;
      return;
    }
    this.stop();
    this.onEnd?.();
  }

  private showAt(time: number): void {
    const at = this.backwards ? this.length - time : time;
    // What lies ahead is taken back first, once and from its end: earlier steps may move the same things.
    for (let i = this.moves.length - 1; i >= 0; i--)
      if (at < this.moves[i].step.at) this.takeBack(this.moves[i]);
    for (const move of this.moves) if (at >= move.step.at) this.moveTo(move, at - move.step.at);
  }

  private takeBack(move: Move): void {
    if (this.backwards) move.undo?.();
    for (const [key, begin] of Object.entries(move.from ?? {})) write(move.object, key, begin);
    move.undo = move.from = null;
  }

  private moveTo(move: Move, into: number): void {
    const { step, object } = move;
    const duration = step.duration ?? 0;
    if (duration === 0) {
      if (!move.done) this.jump(move);
      return;
    }
    move.from ??= startOf(object, step);
    if (!move.done) this.mark(move);
    const passes = (step.repeat ?? 0) + 1;
    const pass = Math.min(into / duration, passes);
    let part = pass === passes ? 1 : pass % 1;
    if (step.yoyo && Math.min(Math.floor(pass), passes - 1) % 2 === 1) part = 1 - part;
    const eased = Ease[step.ease ?? DEFAULT_EASE](part);
    for (const [key, end] of Object.entries(flatten(step.to))) {
      const begin = move.from[key];
      write(object, key, begin + (end - begin) * eased);
    }
  }

  private jump(move: Move): void {
    const { object } = move;
    const { visible, ...look } = move.step.to;
    const before: PageState = {};
    for (const key of Object.keys(look) as (keyof PageState)[])
      Object.assign(before, { [key]: readState(object, key) });
    const wasVisible = object.visible;
    move.undo = () => {
      if (visible !== undefined) object.visible = wasVisible;
      applyState(object, before);
    };
    if (visible !== undefined) object.visible = visible;
    applyState(object, look);
    this.mark(move);
  }

  private mark(move: Move): void {
    move.done = true;
    if (move.step.label) this.raise(`label:${move.step.label}`);
  }
}

/** The numbers of a state, each under a name of its own. */
function flatten(state: PageState): Values {
  const { scale, ...rest } = state;
  const values: Values = {};
  for (const [key, value] of Object.entries(rest)) if (typeof value === 'number') values[key] = value;
  if (scale) [values.scaleX, values.scaleY] = scale;
  return values;
}

function startOf(object: UiObject, step: TransitionStep): Values {
  const given = flatten(step.from ?? {});
  const values: Values = {};
  for (const key of Object.keys(flatten(step.to))) values[key] = given[key] ?? readValue(object, key);
  return values;
}

function readValue(object: UiObject, key: string): number {
  return key === 'rotation' ? object.angle : (object as unknown as Values)[key];
}

function write(object: UiObject, key: string, value: number): void {
  if (key === 'rotation') object.angle = value;
  else (object as unknown as Values)[key] = value;
}
