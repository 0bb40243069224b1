import { Panel } from '../../../core/windows/Panel';
import { UI_TreasuryPrizePool } from '../../../gen/Main';
import { TreasuryRewardView } from './TreasuryRewardView';

/** Beside the way out of the treasury: leads to what all layers hold. */
export class TreasuryPrizePool extends Panel(UI_TreasuryPrizePool) {
  private pool: TreasuryRewardView | undefined;

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_prizePoolBtn.onClick(this, () => {
      this.pool ??= new TreasuryRewardView();
      this.pool.open();
    });
  }

  override onHide(): void {
    this.pool?.hide();
  }
}
