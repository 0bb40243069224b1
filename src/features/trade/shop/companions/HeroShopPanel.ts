import { ColorConst } from '../../../../core/ColorConst';
import { ConfigData } from '../../../../core/ConfigData';
import { ItemConst } from '../../../../core/constants/ItemConst';
import { GameEvent } from '../../../../core/events/GameEvent';
import { HeroDrawEvent } from '../../../../core/events/HeroDrawEvent';
import { GConst } from '../../../../core/GConst';
import { notices } from '../../../../core/notices';
import { Lang } from '../../../../core/texts/Lang';
import { clockText } from '../../../../core/texts/times';
import { Panel } from '../../../../core/windows/Panel';
import { UI_HeroShop } from '../../../../gen/Shop';
import { owned } from '../../../../model/item/cost';
import { BagEvent } from '../../../../model/item/events';
import { itemOf } from '../../../../model/item/SItem';
import { MyDetailService } from '../../../../model/role/MyDetailService';
import { canPay } from '../../../../ui/costs';
import { DrawService } from '../../../companion/draws/DrawService';
import { DrawShopService } from '../../../companion/draws/DrawShopService';
import { HeroDrawModel } from '../../../companion/draws/HeroDrawModel';
import { nextRefresh } from './refreshes';

const SECOND_MS = 1000;

/**
 * The shop's tab with items for companions. The player pays with special items, the souls of companions. The server
 * replaces the offers after some time. A few times a day, the player can also replace them himself.
 */
export class HeroShopPanel extends Panel(UI_HeroShop) {
  override onShown(): void {
    this.scope.on(HeroDrawEvent.UPDATE_DRAW_TOTAL_INFO, this.draw);
    this.scope.on(MyDetailService.MYDETAIL_INFO_UPDATE, this.showRefresh);
    this.scope.on(BagEvent.BAG_DATA_UPDATE, this.showBalance);
    // On a new day, the player can replace the offers again.
    this.scope.on(GameEvent.THE_DAY_UPDATE, this.ask);
    this.scope.loop(SECOND_MS, this.updateTime);
    this.draw();
    this.ask();
  }

  protected override onConstruct(): void {
    this.m_itemList.itemRenderer = (i, cell) => cell.setData(HeroDrawModel.ins().shopList[i]);
    this.m_refreshBtn.onClick(this, this.refresh);
  }

  private ask(): void {
    DrawShopService.ins().askForOffers();
  }

  private draw(): void {
    this.m_itemList.numItems = HeroDrawModel.ins().shopList.length;
    this.m_time.text = clockText(Math.max(this.secondsLeft, 0));
    this.showRefresh();
    this.showBalance();
  }

  /**
   * Shows how many of the items that pay for the offers the player has. All offers need the same item, so it is taken
   * from the first one.
   */
  private showBalance(): void {
    const [offer] = HeroDrawModel.ins().shopList;
    const price = offer && ConfigData.ins().HeroShop[offer[0]]?.cost;
    this.m_purse.visible = price !== undefined;
    this.m_owned.visible = price !== undefined;
    if (!price) return;
    this.m_purse.setData(itemOf(price[0]));
    this.m_owned.text = `拥有 ${owned(price[0])}`;
  }

  /** Seconds until the server replaces the offers. */
  private get secondsLeft(): number {
    return HeroDrawModel.ins().shopFreeTime - GConst.MY_LOGIN_INFO.serverTime;
  }

  /**
   * Shows the time until the offers are replaced. When it is over, asks the server every second until the new time has
   * arrived.
   */
  private updateTime(): void {
    this.m_time.text = clockText(Math.max(this.secondsLeft, 0));
    if (this.secondsLeft <= 0) DrawService.ins().askForFreeDraws();
  }

  /** Shows how often the player can still replace the offers today, and the price. */
  private showRefresh(): void {
    const { left, cost, isFirst } = nextRefresh();
    const isFree = left > 0 && (isFirst || cost === 0);
    this.m_num.text = `${left}`;
    this.m_num.color = left > 0 ? ColorConst.GREEN : ColorConst.RED;
    this.m_refreshBtn.title = isFree ? '免费刷新' : '刷新';
    // The grey button still takes clicks, and then says why nothing happens.
    this.m_refreshBtn.grayed = left === 0;
    const hasPrice = !isFree && left > 0;
    this.m_item.visible = hasPrice;
    this.m_cost.visible = hasPrice;
    this.m_item.setData(itemOf(ItemConst.YUAN_BAO));
    this.m_cost.text = `${cost}`;
  }

  /** Replaces the offers. If that costs something, the player has to confirm it. */
  private refresh(): void {
    const { left, cost } = nextRefresh();
    if (left === 0) notices.tip(Lang.get('draw_shop_tips1'));
    else if (cost === 0) DrawShopService.ins().changeOffers();
    else if (canPay([[ItemConst.YUAN_BAO, cost]]))
      notices.confirm(Lang.get('draw_shop_tips2', cost), this, () => this.pay(cost));
  }

  private pay(cost: number): void {
    // The price may have changed while the question was open.
    const isSamePrice = nextRefresh().cost === cost;
    if (isSamePrice && canPay([[ItemConst.YUAN_BAO, cost]])) DrawShopService.ins().changeOffers();
  }
}

declare module '../../../../toolkit/Extensions' {
  interface Extensions {
    [UI_HeroShop.URL]: HeroShopPanel;
  }
}
