import { UI_Component4 } from '../../gen/Benefits';
import { ActivityModel } from '../../model/day/ActivityModel';
import { itemOf } from '../../model/item/SItem';
import { BenefitsModel } from './BenefitsModel';
import type { SignRow } from './records';

/** The pages of the cell's layout. They depend on what the player can do with this day's reward. */
const State = {
  /** The player can't sign in for this reward yet. */
  later: 0,
  /** Today's reward, which the player has claimed twice. */
  claimedTwice: 1,
  /** The player can sign in now and get this reward. */
  canSign: 2,
  /** The reward of an earlier sign-in. */
  past: 3,
  /** Today's reward, claimed once. The player can claim it again after he has paid money (a recharge). */
  claimedOnce: 5,
} as const;

/** The reward for one sign-in of the month. */
export class AwardItem extends UI_Component4 {
  row!: SignRow;
  /** Which sign-in of the month this is; 0 is the first one. */
  slot = 0;

  /** Whether a click on the cell claims the reward, for the first or the second time. */
  get canClaim(): boolean {
    const { selectedIndex } = this.m_state;
    return selectedIndex === State.canSign || selectedIndex === State.claimedOnce;
  }

  setData(row: SignRow, slot: number): void {
    this.row = row;
    this.slot = slot;
    this.m_state.selectedIndex = this.getState();
    this.m_day.text = `第${slot + 1}天`;
    this.m_checktip.visible = ActivityModel.ins().todayMoney > 0;
    // The sign-in page handles all clicks on this cell, so the item doesn't open its own tip.
    this.m_ItemGrid.isShowClickTips = false;
    this.m_ItemGrid.disableDrag();
    this.m_ItemGrid.setData(itemOf(row.itemId, row.itemNum));
  }

  private getState(): number {
    const { checkCount, isSignin, again } = BenefitsModel.ins();
    const todaySlot = isSignin ? checkCount - 1 : checkCount;
    if (this.slot > todaySlot) return State.later;
    if (this.slot < todaySlot) return State.past;
    if (!isSignin) return State.canSign;
    return again ? State.claimedTwice : State.claimedOnce;
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_Component4.URL]: AwardItem;
  }
}
