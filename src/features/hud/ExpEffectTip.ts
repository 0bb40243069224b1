import { Tween } from '../../engine';
import { UI_ExpEffect } from '../../gen/Main';

const RISE_MS = 500;
const FADE_MS = 300;
/** The text moves the last pixels while it fades. */
const FADE_DISTANCE = 30;

/** A text that rises from the experience bar and fades. Old ones are reused. */
export class ExpEffectTip extends UI_ExpEffect {
  private static readonly pool: ExpEffectTip[] = [];

  /** Returns an unused text. */
  static getPools(): ExpEffectTip | null {
    return ExpEffectTip.pool.pop() ?? (UI_ExpEffect.createInstance() as ExpEffectTip | null);
  }

  /** Removes a text and makes it available again. */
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

  /** Lets the text rise to `endY`. */
  playEff(endY: number): void {
    const fade = () =>
      Tween.to<ExpEffectTip>(this, { alpha: 0, y: endY }, FADE_MS, {
        onEnd: () => ExpEffectTip.recover(this),
      });
    Tween.to<ExpEffectTip>(this, { y: endY + FADE_DISTANCE }, RISE_MS, { onEnd: fade });
  }
}
