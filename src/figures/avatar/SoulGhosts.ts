import { ConfigData } from '../../core/ConfigData';
import { Direction } from '../../core/kinds';
import { TimerManager } from '../../core/TimerManager';
import type { DisplayNode } from '../../engine';
import type { SceneMovie } from '../movies/SceneMovie';
import type { UIMovie } from '../movies/UIMovie';
import { PoolAnimation } from '../PoolAnimation';
import { AvatarResUtil } from '../parts/AvatarResUtil';
import { FIRST_MIRRORED } from '../parts/EffParts';
import type { ScenePlayerPro } from '../records';
import { GHOST_PAUSE_ROW } from './UIAvatar';

/** How long the second ghost stays away when the table doesn't say it. */
const PAUSE_MS = 2000;
/** The directions in which the ghosts fly in front of the player: he looks away or to the side. */
const IN_FRONT = new Set<number>([
  Direction.top,
  Direction.rightTop,
  Direction.leftTop,
  Direction.left,
  Direction.right,
]);

/**
 * The two ghosts of a soul card. One always flies around the player, the other one appears from time to time.
 */
export class SoulGhosts {
  /** The ghost that always flies around the player. */
  private ghostEff: SceneMovie | null = null;
  /** The ghost that appears from time to time. */
  private ghostGapEff: UIMovie | null = null;

  /** `body` is the node into which the ghosts are put. */
  constructor(private readonly body: DisplayNode) {}

  /** Shows the ghosts in the player's direction, in front of him or behind him. */
  updateEffZOrder(record: ScenePlayerPro): void {
    this.ghostEff ??= PoolAnimation.createSceneMovie();
    this.ghostGapEff ??= PoolAnimation.createUIMovie();
    const { body, ghostEff, ghostGapEff } = this;
    if (IN_FRONT.has(record.dir)) {
      body.addChild(ghostEff, ghostGapEff);
    } else {
      body.addChildAt(ghostGapEff, 0);
      body.addChildAt(ghostEff, 0);
    }
    const scaleX = record.dir >= FIRST_MIRRORED ? -1 : 1;
    ghostEff.scaleX = scaleX;
    ghostGapEff.scaleX = scaleX;
    const urls = AvatarResUtil.ins();
    const loop = urls.getGhostJsonUrl(record.getGostLoopPlayFileName());
    const gap = urls.getGhostJsonUrl(record.getGostGapPlayFileName());
    if (loop) ghostEff.playUrl(loop, true);
    if (gap) ghostGapEff.playUrl(gap, true, this.gostPlayOver);
    this.gostPlayOver();
  }

  remove(): void {
    TimerManager.clear(this, this.onDelayPlayGhost);
    this.ghostEff?.recycle();
    this.ghostGapEff?.recycle();
    this.ghostEff = null;
    this.ghostGapEff = null;
  }

  /** Hides the second ghost until its pause has ended. */
  private readonly gostPlayOver = () => {
    if (!this.ghostGapEff) return;
    this.ghostGapEff.visible = false;
    this.ghostGapEff.stop();
    const pause = ConfigData.ins().CommonParams[GHOST_PAUSE_ROW]?.Params?.[0] ?? PAUSE_MS;
    TimerManager.once(pause, this, this.onDelayPlayGhost);
  };

  private onDelayPlayGhost(): void {
    if (!this.ghostGapEff) return;
    this.ghostGapEff.visible = true;
    this.ghostGapEff.startPlay();
  }
}
