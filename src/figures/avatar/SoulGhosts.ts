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

const PAUSE_MS = 2000;
const IN_FRONT = new Set<number>([
  Direction.top,
  Direction.rightTop,
  Direction.leftTop,
  Direction.left,
  Direction.right,
]);

/** The two ghosts of a soul card: one always flies around its player, the other shows for a pass now and then. */
export class SoulGhosts {
  private ghostEff: SceneMovie | null = null;
  private ghostGapEff: UIMovie | null = null;

  constructor(private readonly body: DisplayNode) {}

  /** They fly before a figure that looks away, and behind one that looks here. */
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
    ghostEff.scaleX = ghostGapEff.scaleX = record.dir >= FIRST_MIRRORED ? -1 : 1;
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
    this.ghostEff = this.ghostGapEff = null;
  }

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
