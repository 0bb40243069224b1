import { Clock, Ease, Emitter, FrameOrder } from '../engine';
import type { PageState, TransitionDef, TransitionStep } from './format';
import { applyState, type ObjectState, readState } from './objectState';
import type { UiObject } from './UiObject';

/** Value of `times` for a transition that plays until it is stopped. */
export const ENDLESS = -1;

interface PlayOptions {
  /** How many times the transition plays. */
  times?: number;
  /** Runs after the last time. It doesn't run after `stop`. */
  onEnd?: () => void;
}

/** The component whose layout contains the transition. */
interface AnimatedComponent extends UiObject {
  child(name: string): UiObject;
}

type Values = Record<string, number>;

/** One step of a transition. It changes properties of one object. */
abstract class PlayingStep {
  /** Whether the step has begun. The transition resets this each time it starts again. */
  hasBegun = false;

  constructor(
    readonly def: TransitionStep,
    protected readonly object: UiObject,
    private readonly onLabel: (label: string) => void,
  ) {}

  /** Shows the object as it is `time` milliseconds after the beginning of the step. */
  abstract show(time: number): void;

  /** Takes back the changes of the step, because the transition is now at a moment before it. */
  abstract revert(isBackwards: boolean): void;

  protected begin(): void {
    this.hasBegun = true;
    if (this.def.label) this.onLabel(this.def.label);
  }
}

/** A step with a duration: numeric properties move from their start values to their end values. */
class MovingStep extends PlayingStep {
  /** The properties with their start and end values; null before the step. */
  private changes: [key: string, start: number, end: number][] | null = null;

  show(time: number): void {
    this.changes ??= this.readChanges();
    const { changes } = this;
    if (!this.hasBegun) this.begin();
    const part = Ease[this.def.ease ?? 'linear'](progressAt(this.def, time));
    for (const [key, start, end] of changes) this.values[key] = start + (end - start) * part;
  }

  revert(): void {
    for (const [key, start] of this.changes ?? []) this.values[key] = start;
    this.changes = null;
  }

  private get values(): Values {
    return this.object as unknown as Values;
  }

  /** Start values that the layout leaves out are the object's present ones. */
  private readChanges(): [key: string, start: number, end: number][] {
    const starts = numbersOf(this.def.from ?? {});
    const ends = numbersOf(this.def.to);
    return Object.entries(ends).map(([key, end]) => [key, starts[key] ?? this.values[key], end]);
  }
}

/** A step without a duration: properties change at once. */
class InstantStep extends PlayingStep {
  /** The changed properties as they were before the step; null before the step. */
  private before: ObjectState | null = null;

  show(): void {
    if (this.hasBegun) return;
    const { object, def } = this;
    const keys = Object.keys(def.to) as (keyof ObjectState)[];
    this.before = Object.fromEntries(keys.map((key) => [key, readState(object, key)]));
    applyState(object, def.to);
    this.begin();
  }

  /**
   * Restores the old values if the transition plays backwards. If it starts again, the change stays until this step.
   */
  revert(isBackwards: boolean): void {
    if (isBackwards && this.before) applyState(this.object, this.before);
    this.before = null;
  }
}

/** An animation of a component and its children. Its steps are part of the component's layout. */
export class Transition extends Emitter {
  readonly name: string;
  /** Milliseconds from the start to the end of the last step. */
  private readonly length: number;
  private steps: PlayingStep[] = [];
  private elapsed = 0;
  private isBackwards = false;
  /** How many times the transition still plays, this time included; `ENDLESS` until it is stopped. */
  private timesLeft = 0;
  private onEnd: (() => void) | undefined;
  private isPlaying = false;

  constructor(
    private readonly component: AnimatedComponent,
    private readonly def: TransitionDef,
  ) {
    super();
    this.name = def.name;
    this.length = Math.max(0, ...def.steps.map(endOf));
    if (def.auto) {
      component.listen('shown', this, () => this.play({ times: def.auto }));
      component.listen('hidden', this, () => this.stop());
    }
  }

  get playing(): boolean {
    return this.isPlaying;
  }

  /** Plays from the beginning, also if the transition is playing already. */
  play(options: PlayOptions = {}): void {
    this.isBackwards = false;
    this.start(options);
  }

  playBackwards(options: PlayOptions = {}): void {
    this.isBackwards = true;
    this.start(options);
  }

  /** Stops the transition. The objects stay as they are now. */
  stop(): void {
    this.isPlaying = false;
    Clock.offFrame(this, this.advance);
  }

  /** Calls `handler` on `owner` when the step with this label in the layout begins. */
  onLabel(label: string, owner: object, handler: () => void): void {
    this.listen(`label:${label}`, owner, handler);
  }

  private start({ times = 1, onEnd }: PlayOptions): void {
    this.stop();
    this.onEnd = onEnd;
    this.timesLeft = times;
    this.elapsed = 0;
    this.isPlaying = true;
    this.steps = this.def.steps.map((step) => this.makeStep(step));
    Clock.onFrame(this, this.advance, FrameOrder.tweens);
    this.showAt(0);
  }

  private makeStep(def: TransitionStep): PlayingStep {
    const object = def.target ? this.component.child(def.target) : this.component;
    const Step = def.duration ? MovingStep : InstantStep;
    return new Step(def, object, (label) => this.raise(`label:${label}`));
  }

  private advance(delta: number): void {
    this.elapsed += delta;
    this.showAt(Math.min(this.elapsed, this.length));
    if (this.elapsed < this.length) return;
    if (this.timesLeft > 0) this.timesLeft--;
    if (this.timesLeft === 0) {
      this.stop();
      this.onEnd?.();
      return;
    }
    this.elapsed = 0;
    for (const step of this.steps) step.hasBegun = false;
  }

  /** Shows the component as it is `elapsed` milliseconds after the start. */
  private showAt(elapsed: number): void {
    const time = this.isBackwards ? this.length - elapsed : elapsed;
    // Several steps may change the same property. So later steps are reverted before earlier ones.
    for (let i = this.steps.length - 1; i >= 0; i--) {
      const step = this.steps[i];
      if (time < step.def.at) step.revert(this.isBackwards);
    }
    for (const step of this.steps) {
      if (time >= step.def.at) step.show(time - step.def.at);
    }
  }
}

function endOf({ at, duration = 0, repeat = 0 }: TransitionStep): number {
  return at + duration * (repeat + 1);
}

/**
 * How far a step has come after `time` milliseconds, from 0 to 1. With `yoyo`, every second repetition runs back to 0.
 */
function progressAt({ duration = 0, repeat = 0, yoyo }: TransitionStep, time: number): number {
  const passes = repeat + 1;
  const passed = Math.min(time / duration, passes);
  const part = passed === passes ? 1 : passed % 1;
  const pass = Math.min(Math.floor(passed), passes - 1);
  const runsBack = yoyo && pass % 2 === 1;
  return runsBack ? 1 - part : part;
}

/** The numeric properties of a state, under the names that they have in the object. */
function numbersOf(state: PageState): Values {
  const { scale, ...others } = state;
  const values: Values = {};
  for (const [key, value] of Object.entries(others)) {
    if (typeof value === 'number') values[key === 'rotation' ? 'angle' : key] = value;
  }
  if (scale) [values.scaleX, values.scaleY] = scale;
  return values;
}
