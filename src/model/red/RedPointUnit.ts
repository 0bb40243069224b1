import { RedConditionType } from '../../core/enums';

/** What a red point waits for: at least so much of a value, or of each item. */
export type RedTarget = number | readonly number[];

/** A red point that shows while all its conditions are met. */
export class RedPointUnit {
  readonly targets = new Map<RedConditionType, RedTarget>();
  /** How many of each item it takes. */
  items: ReadonlyMap<number, number> = new Map();
  /** Kinds whose target is reached. */
  readonly met = new Set<RedConditionType>();
  /** Told last; nothing before the first time. */
  hasRed: boolean | undefined;
  sleep = false;

  constructor(readonly id: number) {}

  setTarget(kind: RedConditionType, target: RedTarget): void {
    this.targets.set(kind, target);
    if (kind !== RedConditionType.item) return;
    const list = typeof target === 'number' ? [] : target;
    this.items = new Map(Array.from({ length: list.length >> 1 }, (_, i) => [list[i * 2], list[i * 2 + 1]]));
  }

  get isMet(): boolean {
    return [...this.targets.keys()].every((kind) => this.met.has(kind));
  }

  /** Notes whether a condition is met. @returns whether that is news. */
  note(kind: RedConditionType, isMet: boolean): boolean {
    if (this.met.has(kind) === isMet) return false;
    if (isMet) this.met.add(kind);
    else this.met.delete(kind);
    return true;
  }
}
