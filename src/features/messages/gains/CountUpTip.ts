import { MovieUIType } from '../../../core/kinds';
import { TimerManager } from '../../../core/TimerManager';
import { PoolAnimation } from '../../../figures/PoolAnimation';
import type { UI_PowerTip } from '../../../gen/Attribute';

const TICK_MS = 70;
const TICKS = 20;
const REST_MS = 1000;
const BURST = 5904;

/** A number that runs up to what the player gained, rests, and goes. */
export class CountUpTip {
  /** The total to reach; 0 between counts. */
  maxValue = 0;
  curValue = 0;
  private isCounting = false;
  private readonly burst = PoolAnimation.createUIMovie();

  constructor(readonly view: Pick<UI_PowerTip, 'm_value' | 'm_mode' | 'visible' | 'setXY'>) {
    view.visible = false;
    view.m_mode.node = this.burst;
  }

  setData(gain: number): void {
    this.maxValue += gain;
    this.view.visible = true;
    if (this.curValue === 0) {
      this.burst.play(BURST, MovieUIType.EffUI);
      this.curValue = this.step;
    }
    // Gains that follow each other closely don't hold the count up.
    if (this.isCounting) return;
    this.isCounting = true;
    TimerManager.clear(this, this.hide);
    TimerManager.loop(TICK_MS, this, this.tick);
  }

  private get step(): number {
    return Math.ceil(this.maxValue / TICKS);
  }

  private tick(turns = 1): void {
    this.curValue = Math.min(this.curValue + this.step * turns, this.maxValue);
    this.view.m_value.text = `+ ${this.curValue}`;
    if (this.curValue < this.maxValue) return;
    this.isCounting = false;
    TimerManager.clear(this, this.tick);
    TimerManager.once(REST_MS, this, this.hide);
  }

  private hide(): void {
    this.maxValue = this.curValue = 0;
    this.view.visible = false;
    this.view.m_value.text = '';
  }
}
