/*
 * Turns clicks on four buttons into `CHANGE_TAB` events and leaves the highlighting to
 * `updateBtnState`, which `BossFightWin` calls once it has settled on a tab.
 */
import { BattleBossEvent } from '../../../../core/events/BattleBossEvent';
import { Observer } from '../../../../core/Observer';
import { UI_Tab1 } from '../../../../gen/BossFight';

/** The tabs of the window of bosses. */
export class BossFightTabBar extends UI_Tab1 {
  /**
   * The order matters: a button's place is the index sent, so `m_btn3` means tab 2.
   */
  private get buttons() {
    return [this.m_btn1, this.m_btn2, this.m_btn3, this.m_btn4];
  }

  protected override onConstruct(): void {
    super.onConstruct();
    for (const [tab, button] of this.buttons.entries())
      button.onClick(this, () => Observer.ins().notify(BattleBossEvent.CHANGE_TAB, [tab]));
  }

  /** Shows which tab is selected. */
  updateBtnState(tab: number): void {
    for (const [i, button] of this.buttons.entries()) button.m_cbutton.selectedIndex = i === tab ? 1 : 0;
  }
}

declare module '../../../../toolkit/Extensions' {
  interface Extensions {
    [UI_Tab1.URL]: BossFightTabBar;
  }
}
