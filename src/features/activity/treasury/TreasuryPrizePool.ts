/*
 * Opens the reward window on a click, creates it on first use and keeps it for later clicks, and
 * hides it together with the button.
 */
import { Panel } from '../../../core/windows/Panel';
import { UI_TreasuryPrizePool } from '../../../gen/Main';
import { TreasuryRewardView } from './TreasuryRewardView';

/** The button beside the treasury's exit button that opens the list of all rewards. */
export class TreasuryPrizePool extends Panel(UI_TreasuryPrizePool) {
  private rewards: TreasuryRewardView | undefined;

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_prizePoolBtn.onClick(this, this.openRewards);
  }

  override onHide(): void {
    // Until the first click there is no window, so there may be nothing to hide.
    this.rewards?.hide();
  }

  private openRewards(): void {
    this.rewards ??= new TreasuryRewardView();
    this.rewards.open();
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_TreasuryPrizePool.URL]: TreasuryPrizePool;
  }
}
