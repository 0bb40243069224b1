import { GOperation } from '../../../core/GOperation';
import { Scope } from '../../../core/Scope';
import { UI_Quit } from '../../../gen/Main';

const [COUNTS, PLAIN] = [0, 1];

/** A button that leads out, and counts down to when it does so by itself. */
export class CommonExitBtnComp extends UI_Quit {
  private readonly scope = new Scope(this);

  /** Without a time it only leads out. */
  show(endTime = 0): void {
    this.hide();
    if (endTime === 0) return;
    this.m_c1.selectedIndex = COUNTS;
    this.scope.countdown(endTime, this.showTime);
  }

  hide(): void {
    this.scope.release();
    this.m_c1.selectedIndex = PLAIN;
  }

  override dispose(): void {
    this.scope.release();
    super.dispose();
  }

  private showTime(left: number): void {
    this.m_cTime.text = GOperation.getClockTime3(left);
  }
}
