import { ConfigData } from '../../core/ConfigData';
import { MovieUIType } from '../../core/kinds';
import { serverNow } from '../../core/serverDate';
import { TimerManager } from '../../core/TimerManager';
import type { DisplayNode } from '../../engine';
import type { UIMovie } from '../movies/UIMovie';
import { PoolAnimation } from '../PoolAnimation';

/** The monster with the shield. */
interface Bearer extends DisplayNode {
  readonly info: { yaoShuangDunId: number; yaoShuangDunTime: number } | null;
  isDead(): boolean;
}

/** Position of the shield's effect among the children of the monster. */
const SHIELD_DEPTH = 3;

/** The three effects of a shield, by their place in the table. */
enum Effect {
  /** Plays once when the shield recovers. */
  restored = 0,
  /** Plays while the monster has the shield. */
  standing = 1,
  /** Plays once when the shield breaks. */
  broken = 2,
}

/** The branded shield around a monster. It breaks in a fight, and recovers at a time that the server sends. */
export class BrandedShield {
  private movie: UIMovie | null = null;
  /** Whether the effect of the breaking shield is playing. */
  private isBreaking = false;
  /** The recovery time for which the shield was last shown broken or restored. It prevents a second effect. */
  private shownTime = 0;

  constructor(private readonly monster: Bearer) {}

  /** Shows the shield as it is now: broken before its recovery time, restored at this time, and standing after it. */
  update(): void {
    const { yaoShuangDunId = 0, yaoShuangDunTime: recoveryTime = 0 } = this.monster.info ?? {};
    const effects = yaoShuangDunId > 0 ? ConfigData.ins().Rimeglowsuit[yaoShuangDunId]?.eff : undefined;
    if (!effects || this.monster.isDead()) {
      this.remove();
      return;
    }
    const secondsLeft = recoveryTime - serverNow();
    if (secondsLeft > 0) {
      TimerManager.once(secondsLeft * 1000, this, this.update);
      this.showBroken(effects[Effect.broken], recoveryTime);
      return;
    }
    TimerManager.clear(this, this.update);
    if (secondsLeft === 0 && this.shownTime !== recoveryTime) {
      this.shownTime = recoveryTime;
      this.play(effects[Effect.restored], this.onShieldOver);
    } else {
      this.play(effects[Effect.standing]);
    }
  }

  remove(): void {
    this.shownTime = -1;
    this.isBreaking = false;
    TimerManager.clearAll(this);
    this.movie?.recycle();
    this.movie = null;
  }

  /** Plays the effect of the breaking shield, unless the shield is broken already. */
  private showBroken(effect: number, recoveryTime: number): void {
    const isStanding = Boolean(this.movie?.parent) && !this.isBreaking;
    if (!isStanding) return;
    this.isBreaking = true;
    this.shownTime = recoveryTime;
    this.play(effect, this.onShieldPlayOver);
  }

  /** Plays an effect once and then calls `onEnd`. Without `onEnd` the effect repeats. */
  private play(effect: number, onEnd?: () => void): void {
    const { monster } = this;
    this.movie ??= PoolAnimation.createUIMovie();
    if (!this.movie.parent) monster.addChildAt(this.movie, Math.min(SHIELD_DEPTH, monster.children.length));
    this.movie.play(effect, MovieUIType.SceneEff, !onEnd, onEnd);
  }

  private readonly onShieldPlayOver = () => {
    this.isBreaking = false;
  };

  /** The shield has recovered. It is shown standing a moment later, when the ended effect has left the monster. */
  private readonly onShieldOver = () => TimerManager.callLater(this, this.update);
}
