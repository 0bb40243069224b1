import { UI_DayTaiNode } from '../../../gen/ServerStart';
import { itemOf } from '../../../model/item/SItem';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { TipManager } from '../../../ui/tips/TipManager';
import {
  DailyRechargeModel,
  type RechargeDaysRow,
  TierState,
} from '../../welfare/recharge/DailyRechargeModel';
import { DailyRechargeService } from '../../welfare/recharge/DailyRechargeService';

/** The effect around a reward that can be claimed. The offset puts it into the middle of the cell. */
const CLAIMABLE_LIGHT = { id: 14, scaleX: 0.55, x: 15.5, y: 15.5 };

/** A reward for players who have recharged on a certain number of days. */
export class DayTaiNode extends UI_DayTaiNode {
  setData(row: RechargeDaysRow): void {
    const state = DailyRechargeModel.ins().stateOfDays(row);
    const cell = this.m_item;
    const item = itemOf(...row.items[0]);
    const canClaim = state === TierState.due;
    this.m_dayTxt.text = `${row.day}天`;
    this.m_c1.selectedIndex = state === TierState.claimed ? 1 : 0;
    cell.isShowClickTips = false;
    cell.setData(item);
    cell.setClick(this, () => {
      if (canClaim) DailyRechargeService.ins().claimForDays(row.id);
      else TipManager.ins().showPopItemTip(item);
    });
    if (canClaim) UiEffect.at(cell).loop(CLAIMABLE_LIGHT.id, CLAIMABLE_LIGHT);
    else UiEffect.at(cell).clear();
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_DayTaiNode.URL]: DayTaiNode;
  }
}
