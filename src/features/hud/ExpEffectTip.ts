import { Tween } from '../../engine';
import { UI_ExpEffect } from '../../gen/Main';

const RISE_MS = 500;
const FADE_MS = 300;
const REST = 30;

/** A line of experience that rises from its bar and fades. Lines are used again. */
export class ExpEffectTip extends UI_ExpEffect {
  private static readonly pool: ExpEffectTip[] = [];

  static getPools(): ExpEffectTip | null {
    return ExpEffectTip.pool.pop() ?? (UI_ExpEffect.createInstance() as ExpEffectTip | null);
  }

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

  playEff(endY: number): void {
    const fade = () =>
      Tween.to<ExpEffectTip>(this, { alpha: 0, y: endY }, FADE_MS, {
        onEnd: () => ExpEffectTip.recover(this),
      });
    Tween.to<ExpEffectTip>(this, { y: endY + REST }, RISE_MS, { onEnd: fade });
  }
}
