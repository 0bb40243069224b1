import { MovieUIType } from '../../../core/kinds';
import { TimerManager } from '../../../core/TimerManager';
import { PoolAnimation } from '../../../figures/PoolAnimation';
import type { UI_PowerTip } from '../../../gen/Attribute';

const STEP_MS = 70;
/** The number grows in about this many steps. */
const STEPS = 20;
/** How long the final number stays visible, in milliseconds. */
const REST_MS = 1000;
/** Id of the animation that is played at the beginning. */
const FLASH = 5904;

/** A number that shows a gain of the player. It counts up from 0 to the gain, and then disappears. */
export class CountUpTip {
  /** The final number; 0 if nothing is shown. */
  maxValue = 0;
  /** The number that is visible now, while it grows. */
  curValue = 0;
  private isCounting = false;
  private readonly flash = PoolAnimation.createUIMovie();

  constructor(readonly view: Pick<UI_PowerTip, 'm_value' | 'm_mode' | 'visible' | 'setXY'>) {
    view.visible = false;
    view.m_mode.node = this.flash;
  }

  /** Shows a gain. If the last gain is still visible, the two are added together. */
  setData(gain: number): void {
    this.maxValue += gain;
    this.view.visible = true;
    if (this.curValue === 0) {
      this.flash.play(FLASH, MovieUIType.EffUI);
      this.curValue = this.step;
    }
    // Don't start the timer again if it runs already. Otherwise many quick gains would delay each step.
    if (this.isCounting) return;
    this.isCounting = true;
    TimerManager.clear(this, this.hide);
    TimerManager.loop(STEP_MS, this, this.count);
  }

  private get step(): number {
    return Math.ceil(this.maxValue / STEPS);
  }

  private count(turns = 1): void {
    this.curValue = Math.min(this.curValue + this.step * turns, this.maxValue);
    this.view.m_value.text = `+ ${this.curValue}`;
    if (this.curValue < this.maxValue) return;
    this.isCounting = false;
    TimerManager.clear(this, this.count);
    TimerManager.once(REST_MS, this, this.hide);
  }

  private hide(): void {
    this.maxValue = 0;
    this.curValue = 0;
    this.view.visible = false;
    this.view.m_value.text = '';
  }
}
