import { RedConditionType } from '../../core/enums';

/** What a condition asks for: at least this value, or a list of item ids, each followed by its count. */
export type RedTarget = number | readonly number[];

/** A red dot that shows while all its conditions are met. */
export class RedPointUnit {
  /** What each condition asks for. */
  readonly targets = new Map<RedConditionType, RedTarget>();
  /** The items that the player needs, and how many of each. */
  items: ReadonlyMap<number, number> = new Map();
  /** The conditions that are met now. */
  readonly met = new Set<RedConditionType>();
  /** The state that was announced last; `undefined` before the first time. */
  hasRed: boolean | undefined;
  /** Whether the red dot keeps its state and isn't checked. */
  sleep = false;

  constructor(readonly id: number) {}

  setTarget(kind: RedConditionType, target: RedTarget): void {
    this.targets.set(kind, target);
    if (kind !== RedConditionType.item) return;
    const list = typeof target === 'number' ? [] : target;
    const pairs = Array.from({ length: list.length >> 1 }, (_, i) => [list[i * 2], list[i * 2 + 1]] as const);
    this.items = new Map(pairs);
  }

  /** Whether all conditions are met. */
  get isMet(): boolean {
    return [...this.targets.keys()].every((kind) => this.met.has(kind));
  }

  /** Sets whether a condition is met. Returns whether that has changed. */
  setMet(kind: RedConditionType, isMet: boolean): boolean {
    if (this.met.has(kind) === isMet) return false;
    if (isMet) this.met.add(kind);
    else this.met.delete(kind);
    return true;
  }
}
