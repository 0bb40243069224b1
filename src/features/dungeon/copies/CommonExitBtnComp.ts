import { Scope } from '../../../core/Scope';
import { shortClockText } from '../../../core/texts/times';
import { UI_Quit } from '../../../gen/Main';
import { UiEffect } from '../../../ui/exhibits/UiEffect';

/** Pages of the button: with the remaining time, and without it. */
const Page = { time: 0, plain: 1 } as const;
/** The effect around the button. */
const LIGHT = { id: 18, scaleX: 1.7, scaleY: 0.62 };

/** The exit button of a dungeon. It can show how long the player may stay. */
export class CommonExitBtnComp extends UI_Quit {
  private readonly scope = new Scope(this);
  private light: UiEffect | undefined;

  /** `endTime` is the server second until which the player may stay; 0 for no limit. */
  show(endTime = 0, isLit = false): void {
    this.hide();
    if (isLit) {
      this.light ??= new UiEffect(this.m_eff, LIGHT);
      this.light.loop(LIGHT.id);
    }
    if (endTime === 0) return;
    this.m_c1.selectedIndex = Page.time;
    this.scope.countdown(endTime, this.showTime);
  }

  hide(): void {
    this.scope.release();
    this.light?.clear();
    this.m_c1.selectedIndex = Page.plain;
  }

  override dispose(): void {
    this.scope.release();
    super.dispose();
  }

  private showTime(left: number): void {
    this.m_cTime.text = shortClockText(left);
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_Quit.URL]: CommonExitBtnComp;
  }
}
