/*
 * Counts down from three in a window near the top of the screen, then hides it and sends an event.
 * Showing the window resets the count and starts a one-second loop, which drives the rest.
 */
import { BattleBossEvent } from '../../../core/events/BattleBossEvent';
import { BaseView } from '../../../core/windows/BaseView';
import { Stage } from '../../../engine';
import { UI_countTime } from '../../../gen/Main';

const SECONDS = 3;

/** The countdown before the fight against a boss. At the end it announces `END_COUNT_TIME`. */
export class PerBossCountTimeWin extends BaseView<UI_countTime> {
  private left = SECONDS;

  constructor() {
    super(UI_countTime);
    this.isEsc = false;
    this.through = true;
  }

  override onShown(): void {
    this.left = SECONDS;
    this.onResize();
    this.showLeft();
    this.scope.loop(1000, this.count);
  }

  override onResize(): void {
    this.setXY(Math.round((Stage.width - this.width) / 2), Math.round(Stage.height / 4));
  }

  /**
   * `seconds` may exceed 1. With 2 left, a step of 3 gives -1, which ends the countdown just as 0
   * does.
   */
  private count(seconds = 1): void {
    this.left -= seconds;
    if (this.left > 0) {
      this.showLeft();
      return;
    }
    this.hide();
    this.notify(BattleBossEvent.END_COUNT_TIME);
  }

  private showLeft(): void {
    this.view.m_timeNum.text = `${this.left}`;
    this.view.m_t0.play();
  }
}
