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

/** The light around a cell whose reward can be claimed. */
const DUE_LIGHT = { id: 14, scaleX: 0.55, x: 15.5, y: 15.5 };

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
    if (isDue) UiEffect.at(cell).loop(DUE_LIGHT.id, DUE_LIGHT);
    else UiEffect.at(cell).clear();
  }
}
