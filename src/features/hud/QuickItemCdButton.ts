import { TimerManager } from '../../core/TimerManager';
import { UI_PopItemUse2 } from '../../gen/Main';

const SECOND = 1000;

/** A button of the bottom bar that rests for a moment after each use. */
export class QuickItemCdButton extends UI_PopItemUse2 {
  readonly cdTime = 500;
  remainTime = 0;
  readonly dingTime = 20;
  isCding = false;

  playCD(): void {
    if (this.isCding) return;
    this.isCding = true;
    this.remainTime = this.cdTime;
    this.m_cdMask.fillAmount = 1;
    TimerManager.loop(this.dingTime, this, this.tick);
  }

  clearGoodCd(): void {
    TimerManager.clear(this, this.tick);
    this.isCding = false;
    this.remainTime = this.m_cdMask.fillAmount = 0;
    this.m_cdtxt.text = '';
    this.m_cdtxt.visible = false;
  }

  override dispose(): void {
    this.clearGoodCd();
    super.dispose();
  }

  private tick(turns = 1): void {
    this.remainTime -= this.dingTime * turns;
    if (this.remainTime <= 0) {
      this.clearGoodCd();
      return;
    }
    this.m_cdMask.fillAmount = this.remainTime / this.cdTime;
    this.m_cdtxt.visible = this.remainTime >= SECOND;
    this.m_cdtxt.text = `${Math.ceil(this.remainTime / SECOND)}`;
  }
}
