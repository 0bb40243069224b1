import { UI_InvestNode } from '../../../gen/invest';
import { showButtonLight } from '../../../ui/exhibits/buttonLight';
import { showRewards } from '../../../ui/rewards';
import { InvestModel, RewardState, type SystemInvestRow } from './InvestModel';

/** Functions for the three buttons of a reward. Only one of the buttons is visible. */
interface ButtonHandlers {
  claim(): void;
  /** Runs when the player hasn't reached the goal yet. */
  explain(): void;
  /** Runs when the player hasn't bought the plan yet. */
  buy(): void;
}

/** A row with a reward of an investment plan. */
export class InvestNode extends UI_InvestNode {
  setData(row: SystemInvestRow, goalText: string, handlers: ButtonHandlers): void {
    const state = InvestModel.ins().getState(row);
    this.m_c1.selectedIndex = state;
    this.m_investName.text = goalText;
    showRewards(this.m_items, row.reward);
    this.m_getBtn.setClick(this, handlers.claim);
    this.m_notReached.setClick(this, handlers.explain);
    this.m_noBuy.setClick(this, handlers.buy);
    showButtonLight(this.m_getBtn, state === RewardState.claimable);
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_InvestNode.URL]: InvestNode;
  }
}
