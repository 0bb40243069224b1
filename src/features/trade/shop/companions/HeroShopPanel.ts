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
import type { ItemMiniGrid } from '../../../../ui/cells/ItemMiniGrid';
import { canPay } from '../../../../ui/costs';
import { DrawService } from '../../../companion/draws/DrawService';
import { DrawShopService } from '../../../companion/draws/DrawShopService';
import { HeroDrawModel } from '../../../companion/draws/HeroDrawModel';
import type { HeroShopNode } from './HeroShopNode';
import { nextRefresh } from './refreshes';

const SECOND = 1000;

/** What helps companions, for their souls; the offers change with time, or when the player wants it. */
export class HeroShopPanel extends Panel(UI_HeroShop) {
  override onShown(): void {
    this.scope.on(HeroDrawEvent.UPDATE_DRAW_TOTAL_INFO, this.draw);
    this.scope.on(MyDetailService.MYDETAIL_INFO_UPDATE, this.showRefresh);
    this.scope.on(BagEvent.BAG_DATA_UPDATE, this.showPurse);
    // The changes are counted by the day.
    this.scope.on(GameEvent.THE_DAY_UPDATE, this.ask);
    this.scope.loop(SECOND, this.showTime);
    this.draw();
    this.ask();
  }

  protected override onConstruct(): void {
    this.m_itemList.itemRenderer = (i, cell) =>
      (cell as HeroShopNode).setData(HeroDrawModel.ins().shopList[i]);
    this.m_refreshBtn.onClick(this, this.refresh);
  }

  private ask(): void {
    DrawShopService.ins().askForOffers();
  }

  private draw(): void {
    this.m_itemList.numItems = HeroDrawModel.ins().shopList.length;
    this.m_time.text = clockText(Math.max(this.left, 0));
    this.showRefresh();
    this.showPurse();
  }

  /** What the offers are paid with, and how much of it there is. */
  private showPurse(): void {
    const [offer] = HeroDrawModel.ins().shopList;
    const price = offer && ConfigData.ins().HeroShop[offer[0]]?.cost;
    this.m_purse.visible = this.m_owned.visible = price !== undefined;
    if (!price) return;
    (this.m_purse as ItemMiniGrid).setData(itemOf(price[0]));
    this.m_owned.text = `拥有 ${owned(price[0])}`;
  }

  private get left(): number {
    return HeroDrawModel.ins().shopFreeTime - GConst.MY_LOGIN_INFO.serverTime;
  }

  /** Once the time is over, the server is asked until it has new offers. */
  private showTime(): void {
    this.m_time.text = clockText(Math.max(this.left, 0));
    if (this.left <= 0) DrawService.ins().askForFreeDraws();
  }

  private showRefresh(): void {
    const { left, cost, isFirst } = nextRefresh();
    const isFree = left > 0 && (isFirst || cost === 0);
    this.m_num.text = `${left}`;
    this.m_num.color = left > 0 ? ColorConst.GREEN : ColorConst.RED;
    this.m_refreshBtn.title = isFree ? '免费刷新' : '刷新';
    // It still takes clicks, and says why nothing comes of them.
    this.m_refreshBtn.grayed = left === 0;
    this.m_item.visible = this.m_cost.visible = !isFree && left > 0;
    (this.m_item as ItemMiniGrid).setData(itemOf(ItemConst.YUAN_BAO));
    this.m_cost.text = `${cost}`;
  }

  private refresh(): void {
    const { left, cost } = nextRefresh();
    if (left === 0) notices.tip(Lang.get('draw_shop_tips1'));
    else if (cost === 0) DrawShopService.ins().changeOffers();
    else if (canPay([[ItemConst.YUAN_BAO, cost]]))
      notices.confirm(Lang.get('draw_shop_tips2', cost), this, () => this.pay(cost));
  }

  /** Pays what was asked for: meanwhile the price may have changed. */
  private pay(cost: number): void {
    if (nextRefresh().cost === cost && canPay([[ItemConst.YUAN_BAO, cost]]))
      DrawShopService.ins().changeOffers();
  }
}
