import { Direction, MovieUIType } from '../../core/kinds';
import { LoaderRes } from '../../core/LoaderRes';
import { ResUrl } from '../../core/ResUrl';
import { DisplayNode, Tween } from '../../engine';
import { PoolAnimation } from '../PoolAnimation';
import { EffParts } from '../parts/EffParts';
import { SceneUnit } from '../SceneUnit';

/** Plays an effect in a window or on a figure: once, some times, or until it is stopped. */
export class UIMovie extends DisplayNode {
  /** Goes back to the pool at the end of a single play, instead of only leaving its parent. */
  onceRecycle = false;

  protected readonly parts = this.addChild(new EffParts());
  private onEnd: (() => void) | null = null;
  private passes = 0;

  constructor() {
    super();
    SceneUnit.checkCreate?.(this);
    this.touchable = false;
    this.parts.dir = Direction.bottom;
  }

  get mainBody(): EffParts['body'] {
    return this.parts.body;
  }

  play(
    id: number | string,
    folder: string = MovieUIType.SkillUI,
    repeat = false,
    onEnd?: (() => void) | null,
  ): void {
    this.playUrl(ResUrl.getEffByDir(id, folder), repeat, onEnd);
  }

  /** `onEnd` runs at the end of every pass. */
  playUrl(
    path: string,
    repeat = false,
    onEnd?: (() => void) | null,
    mirror = false,
    onLoaded?: () => void,
  ): void {
    this.onEnd = onEnd ?? null;
    this.mainBody.listen('complete', this, this.onPass);
    this.parts.loadAtlasEff(LoaderRes.getResVar(path), repeat, mirror, onLoaded, () => this.onMissing());
  }

  /** Passes to play; 0 leaves a repeating effect without an end. */
  playNum(count: number): void {
    if (this.passes === count) return;
    this.passes = count;
    this.parts.isRepeat = count > 1;
  }

  startPlay(): void {
    this.parts.play(true);
  }

  stop(): void {
    this.parts.stop();
  }

  isPlaying(): boolean {
    return this.mainBody.playing;
  }

  moveTo(x = 0, y = 0): void {
    this.position.set(x, y);
  }

  reset(): void {
    Tween.kill(this);
    this.visible = true;
    this.alpha = 1;
    this.mainBody.unlistenAll();
    this.parts.scale.set(1);
    this.parts.reset();
    this.parts.dir = Direction.bottom;
    this.passes = 0;
    this.onEnd = null;
  }

  recycle(): void {
    this.reset();
    this.name = '';
    this.onceRecycle = false;
    this.moveTo();
    this.scale.set(1);
    this.removeSelf();
    SceneUnit.recycleHandler?.(this);
  }

  /** For movies that must not be used again. */
  dispose(): void {
    this.reset();
    this.removeSelf();
    this.destroy({ children: true });
  }

  /** An effect that can't be had counts as played, so that whoever waits for its end goes on. */
  private onMissing(): void {
    if (this.parts.isRepeat && this.passes === 0) return;
    this.parts.isRepeat = false;
    this.onPass();
  }

  protected onPass(): void {
    this.onEnd?.();
    if (this.parts.isRepeat && this.passes > 1) {
      this.passes--;
      if (this.passes <= 1) {
        this.parts.isRepeat = false;
        this.mainBody.play(0, false);
      }
      return;
    }
    if (this.parts.isRepeat) return;
    if (this.onceRecycle) this.recycle();
    else this.removeSelf();
  }
}

declare module '../PoolAnimation' {
  interface Pooled {
    UIMovie: UIMovie;
  }
}

PoolAnimation.register('UIMovie', UIMovie);
