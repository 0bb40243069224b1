import { ConfigData } from '../../../core/ConfigData';
import { MyselfEvent } from '../../../core/events/MyselfEvent';
import { ShopEvent } from '../../../core/events/ShopEvent';
import { notices } from '../../../core/notices';
import { Scope } from '../../../core/Scope';
import { Lang } from '../../../core/texts/Lang';
import { UI_ShopView } from '../../../gen/Shop';
import { itemOf } from '../../../model/item/SItem';
import { RoleModel } from '../../../model/role/RoleModel';
import { ShopModel, type ShopOffer } from '../../../model/trade/ShopModel';
import { ShopService } from '../../../model/trade/ShopService';
import { CountStepper } from '../../../ui/CountStepper';
import { TipManager } from '../../../ui/tips/TipManager';
import { currencies } from './currencies';

/** `shopType` of the offers on the first two tabs of the window. */
const SHOP_TYPES = [1, 2];
/** How many of an item the player can buy at once. */
const MAX_COUNT = 999;

/** The list of offers on a tab, and the selected offer with its price. Two tabs of the shop window share this panel. */
export class ShopView extends UI_ShopView {
  private readonly scope = new Scope(this);
  private offers: ShopOffer[] = [];
  private selected: ShopOffer | null = null;
  private stepper!: CountStepper;

  /** Shows the offers of a tab, and selects the one with this item or else the first one. */
  show(tab: number, itemId = 0): void {
    const { scope } = this;
    scope.on(ShopEvent.SHOP_DATA_UPDATE, this.onPurchases);
    scope.on(MyselfEvent.MONEY_CHANGE, this.showCost);
    scope.listen(this.m_shoplist, 'clickItem', ({ index }) => this.select(this.offers[index]));
    scope.listen(this.m_buyBtn, 'click', this.buy);
    this.offers = ShopModel.ins().getShopTypeArr(SHOP_TYPES[tab]).sort(ShopModel.ins().sort);
    this.m_shoplist.scrollToTop();
    this.select(this.offers.find(({ entry }) => entry === itemId) ?? this.offers[0] ?? null);
    if (this.selected) this.m_shoplist.scrollTo(this.offers.indexOf(this.selected));
  }

  hide(): void {
    this.scope.release();
  }

  protected override onConstruct(): void {
    this.m_shoplist.itemRenderer = (index, cell) => {
      const offer = this.offers[index];
      cell.setData(offer, offer === this.selected);
    };
    this.m_shoplist.setVirtual();
    this.stepper = new CountStepper(
      { more: this.m_add, fewer: this.m_sub, field: this.m_buyNum },
      () => this.showCost(),
      (wasTooMany) => notices.tip(Lang.get(wasTooMany ? 'shop_tips2' : 'shop_tips1')),
    );
  }

  /** The server has sent how many the player has bought of each offer. */
  private onPurchases(): void {
    this.offers.sort(ShopModel.ins().sort);
    this.select(this.selected);
    // If the selected offer is sold out now, it has moved to the end of the list.
    if (this.selected) this.m_shoplist.scrollTo(this.offers.indexOf(this.selected));
  }

  private select(selected: ShopOffer | null): void {
    this.selected = selected;
    this.m_shoplist.numItems = this.offers.length;
    this.showDetail();
    this.stepper.start(selected ? Math.min(ShopModel.ins().remaining(selected), MAX_COUNT) : 0);
    this.showCost();
  }

  /** Shows the selected offer, with its description and how many the player may still buy. */
  private showDetail(): void {
    const { selected } = this;
    this.m_icon.setData(selected && itemOf(selected.entry));
    const { name1 = '', field4 = '' } = ConfigData.ins().ItemCfg[selected?.entry ?? 0] ?? {};
    this.m_itemName.text = name1;
    this.m_itemName.color = field4;
    this.m_desc.text = selected?.description ?? '';
    const left = selected ? ShopModel.ins().remaining(selected) : 0;
    const isLimited = selected !== null && selected.limitBuy > 0;
    this.m_c1.selectedIndex = selected ? selected.costType - 1 : 0;
    this.m_c2.selectedIndex = isLimited ? 1 : 0;
    this.m_maxTxt.text = isLimited ? `${left}/${selected.limitBuy}` : '';
    this.m_buyBtn.enabled = left > 0;
  }

  private showCost(): void {
    const { selected } = this;
    if (!selected) {
      this.m_buyNum.text = '';
      this.m_costTxt.text = '';
      return;
    }
    const total = selected.cost * this.stepper.count;
    const balance = currencies[selected.costType].balance(RoleModel.ins().info);
    this.m_costTxt.text = `${total}`;
    this.m_c3.selectedIndex = balance >= total ? 0 : 1;
  }

  private buy(): void {
    const { selected } = this;
    if (!selected) return;
    const { count } = this.stepper;
    const { id, entry, cost, costType } = selected;
    const { itemId, name, balance } = currencies[costType];
    const total = cost * count;
    if (balance(RoleModel.ins().info) < total) {
      TipManager.ins().showObtainAlert(itemId);
      return;
    }
    const itemName = ConfigData.ins().ItemCfg[entry]?.name1 ?? '';
    const question = Lang.get('shop_tips3', `${total}${name}`, count, itemName);
    notices.confirm(question, this, () => ShopService.ins().onsendBuyItem(id, count));
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_ShopView.URL]: ShopView;
  }
}
