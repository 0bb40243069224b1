import { UI_Component4 } from '../../gen/Benefits';
import { ActivityModel } from '../../model/day/ActivityModel';
import { itemOf } from '../../model/item/SItem';
import type { ItemGrid } from '../../ui/cells/ItemGrid';
import { BenefitsModel } from './BenefitsModel';
import type { SignRow } from './records';

const SlotState = { later: 0, twice: 1, due: 2, past: 3, again: 5 } as const;

/** The reward of one sign-in of the month. */
export class AwardItem extends UI_Component4 {
  row!: SignRow;
  slot = 0;

  get grid(): ItemGrid {
    return this.m_ItemGrid as ItemGrid;
  }

  get canSign(): boolean {
    const { selectedIndex } = this.m_state;
    return selectedIndex === SlotState.due || selectedIndex === SlotState.again;
  }

  setData(row: SignRow, slot: number): void {
    this.row = row;
    this.slot = slot;
    this.m_state.selectedIndex = this.findState();
    this.m_day.text = `第${slot + 1}天`;
    this.m_checktip.visible = ActivityModel.ins().todayMoney > 0;
    // A click anywhere on the slot takes its reward, or tells about it.
    this.grid.isShowClickTips = false;
    this.grid.disableDrag();
    this.grid.setData(itemOf(row.itemId, row.itemNum));
  }

  private findState(): number {
    const { checkCount, isSignin, again } = BenefitsModel.ins();
    const today = checkCount - (isSignin ? 1 : 0);
    if (this.slot !== today) return this.slot > today ? SlotState.later : SlotState.past;
    if (!isSignin) return SlotState.due;
    return again ? SlotState.twice : SlotState.again;
  }
}
