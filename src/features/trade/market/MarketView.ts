/*
 * Draws the market's offers as one row per tier and keeps them current while the window is shown.
 * The constructor binds the row and card classes to their UI URLs, and `InitUI` ties each row
 * index to a tier. From `onShown` on, new purchase counts, level gains and day changes lead to the
 * same redraw from `MarketCfgModel`.
 */
import { GameEvent } from '../../../core/events/GameEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { ShopEvent } from '../../../core/events/ShopEvent';
import { DAY_NUMBER_DELAY } from '../../../core/serverDate';
import { allUnitsText } from '../../../core/texts/times';
import { BaseView } from '../../../core/windows/BaseView';
import { MarketBinder, UI_MarketView, UI_ShopItem, UI_ShopList } from '../../../gen/Market';
import { ActivityModel } from '../../../model/day/ActivityModel';
import { Packages } from '../../../toolkit';
import { MARKET_ACTIVITY, MarketCfgModel } from './MarketCfgModel';
import { MarketShopItem } from './MarketShopItem';
import { MarketShopList } from './MarketShopList';

/** The window of the market. It has a row for each tier, and shows how long the market is still open. */
export class MarketView extends BaseView<UI_MarketView> {
  constructor() {
    super(UI_MarketView);
    this.modal = true;
    MarketBinder.bindAll();
    Packages.bind(UI_ShopList.URL, MarketShopList);
    Packages.bind(UI_ShopItem.URL, MarketShopItem);
  }

  override InitUI(): void {
    this.view.m_list.itemRenderer = (i, row) => row.setData(MarketCfgModel.ins().getAllCfg()[i]);
    this.center(true);
  }

  override onShown(): void {
    this.scope.on(ShopEvent.SHOP_DATA_UPDATE, this.refresh);
    this.scope.on(operationEvents.PLAYER_LEVEL_UP, this.refresh);
    this.scope.on(GameEvent.PLAYER_TURN_LEVEL_UP, this.refresh);
    // `isOpen` compares day offers with `getServerDay()`, so this redraw waits for
    // `DAY_NUMBER_DELAY` instead of running at once.
    this.scope.on(GameEvent.THE_DAY_UPDATE, () => this.scope.once(DAY_NUMBER_DELAY, this.refresh));
    this.scope.countdown(ActivityModel.ins().getOutTime(MARKET_ACTIVITY), this.showTime);
    this.refresh();
  }

  private refresh(): void {
    // Assigning the count runs the row renderer again even if the number is unchanged, which
    // updates prices, locks and remaining purchases.
    this.view.m_list.numItems = MarketCfgModel.ins().getAllCfg().length;
  }

  private showTime(seconds: number): void {
    this.view.m_time.text = seconds > 0 ? allUnitsText(seconds) : '活动已结束';
  }
}
