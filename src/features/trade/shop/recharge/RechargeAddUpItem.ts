import { UI_RechargeItem } from '../../../../gen/Shop';
import { RechargeService } from '../../../../model/day/RechargeService';
import { type RechargeStep, ShopModel, StepState } from '../../../../model/trade/ShopModel';
import { UiEffect } from '../../../../ui/exhibits/UiEffect';
import { showRewards } from '../../../../ui/rewards';

const LIGHT = 3;
const PAGES = { [StepState.below]: 0, [StepState.claimable]: 1, [StepState.claimed]: 2 };

/** A reward for all that was recharged together. */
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
    if (state === StepState.claimable)
      light.loop(LIGHT, { x: this.m_getBtn.width / 2, y: this.m_getBtn.height / 2 });
    else light.clear();
  }

  protected override onConstruct(): void {
    const claim = () => RechargeService.ins().claimTotal(this.data.id);
    this.m_getBtn.onClick(this, claim);
  }
}
