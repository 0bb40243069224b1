import { ObjectPool } from '../../core/ObjectPool';
import type { DisplayNode } from '../../engine';
import type { SkillEffMovie } from '../movies/SkillEffMovie';

/** More copies of an effect than this at one spot only blur it. */
const MOST_COPIES = 2;

const isPooled = (effect: SkillEffMovie) => Reflect.get(effect, ObjectPool.POOLSIGN) === true;

/**
 * The effects of skills that play in one place, a figure or the ground. When a third copy of one starts, the
 * older two make room but for the newest.
 */
export class SkillEffects {
  private onceEffArr: SkillEffMovie[] = [];

  constructor(
    private readonly isHere: (effect: SkillEffMovie) => boolean,
    /** Whether two effects of one look are copies. */
    private readonly isSame: (one: SkillEffMovie, other: SkillEffMovie) => boolean = () => true,
  ) {}

  static on(owner: DisplayNode): SkillEffects {
    return new SkillEffects((effect) => effect.parent === owner);
  }

  add(effect: SkillEffMovie): void {
    if (!effect.info.info) return;
    // One that waits makes no others go before it starts.
    if (effect.delayTime > 0) this.onceEffArr.push(effect);
    else this.filterReapeatSkill(effect);
  }

  filterReapeatSkill(effect: SkillEffMovie): void {
    this.onceEffArr = this.onceEffArr.filter((one) => one !== effect && this.isHere(one) && !isPooled(one));
    const copies = this.onceEffArr.filter(
      (one) => one.resFileName === effect.resFileName && one.isPlaying() && this.isSame(one, effect),
    );
    this.onceEffArr.push(effect);
    if (copies.length < MOST_COPIES) return;
    const newest = Math.max(...copies.map(({ bornTime }) => bornTime));
    for (const one of copies) if (one.bornTime !== newest) this.remove(one);
  }

  forget(effect: SkillEffMovie): void {
    this.onceEffArr = this.onceEffArr.filter((one) => one !== effect);
  }

  remove(effect: SkillEffMovie): void {
    this.forget(effect);
    if (this.isHere(effect)) effect.recycle();
  }

  clear(): void {
    for (const effect of this.onceEffArr.splice(0)) if (this.isHere(effect)) effect.recycle();
  }
}
