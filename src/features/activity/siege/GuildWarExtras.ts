/*
 * Opens the window of siege details from a button, mirrors that window's red state on the button,
 * and shows the last seconds before a siege. SiegeService supplies those seconds through
 * SEIGE_START_COUNT_DOWN, and only from 10 downwards.
 */
import { operationEvents } from '../../../core/events/operationEvents';
import { Panel } from '../../../core/windows/Panel';
import { UI_GuildWarExtras } from '../../../gen/Main';
import { SiegeEvent, SiegeWarModel } from '../../../model/war/SiegeWarModel';
import { GuildWarDetailView } from './GuildWarDetailView';

/** The button for the siege's rewards beside the exit button, and the countdown to the beginning of the siege. */
export class GuildWarExtras extends Panel(UI_GuildWarExtras) {
  protected override onConstruct(): void {
    super.onConstruct();
    this.m_guildWarDetailBtn.onClick(this, () => GuildWarDetailView.ins().open());
  }

  override onShown(): void {
    this.scope.on(operationEvents.THE_RED_UPDATE, this.showRed);
    this.scope.on(SiegeEvent.SEIGE_START_COUNT_DOWN, this.countDown);
    this.showRed();
    // Clears any text from an earlier showing until the next event comes. With 7 the text ends in
    // `7S`; with 0 it is empty.
    this.countDown(0);
  }

  private showRed(): void {
    this.m_guildWarDetailBtn.m_isred.selectedIndex = SiegeWarModel.ins().guildWarDetailRed ? 1 : 0;
  }

  private countDown(secondsLeft: number): void {
    this.m_guildWarTimeTxt.text = secondsLeft > 0 ? `攻城战即将开始：${secondsLeft}S` : '';
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_GuildWarExtras.URL]: GuildWarExtras;
  }
}
