import { ColorConst } from '../../../core/ColorConst';
import { UI_FaBaoJJNode } from '../../../gen/ServerStart';
import type { Reward } from '../../../model/item/SItem';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { showRewards } from '../../../ui/rewards';
import { TierState } from '../../welfare/recharge/DailyRechargeModel';

/** Id of the effect on the button of a reward that can be claimed. */
const CLAIMABLE_LIGHT = 3;

/** A reward that the player gets for reaching a number, such as a level or an amount of money. */
export interface Step {
  name: string;
  /** The player's present number. */
  has: number;
  /** The number that the reward needs; 0 if it needs none. */
  needs: number;
  /** One of `TierState`. */
  state: number;
  rewards: readonly Reward[];
  /** Opens the window in which the player can get ahead. Without it, the row has no button for that. */
  go?: () => void;
  claim: () => void;
}

/** A row with a reward, in the lists of the funds and of the rewards for recharging. */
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
    const button = this.m_getBtn;
    if (state === TierState.due)
      UiEffect.at(button).loop(CLAIMABLE_LIGHT, { x: button.width / 2, y: button.height / 2 });
    else UiEffect.at(button).clear();
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_FaBaoJJNode.URL]: FaBaoJJNode;
  }
}
