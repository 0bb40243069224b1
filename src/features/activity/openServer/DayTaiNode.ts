import { UI_DayTaiNode } from '../../../gen/ServerStart';
import { itemOf } from '../../../model/item/SItem';
import type { ItemGrid } from '../../../ui/cells/ItemGrid';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { TipManager } from '../../../ui/tips/TipManager';
import {
  DailyRechargeModel,
  type RechargeDaysRow,
  TierState,
} from '../../welfare/recharge/DailyRechargeModel';
import { DailyRechargeService } from '../../welfare/recharge/DailyRechargeService';

const WAITING = 6;

/** A reward for so many days with a recharge. */
export class DayTaiNode extends UI_DayTaiNode {
  setData(row: RechargeDaysRow): void {
    const state = DailyRechargeModel.ins().stateOfDays(row);
    const cell = this.m_item as ItemGrid;
    const item = itemOf(...row.items[0]);
    const isDue = state === TierState.due;
    this.m_dayTxt.text = `${row.day}天`;
    this.m_c1.selectedIndex = state === TierState.claimed ? 1 : 0;
    cell.isShowClickTips = false;
    cell.setData(item);
    cell.setClick(this, () => {
      if (isDue) DailyRechargeService.ins().claimForDays(row.id);
      else TipManager.ins().showPopItemTip(item);
    });
    if (isDue) UiEffect.at(cell).loop(WAITING, { x: cell.width / 2, y: cell.height / 2 });
    else UiEffect.at(cell).clear();
  }
}
