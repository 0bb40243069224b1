import { ObjectPool } from '../../core/ObjectPool';
import type { DisplayNode } from '../../engine';
import type { SkillEffMovie } from '../movies/SkillEffMovie';

/** Before a third effect with the same look starts on the same spot, an older one is removed. */
const MOST_COPIES = 2;

/**
 * The skill effects that are playing in one node: on a figure, or on the ground. Removes old ones when too
 * many with the same look play there.
 */
export class SkillEffects {
  private onceEffArr: SkillEffMovie[] = [];

  /**
   * `isHere` says whether an effect still plays in this node. `isSameSpot` says whether two effects with the same look
   * cover each other.
   */
  constructor(
    private readonly isHere: (effect: SkillEffMovie) => boolean,
    private readonly isSameSpot: (effect: SkillEffMovie, other: SkillEffMovie) => boolean = () => true,
  ) {}

  /** Creates the list for a figure. */
  static on(owner: DisplayNode): SkillEffects {
    return new SkillEffects((effect) => effect.parent === owner);
  }

  add(effect: SkillEffMovie): void {
    if (!effect.info.info) return;
    // A delayed effect removes older ones only when it starts.
    if (effect.delayTime > 0) this.onceEffArr.push(effect);
    else this.filterReapeatSkill(effect);
  }

  /** Called when an effect starts. If too many with the same look play on the same spot, removes the older ones. */
  filterReapeatSkill(effect: SkillEffMovie): void {
    this.onceEffArr = this.onceEffArr.filter(
      (other) => other !== effect && this.isHere(other) && !ObjectPool.isPooled(other),
    );
    const copies = this.onceEffArr.filter(
      (other) =>
        other.resFileName === effect.resFileName && other.isPlaying() && this.isSameSpot(other, effect),
    );
    this.onceEffArr.push(effect);
    if (copies.length < MOST_COPIES) return;
    const newest = Math.max(...copies.map(({ bornTime }) => bornTime));
    for (const copy of copies) {
      if (copy.bornTime !== newest) this.remove(copy);
    }
  }

  /** Removes an effect from the list. The effect goes on playing. */
  forget(effect: SkillEffMovie): void {
    this.onceEffArr = this.onceEffArr.filter((other) => other !== effect);
  }

  remove(effect: SkillEffMovie): void {
    this.forget(effect);
    if (this.isHere(effect)) effect.recycle();
  }

  /** Ends all effects. */
  clear(): void {
    for (const effect of this.onceEffArr.splice(0)) {
      if (this.isHere(effect)) effect.recycle();
    }
  }
}
