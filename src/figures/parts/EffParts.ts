import { DisplayNode } from '../../engine';
import { AtlasPart } from './AtlasPart';

/** The first of the directions to the left. They are drawn as the mirrored directions to the right. */
export const FIRST_MIRRORED = 5;

/** The picture of an effect: a single layer. */
export class EffParts extends DisplayNode {
  readonly body = new AtlasPart(this);
  isRepeat = false;
  private onLoaded: (() => void) | null = null;

  get dir(): number {
    return this.body.dir;
  }

  set dir(value: number) {
    this.body.dir = value;
  }

  /**
   * Loads an effect and plays it from its first frame. `mirror` turns the picture if its direction is to the
   * left. `loaded` runs when it is shown, `failed` if it can't be loaded.
   */
  loadAtlasEff(url: string, repeat = false, mirror = false, loaded?: () => void, failed?: () => void): void {
    const { body } = this;
    if (!url || !body.enable || body.urlLoading === url) return;
    this.isRepeat = repeat;
    body.clear();
    this.onLoaded = loaded ?? null;
    body.request(url, (ok) => {
      if (!ok) {
        failed?.();
        // An effect that plays only once would come too late.
        if (!this.isRepeat) body.stopRetrying();
        return;
      }
      if (mirror) this.setParentScX();
      const { orig } = body.texture;
      body.pivot.set(orig.width / 2, orig.height / 2);
      body.play(0, this.isRepeat);
      const { onLoaded } = this;
      this.onLoaded = null;
      onLoaded?.();
    });
  }

  play(repeat = true): void {
    if (!this.body.enable) return;
    this.isRepeat = repeat;
    this.body.play(0, repeat);
  }

  stop(): void {
    this.body.stop();
  }

  clear(): void {
    this.body.clear();
  }

  reset(): void {
    this.onLoaded = null;
    this.isRepeat = false;
    this.body.recycle();
  }

  /** Mirrors the picture if its direction is to the left. */
  setParentScX(): void {
    this.scaleX = this.body.dir >= FIRST_MIRRORED ? -1 : 1;
  }
}
