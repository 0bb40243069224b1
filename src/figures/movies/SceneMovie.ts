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

const BEHIND = 0.8;

/** An effect on the map. It plays once and goes back to the pool, or goes on until its owner takes it away. */
export class SceneMovie extends SceneUnit {
  declare info: SceneBasePro | null;
  readonly parts = this.addChild(new EffParts());
  private onEnd: (() => void) | null = null;

  constructor(type = AnimaType.Effect) {
    super(type);
    this.parts.dir = Direction.bottom;
  }

  /** Plays the sheet of its record. */
  play(repeat = true, onEnd?: (() => void) | null): void {
    const url = this.info && AvatarResUtil.ins().getClothUrlByInfo(this.info);
    if (url) this.playUrl(url, repeat, onEnd);
  }

  playUrl(path: string, repeat = false, onEnd?: (() => void) | null, mirror = false): void {
    const { body } = this.parts;
    this.onEnd = onEnd ?? null;
    if (repeat) body.unlisten('complete', this, this.playerOver);
    else body.listen('complete', this, this.playerOver);
    // An effect that can't be had counts as played, so that whoever waits for its end goes on.
    const failed = repeat ? undefined : () => this.playerOver();
    this.parts.loadAtlasEff(LoaderRes.getResVar(path), repeat, mirror, undefined, failed);
  }

  /** Lies on a cell until it is taken away. */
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
    const run = this.onEnd;
    this.onEnd = null;
    run?.();
    // The callback may have taken it away, or played it anew.
    if (this.parent && !this.isPlaying()) this.recycle();
  }
}

declare module '../PoolAnimation' {
  interface Pooled {
    SceneMovie: SceneMovie;
  }
}

PoolAnimation.register('SceneMovie', SceneMovie);
