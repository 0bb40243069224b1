/*
 * Keeps a small panel up to date with the player's remaining time and the progress of some
 * achievements. Showing the panel requests fresh data and fills it at once from what
 * `AchievementModel` already holds. After that, the achievement event and a one-second loop both
 * lead to the same refill, so the time and the counts move on between two messages. The panel
 * stores no progress of its own.
 */
import { CrossEvent } from '../../../../core/events/CrossEvent';
import { GConst } from '../../../../core/GConst';
import { ViewOpenManager } from '../../../../core/opening/ViewOpenManager';
import { registries } from '../../../../core/registries';
import { clockText } from '../../../../core/texts/times';
import { Panel } from '../../../../core/windows/Panel';
import { WindowManager } from '../../../../core/windows/WindowManager';
import { type UI_GuaJiLine, UI_GuaJiPage } from '../../../../gen/Main';
import { CrossService } from '../CrossService';
import { AchievementModel } from './AchievementModel';
import { progressText } from './progress';

const SECOND_MS = 1000;

/**
 * The panel beside a map for automatic fights: the time that the player may still spend there, and his next
 * achievements.
 */
export class GuaJiPage extends Panel(UI_GuaJiPage) {
  protected override onConstruct(): void {
    super.onConstruct();
    this.m_list.renderOwner = this;
    this.m_list.itemRenderer = this.showLine;
    this.m_btnAch.onClick(this, this.openAchievements);
  }

  override onShown(): void {
    this.scope.on(CrossEvent.UPDATE_GUAJI_ACHIEVE, this.fill);
    this.scope.loop(SECOND_MS, this.fill);
    CrossService.ins().askForAchievements();
    this.fill();
  }

  private openAchievements(): void {
    const id = GConst.WINDOW_MODULE_KUAFU_ACHIEVE;
    if (!WindowManager.ins().isShow(id)) ViewOpenManager.ins().openWindow(id);
  }

  private fill(): void {
    const model = AchievementModel.ins();
    // Away from these maps the clock shows zero, even if the player has time left today.
    const secondsLeft = model.isInGUAJIMap() ? model.timeLeft : 0;
    this.m_time.text = clockText(secondsLeft);
    const redPage = model.hasRed() ? 1 : 0;
    // No event says that the time on the map is enough for an achievement. So the icons are refreshed here.
    if (this.m_btnAch.m_isred.selectedIndex !== redPage) registries.icons.refresh();
    // Must come after the comparison: the page still on the button is the only record of the
    // previous state, so setting it earlier would keep the icons from ever being refreshed.
    this.m_btnAch.m_isred.selectedIndex = redPage;
    this.m_list.numItems = model.minInfo.length;
  }

  private showLine(index: number, line: UI_GuaJiLine): void {
    const achievement = AchievementModel.ins().minInfo[index];
    line.m_desc.text = achievement.desc;
    line.m_num.text = progressText(achievement);
  }
}

declare module '../../../../toolkit/Extensions' {
  interface Extensions {
    [UI_GuaJiPage.URL]: GuaJiPage;
  }
}
