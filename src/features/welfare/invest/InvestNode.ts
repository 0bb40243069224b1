import { UI_InvestNode } from '../../../gen/invest';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { showRewards } from '../../../ui/rewards';
import { InvestModel, RowState, type SystemInvestRow } from './InvestModel';

const WAITING = 1;

/** What can be done with a reward. */
interface NodeDeeds {
  claim(): void;
  explain(): void;
  buy(): void;
}

/** A reward of a plan. */
export class InvestNode extends UI_InvestNode {
  setData(row: SystemInvestRow, name: string, deeds: NodeDeeds): void {
    const state = InvestModel.ins().getState(row);
    this.m_c1.selectedIndex = state;
    this.m_investName.text = name;
    showRewards(this.m_items, row.reward);
    this.m_getBtn.setClick(this, deeds.claim);
    this.m_notReached.setClick(this, deeds.explain);
    this.m_noBuy.setClick(this, deeds.buy);
    const { m_getBtn: button } = this;
    if (state === RowState.due)
      UiEffect.at(button).loop(WAITING, { x: button.width / 2, y: button.height / 2 });
    else UiEffect.at(button).clear();
  }
}
