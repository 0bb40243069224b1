import { AnimaType, Direction } from '../../core/kinds';
import { LoaderRes } from '../../core/LoaderRes';
import type { Cell } from '../../grid/AStar';
import { ZelAstar } from '../../grid/ZelAstar';
import { ZelMapUtil } from '../../grid/ZelMapUtil';
import { PoolAnimation } from '../PoolAnimation';
import { AvatarResUtil } from '../parts/AvatarResUtil';
import { EffParts } from '../parts/EffParts';
import { type SceneBasePro, SceneEffectPro } from '../records';
import { SceneUnit } from '../SceneUnit';

/** Opacity of an effect behind a building. */
const BEHIND = 0.8;

/** An effect on the map. It plays once and goes back to the pool, or repeats until it is removed. */
export class SceneMovie extends SceneUnit {
  declare info: SceneBasePro | null;
  readonly parts = this.addChild(new EffParts());
  private onEnd: (() => void) | null = null;

  constructor(type = AnimaType.Effect) {
    super(type);
    this.parts.dir = Direction.bottom;
  }

  /** Plays the sprite sheet that belongs to its data. */
  play(repeat = true, onEnd?: (() => void) | null): void {
    const url = this.info && AvatarResUtil.ins().getClothUrlByInfo(this.info);
    if (url) this.playUrl(url, repeat, onEnd);
  }

  /** Plays a sprite sheet. `onEnd` runs at the end of the first play, but not for an effect that repeats. */
  playUrl(path: string, repeat = false, onEnd?: (() => void) | null, mirror = false): void {
    const { body } = this.parts;
    this.onEnd = onEnd ?? null;
    if (repeat) body.unlisten('complete', this, this.playerOver);
    else body.listen('complete', this, this.playerOver);
    // If the sheet can't be loaded, the effect ends at once: other code may be waiting for its end.
    const onFailed = repeat ? undefined : () => this.playerOver();
    this.parts.loadAtlasEff(LoaderRes.getResVar(path), repeat, mirror, undefined, onFailed);
  }

  /** Shows an effect on a cell until it is removed. */
  show(id: number, x: number, y: number, resID: number): void {
    this.info ??= new SceneEffectPro(AnimaType.Effect);
    this.info.id = id;
    this.info.resID = resID;
    const { x: left, y: top } = ZelMapUtil.toLocalByXY(x, y);
    this.position.set(left, top);
    this.alpha = ZelAstar.isAlpha({ x, y }) ? BEHIND : 1;
    this.play(true);
  }

  stop(): void {
    this.parts.stop();
    this.parts.clear();
  }

  /** The cell on which the effect lies. */
  getCurPos(): Readonly<Cell> {
    return ZelMapUtil.toLogicByXY(this.x, this.y);
  }

  override isPlaying(): boolean {
    return this.parts.body.playing;
  }

  override reset(): void {
    this.parts.body.unlistenAll();
    this.parts.scale.set(1);
    this.parts.reset();
    this.parts.dir = Direction.bottom;
    this.onEnd = null;
    this.info?.reset();
    super.reset();
  }

  private playerOver(): void {
    const { onEnd } = this;
    this.onEnd = null;
    onEnd?.();
    // The callback may have removed the effect, or started it again.
    if (this.parent && !this.isPlaying()) this.recycle();
  }
}

declare module '../PoolAnimation' {
  interface Pooled {
    SceneMovie: SceneMovie;
  }
}

PoolAnimation.register('SceneMovie', SceneMovie);
