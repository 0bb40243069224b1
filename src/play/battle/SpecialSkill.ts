import { SingletonError } from '../../core/BaseClass';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { Observer } from '../../core/Observer';
import type { myDoings } from './myDoings';

const made = new Set<unknown>();

/**
 * A skill that moves or hides people. While the own player is one of them its other doings are held still.
 * They are handed in: whoever runs them loads the skills, which need this class by then.
 */
export abstract class SpecialSkill {
  constructor(protected readonly doings: typeof myDoings) {
    if (made.has(this.constructor)) throw new SingletonError(this);
    made.add(this.constructor);
  }

  /** Plays what the server tells. */
  abstract onResponse(...reply: never[]): void;

  /** A new map ends it. */
  onMapLoading(): void {
    this.doings.release();
  }

  /** The own player is free: what it did before goes on. */
  onMyActionDone(): void {
    this.doings.release();
    this.doings.goOn();
    Observer.ins().notify(MyselfEvent.SKILL_RELEASE_SKILL);
  }

  /** The own player is free, and does nothing yet. */
  reset(): void {
    this.doings.release();
    Observer.ins().notify(MyselfEvent.SKILL_RELEASE_SKILL);
  }
}
