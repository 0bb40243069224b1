/*
 * Shows the grand prizes, the log, the draw costs, the day's progress and the date, and starts
 * draws. `onShown` subscribes to the events and then fills each part once from what the models
 * already hold; later events refresh only the parts that depend on them. A click on a draw button
 * goes to `draw`, which checks the cost and the room in the treasure bag before `TreasureService`
 * sends the row of the button.
 */
import { singleton } from '../../../core/BaseClass';
import { ColorConst } from '../../../core/ColorConst';
import { ConfigData } from '../../../core/ConfigData';
import { GameEvent } from '../../../core/events/GameEvent';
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
import { logText, showRefusal } from './treasureTexts';

/**
 * Indexed by the weekday, with Sunday as 0: weekday 3 gives 三, so the label reads 星期三.
 */
const WEEKDAYS = '日一二三四五六';
/** Page of the log that contains only the player's own items. */
const OWN_LOG = 1;

/** A button that draws items, and the two parts of the layout that show its cost. */
interface DrawButton {
  button: UiObject;
  cell: ItemGrid;
  cost: TextField;
}

/** The tab on which the player draws treasures. It also shows the grand prizes that are left, and a log. */
export class TreasureView extends Panel(UI_TreasureView) {
  /** The draw buttons by the number of draws that they make. */
  private drawButtons!: Record<number, DrawButton>;
  /** The cells of the grand prizes. */
  private prizeCells!: ItemBigGrid[];

  protected override onConstruct(): void {
    super.onConstruct();
    // The keys must equal `count` in the table `Treasure`, not the row's id: the row with id 2 and
    // count 10 belongs to `m_getBtn10`.
    this.drawButtons = {
      1: { button: this.m_getBtn1, cell: this.m_costItem1, cost: this.m_cost1 },
      10: { button: this.m_getBtn10, cell: this.m_costItem10, cost: this.m_cost10 },
      50: { button: this.m_getBtn50, cell: this.m_costItem50, cost: this.m_cost50 },
    };
    // The order matters: `showPrizes` puts entry i of the prize list into cell i.
    this.prizeCells = [
      this.m_item0,
      this.m_item1,
      this.m_item2,
      this.m_item3,
      this.m_item4,
      this.m_item5,
      this.m_item6,
      this.m_item7,
      this.m_item8,
      this.m_item9,
      this.m_item10,
      this.m_item11,
      this.m_item12,
      this.m_item13,
    ];
    this.m_c1.listen('change', this, this.showLog);
    this.m_getReward.onClick(this, () => singleton(TreasureRewardTip).open());
  }

  override onShown(): void {
    const { scope } = this;
    this.m_max.text = `${TreasureModel.ins().maxServerDraws}`;
    scope.on(TreasureEvent.UPDATA_TREASURE_REWARD, this.showPrizes);
    scope.on(TreasureEvent.UPDATA_TREASURE_LOG, this.showLog);
    scope.on(TreasureEvent.UPDATA_TREASURE, this.showState);
    // Items gained or spent can change which draws the player can afford, and so the colours of
    // the costs.
    scope.on(ItemEvent.GET_ITEM_CHANGE, this.showState);
    scope.on(GameEvent.THE_DAY_UPDATE, this.showDate);
    this.showLog();
    // Ends with `showState`, so the costs and the progress need no call of their own here.
    this.showPrizes();
    this.showDate();
    const end = ActivityModel.ins().getOutTime(TREASURE_HUNT);
    // A negative end time stands for an activity without an end, which gets a fixed text instead
    // of a countdown.
    const isEndless = end < 0;
    if (isEndless) this.m_time.text = '长期开放';
    else scope.countdown(end, this.showTime);
  }

  private showTime(secondsLeft: number): void {
    this.m_time.text = secondsLeft > 0 ? allUnitsText(secondsLeft) : '活动已结束';
  }

  private showPrizes(): void {
    const model = TreasureModel.ins();
    const prizes = model.getItemList();
    // Loops over the cells, not the prizes, so that cells beyond the end of the list are emptied.
    // Prizes beyond the 14th have no cell and aren't shown.
    for (const [i, cell] of this.prizeCells.entries()) {
      // The second number is how many the whole server can win: with a total of 5 and 1 already
      // won, the label reads "4/5".
      const [item, total] = prizes[i] ?? [0, 0];
      cell.setData(item ? itemOf(item) : null);
      if (!item) continue;
      cell.setNumLab(`${total - model.getItemCount(item)}/${total}`);
      // Hide the item's level: the cell shows it at the same place as the count.
      cell.m_rLvTxt.text = '';
    }
    // The count of the server's draws arrives in the same message as the won prizes, and
    // `showState` is what displays it.
    this.showState();
  }

  private showLog(): void {
    const { allRecords, myRecords } = TreasureModel.ins();
    const isOwn = this.m_c1.selectedIndex === OWN_LOG;
    const records = isOwn ? myRecords : allRecords;
    // `isOwn` goes along with the records, because the text of the player's own log is made
    // differently from that of the server's log.
    this.m_logView.m_guildLog.text = logText(records, isOwn);
    this.m_none.visible = records.length === 0;
  }

  /** Shows the costs of the draws, the progress to the day's rewards, and the player's fortune. */
  private showState(): void {
    const model = TreasureModel.ins();
    this.showCosts();
    const maxDraws = model.getMaxCount();
    // Draws beyond the maximum keep the bar full, and a maximum of 0 leaves it empty.
    this.m_mask.fillAmount = maxDraws > 0 ? Math.min(model.dailyCount / maxDraws, 1) : 0;
    this.m_serverMax.text = `${model.TreasureAllCount}/${model.maxServerDraws}`;
    // A fortune without a row in the table leaves the text blank.
    this.m_fortune.text = ConfigData.ins().Tageskarte[model.fortune]?.name ?? '';
    this.m_red.visible = model.redReward();
  }

  private showCosts(): void {
    for (const { id, count, cost } of Object.values(ConfigData.ins().Treasure)) {
      const draw = this.drawButtons[count];
      // A row whose number of draws has no button is ignored.
      if (!draw) continue;
      draw.cell.setData(itemOf(cost[0]));
      draw.cost.text = `*${cost[1]}`;
      draw.cost.color = isEnough(cost) ? ColorConst.UI_GREEN : ColorConst.UI_RED;
      // The handler keeps the row's id, since the server expects the row and not the number of
      // draws: ten draws with row 2 send 2.
      draw.button.setClick(this, () => this.draw(id, cost));
    }
  }

  private showDate(): void {
    const { year, month, day, weekday } = serverDate();
    this.m_year.text = `${year}年`;
    this.m_month.text = `${month}月`;
    this.m_day.text = `${day}`;
    this.m_week.text = `星期${WEEKDAYS[weekday]}`;
    // `lunarText` gives the day as digits, and `getOldTime` turns them into the traditional name:
    // 十一月22 becomes 十一月廿二.
    this.m_oldTime.text = getOldTime(lunarText());
  }

  private draw(row: number, cost: Cost): void {
    // The cost is checked before the room, so a player who lacks both hears about the cost first.
    if (!canPay([cost])) return;
    // With no free cell left, the draw is refused here and no request is sent.
    if (TreasureModel.ins().getBagCount() <= 0) {
      showRefusal('error_2823_3');
      return;
    }
    TreasureService.ins().draw(row);
  }
}

/**
 * Affects types only; `TreasureWin` binds the class to this URL at run time.
 */
declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_TreasureView.URL]: TreasureView;
  }
}
