import { singleton } from '../../../core/BaseClass';
import { ColorConst } from '../../../core/ColorConst';
import { ConfigData } from '../../../core/ConfigData';
import { serverDate } from '../../../core/serverDate';
import { allUnitsText } from '../../../core/texts/times';
import { Panel } from '../../../core/windows/Panel';
import { UI_TreasureView } from '../../../gen/Treasure';
import { ActivityModel } from '../../../model/day/ActivityModel';
import { type Cost, isEnough } from '../../../model/item/cost';
import { ItemEvent } from '../../../model/item/events';
import { itemOf } from '../../../model/item/SItem';
import type { TextField, UiObject } from '../../../toolkit';
import type { ItemBigGrid } from '../../../ui/cells/ItemBigGrid';
import type { ItemGrid } from '../../../ui/cells/ItemGrid';
import { canPay } from '../../../ui/costs';
import { getOldTime, lunarText } from './lunar';
import { TreasureEvent } from './TreasureEvent';
import { TREASURE_HUNT, TreasureModel } from './TreasureModel';
import { TreasureRewardTip } from './TreasureRewardTip';
import { TreasureService } from './TreasureService';
import { logText, tell } from './treasureTexts';

const WEEKDAYS = '日一二三四五六';
const OWN_LOG = 1;

interface DrawButton {
  button: UiObject;
  cell: UiObject;
  cost: TextField;
}

/** Draws from the hoard, and tells what is left in it. */
export class TreasureView extends Panel(UI_TreasureView) {
  /** By how many draws a press makes. */
  private draws!: Record<number, DrawButton>;
  private prizes!: ItemBigGrid[];

  protected override onConstruct(): void {
    super.onConstruct();
    this.draws = {
      1: { button: this.m_getBtn1, cell: this.m_costItem1, cost: this.m_cost1 },
      10: { button: this.m_getBtn10, cell: this.m_costItem10, cost: this.m_cost10 },
      50: { button: this.m_getBtn50, cell: this.m_costItem50, cost: this.m_cost50 },
    };
    this.prizes = [
      ...[this.m_item0, this.m_item1, this.m_item2, this.m_item3, this.m_item4, this.m_item5, this.m_item6],
      ...[this.m_item7, this.m_item8, this.m_item9, this.m_item10, this.m_item11, this.m_item12],
      this.m_item13,
    ] as ItemBigGrid[];
    this.m_c1.listen('change', this, this.showLog);
    this.m_getReward.onClick(this, () => singleton(TreasureRewardTip).open());
  }

  override onShown(): void {
    const { scope } = this;
    this.m_max.text = `${TreasureModel.ins().hoard}`;
    scope.on(TreasureEvent.UPDATA_TREASURE_REWARD, this.showPrizes);
    scope.on(TreasureEvent.UPDATA_TREASURE_LOG, this.showLog);
    scope.on(TreasureEvent.UPDATA_TREASURE, this.showState);
    scope.on(ItemEvent.GET_ITEM_CHANGE, this.showState);
    this.showLog();
    this.showPrizes();
    this.showDate();
    const end = ActivityModel.ins().getOutTime(TREASURE_HUNT);
    // It may have no end.
    if (end < 0) this.m_time.text = '长期开放';
    else scope.countdown(end, this.showTime);
  }

  private showTime(left: number): void {
    this.m_time.text = left > 0 ? allUnitsText(left) : '活动已结束';
  }

  private showPrizes(): void {
    const model = TreasureModel.ins();
    const list = model.getItemList();
    for (const [i, cell] of this.prizes.entries()) {
      const [item, total] = list[i] ?? [0, 0];
      cell.setData(item ? itemOf(item) : null);
      if (!item) continue;
      cell.setNumLab(`${total - model.getItemCount(item)}/${total}`);
      // The count takes the place of the level.
      cell.m_rLvTxt.text = '';
    }
    this.showState();
  }

  private showLog(): void {
    const { allRecords, myRecords } = TreasureModel.ins();
    const isOwn = this.m_c1.selectedIndex === OWN_LOG;
    const records = isOwn ? myRecords : allRecords;
    this.m_logView.m_guildLog.text = logText(records, isOwn);
    this.m_none.visible = records.length === 0;
  }

  private showState(): void {
    const model = TreasureModel.ins();
    for (const { id, count, cost } of Object.values(ConfigData.ins().Treasure)) {
      const draw = this.draws[count];
      if (!draw) continue;
      (draw.cell as ItemGrid).setData(itemOf(cost[0]));
      draw.cost.text = `*${cost[1]}`;
      draw.cost.color = isEnough(cost) ? ColorConst.UI_GREEN : ColorConst.UI_RED;
      draw.button.setClick(this, () => this.draw(id, cost));
    }
    const most = model.getMaxCount();
    this.m_mask.fillAmount = most > 0 ? Math.min(model.dailyCount / most, 1) : 0;
    this.m_serverMax.text = `${model.TreasureAllCount}/${model.hoard}`;
    this.m_fortune.text = ConfigData.ins().Tageskarte[model.fortune]?.name ?? '';
    this.m_red.visible = model.redReward();
  }

  private showDate(): void {
    const { year, month, day, weekday } = serverDate();
    this.m_year.text = `${year}年`;
    this.m_month.text = `${month}月`;
    this.m_day.text = `${day}`;
    this.m_week.text = `星期${WEEKDAYS[weekday]}`;
    this.m_oldTime.text = getOldTime(lunarText());
  }

  private draw(row: number, cost: Cost): void {
    if (!canPay([cost])) return;
    if (TreasureModel.ins().getBagCount() <= 0) {
      tell('error_2823_3');
      return;
    }
    TreasureService.ins().draw(row);
  }
}
