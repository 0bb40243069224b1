import { UI_RechargeItem } from '../../../../gen/Shop';
import { RechargeService } from '../../../../model/day/RechargeService';
import { type RechargeStep, ShopModel, StepState } from '../../../../model/trade/ShopModel';
import { UiEffect } from '../../../../ui/exhibits/UiEffect';
import { showRewards } from '../../../../ui/rewards';

/** Id of the effect on the button of a reward that can be claimed. */
const LIGHT_EFFECT = 3;
/** The pages of the row, by the state of the reward. */
const PAGES = { [StepState.below]: 0, [StepState.claimable]: 1, [StepState.claimed]: 2 };

/** A row with a reward for the total of the player's recharges. */
export class RechargeAddUpItem extends UI_RechargeItem {
  declare data: RechargeStep;

  setData(): void {
    const { money, reward } = this.data;
    const state = ShopModel.ins().stateOf(this.data);
    this.m_c1.selectedIndex = PAGES[state];
    this.m_targetTxt.text = `${money}元`;
    this.m_barTxt.text = `(${Math.min(ShopModel.ins().units, money)}/${money})`;
    showRewards(this.m_list, reward);
    const light = UiEffect.at(this.m_getBtn);
    const middle = { x: this.m_getBtn.width / 2, y: this.m_getBtn.height / 2 };
    if (state === StepState.claimable) light.loop(LIGHT_EFFECT, middle);
    else light.clear();
  }

  protected override onConstruct(): void {
    this.m_getBtn.onClick(this, this.claim);
  }

  private claim(): void {
    RechargeService.ins().claimTotal(this.data.id);
  }
}

declare module '../../../../toolkit/Extensions' {
  interface Extensions {
    [UI_RechargeItem.URL]: RechargeAddUpItem;
  }
}
