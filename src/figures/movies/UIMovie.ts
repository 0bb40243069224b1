import { Direction, MovieUIType } from '../../core/kinds';
import { LoaderRes } from '../../core/LoaderRes';
import { ResUrl } from '../../core/ResUrl';
import { DisplayNode, Tween } from '../../engine';
import { PoolAnimation } from '../PoolAnimation';
import { EffParts } from '../parts/EffParts';
import { SceneUnit } from '../SceneUnit';

/** An effect in a window or on a figure. It plays once, several times, or until it is stopped. */
export class UIMovie extends DisplayNode {
  /** Whether the effect goes back to the pool at its end. Otherwise it only leaves its parent. */
  onceRecycle = false;

  protected readonly parts = this.addChild(new EffParts());
  private onEnd: (() => void) | null = null;
  /** How often the effect still plays. 0 means once, or without an end if it repeats. */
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

  /** Plays the effect with an id from a folder. `onEnd` runs each time when the last frame has been shown. */
  play(
    id: number | string,
    folder: string = MovieUIType.SkillUI,
    repeat = false,
    onEnd?: (() => void) | null,
  ): void {
    this.playUrl(ResUrl.getEffByDir(id, folder), repeat, onEnd);
  }

  /** Plays a sprite sheet. `onEnd` runs each time when its last frame has been shown. */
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

  /** Sets how often the effect plays. 0 changes nothing: it plays once, or without an end if it repeats. */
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

  /** Destroys the movie, so that it isn't used again. */
  dispose(): void {
    this.reset();
    this.removeSelf();
    this.destroy({ children: true });
  }

  /** The sprite sheet can't be loaded: ends the effect at once, because other code may be waiting for its end. */
  private onMissing(): void {
    if (this.parts.isRepeat && this.passes === 0) return;
    this.parts.isRepeat = false;
    this.onPass();
  }

  /** Runs each time when the last frame has been shown. */
  protected onPass(): void {
    this.onEnd?.();
    if (!this.parts.isRepeat) {
      if (this.onceRecycle) this.recycle();
      else this.removeSelf();
      return;
    }
    if (this.passes <= 1) return;
    this.passes--;
    if (this.passes > 1) return;
    // The last play: it doesn't repeat, so the effect ends after it.
    this.parts.isRepeat = false;
    this.mainBody.play(0, false);
  }
}

declare module '../PoolAnimation' {
  interface Pooled {
    UIMovie: UIMovie;
  }
}

PoolAnimation.register('UIMovie', UIMovie);
