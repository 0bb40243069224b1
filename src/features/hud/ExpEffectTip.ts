import { Tween } from '../../engine';
import { UI_ExpEffect } from '../../gen/Main';

const RISE_MS = 500;
const FADE_MS = 300;
/** While the text fades out, it moves up by this number of pixels. */
const FADE_DISTANCE = 30;

/** A text that moves up from the experience bar and fades out. Objects that are no longer needed are used again. */
export class ExpEffectTip extends UI_ExpEffect {
  private static readonly pool: ExpEffectTip[] = [];

  /** Returns a text object that isn't in use. */
  static getPools(): ExpEffectTip | null {
    return ExpEffectTip.pool.pop() ?? UI_ExpEffect.createInstance();
  }

  /** Removes the text from the screen, so that `getPools` can return it again. */
  static recover(tip: ExpEffectTip): void {
    Tween.kill(tip);
    tip.removeSelf();
    tip.alpha = 1;
    ExpEffectTip.pool.push(tip);
  }

  upData(text: string): void {
    this.alpha = 1;
    this.m_exp.text = text;
  }

  /** Moves the text up to `endY` and fades it out. */
  playEff(endY: number): void {
    const fade = () =>
      Tween.to<ExpEffectTip>(this, { alpha: 0, y: endY }, FADE_MS, {
        onEnd: () => ExpEffectTip.recover(this),
      });
    Tween.to<ExpEffectTip>(this, { y: endY + FADE_DISTANCE }, RISE_MS, { onEnd: fade });
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_ExpEffect.URL]: ExpEffectTip;
  }
}
