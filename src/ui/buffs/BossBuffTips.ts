import { GConst } from '../../core/GConst';
import { serverNow } from '../../core/serverDate';
import type { BuffEntry } from '../../figures/records';
import type { UiObject } from '../../toolkit';
import { BuffPanel } from './BuffPanel';

/**
 * Explains the buffs of the player's target. Buffs disappear from the panel when they end. After the last one the panel
 * closes.
 */
export class BossBuffTips extends BuffPanel<BuffEntry> {
  constructor() {
    super();
    this.name = GConst.POPKEY;
  }

  /** Opens the panel below a list of buff icons. */
  showUnder(list: UiObject, buffs: readonly BuffEntry[]): void {
    if (buffs.length === 0) return;
    this.data = [...buffs];
    const { x, y } = list.toStage(-20, list.height + 10);
    this.setXY(x, y);
    this.show();
  }

  override onUpdate(): void {
    const now = serverNow();
    this.data = this.data.filter(([, time, end]) => time < 0 || Math.floor(end - now) > 0);
    if (this.data.length === 0) this.hide();
    else super.onUpdate();
  }

  protected override onSecond(): void {
    this.onUpdate();
  }
}
