import { ColorConst } from '../../../core/ColorConst';
import { UI_FaBaoJJNode } from '../../../gen/ServerStart';
import type { Reward } from '../../../model/item/SItem';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { showRewards } from '../../../ui/rewards';
import { TierState } from '../../welfare/recharge/DailyRechargeModel';

const WAITING = 3;

/** A reward for reaching a number, and what its buttons do. */
export interface Step {
  name: string;
  has: number;
  needs: number;
  /** One of `TierState`. */
  state: number;
  rewards: readonly Reward[];
  /** What leads the player on; nothing where he can't get ahead yet. */
  go?: () => void;
  claim: () => void;
}

/** A row that funds and rewards for recharging share. */
export class FaBaoJJNode extends UI_FaBaoJJNode {
  private step!: Step;

  protected override onConstruct(): void {
    const go = () => this.step.go?.();
    const claim = () => this.step.claim();
    this.m_goBtn.onClick(this, go);
    this.m_getBtn.onClick(this, claim);
  }

  setData(step: Step): void {
    this.step = step;
    const { name, has, needs, state, rewards, go } = step;
    this.m_nameTxt.text = name;
    this.m_valueTxt.text = needs > 0 ? `(${Math.min(has, needs)}/${needs})` : '';
    this.m_valueTxt.color = has >= needs ? ColorConst.UI_GREEN : ColorConst.UI_RED;
    this.m_c1.selectedIndex = state;
    this.m_goBtn.visible = go !== undefined;
    showRewards(this.m_goodList, rewards);
    const { m_getBtn: button } = this;
    if (state === TierState.due)
      UiEffect.at(button).loop(WAITING, { x: button.width / 2, y: button.height / 2 });
    else UiEffect.at(button).clear();
  }
}
