import { Scope } from '../../../core/Scope';
import { shortClockText } from '../../../core/texts/times';
import { UI_Quit } from '../../../gen/Main';
import { UiEffect } from '../../../ui/exhibits/UiEffect';

const [COUNTS, PLAIN] = [0, 1];
const LIGHT = { id: 18, scaleX: 1.7, scaleY: 0.62 };

/** A button that leads out, and counts down to when it does so by itself. */
export class CommonExitBtnComp extends UI_Quit {
  private readonly scope = new Scope(this);

  private light: UiEffect | undefined;

  /** Without a time it only leads out. */
  show(endTime = 0, isLit = false): void {
    this.hide();
    if (isLit) {
      this.light ??= new UiEffect(this.m_eff, LIGHT);
      this.light.loop(LIGHT.id);
    }
    if (endTime === 0) return;
    this.m_c1.selectedIndex = COUNTS;
    this.scope.countdown(endTime, this.showTime);
  }

  hide(): void {
    this.scope.release();
    this.light?.clear();
    this.m_c1.selectedIndex = PLAIN;
  }

  override dispose(): void {
    this.scope.release();
    super.dispose();
  }

  private showTime(left: number): void {
    this.m_cTime.text = shortClockText(left);
  }
}
