import { operationEvents } from '../../../core/events/operationEvents';
import { Panel } from '../../../core/windows/Panel';
import { UI_GuildWarExtras } from '../../../gen/Main';
import { SiegeEvent, SiegeWarModel } from '../../../model/war/SiegeWarModel';
import { GuildWarDetailView } from './GuildWarDetailView';

/** Beside the way out of the siege: what it brings, and the last seconds before it begins. */
export class GuildWarExtras extends Panel(UI_GuildWarExtras) {
  protected override onConstruct(): void {
    super.onConstruct();
    this.m_guildWarDetailBtn.onClick(this, () => GuildWarDetailView.ins().open());
  }

  override onShown(): void {
    this.scope.on(operationEvents.THE_RED_UPDATE, this.showRed);
    this.scope.on(SiegeEvent.SEIGE_START_COUNT_DOWN, this.countDown);
    this.showRed();
    this.countDown(0);
  }

  private showRed(): void {
    this.m_guildWarDetailBtn.m_isred.selectedIndex = SiegeWarModel.ins().guildWarDetailRed ? 1 : 0;
  }

  private countDown(left: number): void {
    this.m_guildWarTimeTxt.text = left > 0 ? `攻城战即将开始：${left}S` : '';
  }
}
