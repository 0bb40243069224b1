import { MovieUIType } from '../../../core/kinds';
import { TimerManager } from '../../../core/TimerManager';
import { PoolAnimation } from '../../../figures/PoolAnimation';
import type { UI_PowerTip } from '../../../gen/Attribute';

const STEP_MS = 70;
/** About how many steps the count takes. */
const STEPS = 20;
/** How long the final number is shown. */
const REST_MS = 1000;
/** Id of the effect at the beginning. */
const FLASH = 5904;

/** A number that counts up to what the player has gained, and then disappears. */
export class CountUpTip {
  /** The number at which the count ends; 0 while nothing is shown. */
  maxValue = 0;
  /** The number that is shown now. */
  curValue = 0;
  private isCounting = false;
  private readonly flash = PoolAnimation.createUIMovie();

  constructor(readonly view: Pick<UI_PowerTip, 'm_value' | 'm_mode' | 'visible' | 'setXY'>) {
    view.visible = false;
    view.m_mode.node = this.flash;
  }

  /** Shows a gain. If an earlier one is still visible, the gain is added to it. */
  setData(gain: number): void {
    this.maxValue += gain;
    this.view.visible = true;
    if (this.curValue === 0) {
      this.flash.play(FLASH, MovieUIType.EffUI);
      this.curValue = this.step;
    }
    // Starting the timer again with every gain would delay the next step each time.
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
