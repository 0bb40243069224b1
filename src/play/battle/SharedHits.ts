import { StateInputType } from '../../core/kinds';
import { TimerManager } from '../../core/TimerManager';
import type { SceneFightAvatar } from '../../figures/avatar/SceneFightAvatar';
import type { SceneHero } from '../../figures/avatar/SceneHero';
import { StateInput } from '../../figures/avatar/StateInput';
import type { FightTexts } from './FightTexts';

/** Number of parts of a hit. */
const HERO_ATT_NUM = 4;
/** Milliseconds between two parts. */
const GAP_MS = 200;
/** State number and kind of the texts for the parts of a hit. */
const LOOK = 47;

interface SharedHit {
  target: SceneFightAvatar;
  hero: SceneHero;
  text: string;
  /** Number of parts of the hit that are still to come. */
  left: number;
}

const keyOf = (hero: SceneHero, target: SceneFightAvatar) => `${hero.id}_${target.id}`;

/** Shows a companion's hit in four parts, each with a motion and a quarter of the damage. */
export class SharedHits {
  private readonly pending = new Map<string, SharedHit>();

  constructor(private readonly texts: FightTexts) {}

  /** Starts a hit. It replaces an unfinished one of the same companion on the same target. */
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

  /** Shows the next part of a hit. */
  private step(key: string): void {
    const hit = this.pending.get(key);
    if (!hit) return;
    const { target, hero, text } = hit;
    // Figures are reused: if the id has changed, this one is somebody else now.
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
