import { StateInputType } from '../../core/kinds';
import { TimerManager } from '../../core/TimerManager';
import type { SceneFightAvatar } from '../../figures/avatar/SceneFightAvatar';
import type { SceneHero } from '../../figures/avatar/SceneHero';
import { StateInput } from '../../figures/avatar/StateInput';
import type { FightTexts } from './FightTexts';

const HERO_ATT_NUM = 4;
const GAP_MS = 200;
/** State and kind of its numbers. */
const LOOK = 47;

interface SharedHit {
  target: SceneFightAvatar;
  hero: SceneHero;
  text: string;
  left: number;
}

const keyOf = (hero: SceneHero, target: SceneFightAvatar) => `${hero.id}_${target.id}`;

/** A companion's blow that falls in four parts, each with a motion and a number. */
export class SharedHits {
  private readonly pending = new Map<string, SharedHit>();

  constructor(private readonly texts: FightTexts) {}

  /** A newer blow of the same two takes over what is left of the one before. */
  start(target: SceneFightAvatar, hero: SceneHero, damage: number): void {
    const key = keyOf(hero, target);
    const text = `-${Math.trunc(damage / HERO_ATT_NUM)}`;
    this.pending.set(key, { target, hero, text, left: HERO_ATT_NUM });
    this.step(key);
  }

  reset(): void {
    this.pending.clear();
    TimerManager.clear(this, this.step);
  }

  private step(key: string): void {
    const hit = this.pending.get(key);
    if (!hit) return;
    const { target, hero, text } = hit;
    // Figures are used again: under another id it is somebody else.
    const isThere = target.onStage && hero.onStage && keyOf(hero, target) === key;
    if (isThere) {
      hit.left--;
      this.texts.showFly(target, hero, text, LOOK, LOOK);
      hero.handState(StateInput.create(StateInputType.attack, hero.getDir()));
    }
    if (isThere && hit.left > 0) TimerManager.once(GAP_MS, this, this.step, [key], false);
    else this.pending.delete(key);
  }
}
