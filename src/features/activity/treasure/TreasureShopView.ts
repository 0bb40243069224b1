/*
 * Lets the player pick a page of goods, one good on it and a number, and sends the purchase after
 * a confirmation. A change of `m_c1` drives the rest: `showPage` loads the goods, `select` fills
 * in the details, and `showLimit` restarts the stepper and the cost. Buying changes nothing here
 * directly: the server's new state raises `UPDATA_TREASURE`, which runs `showLimit` again.
 */
import { ConfigData } from '../../../core/ConfigData';
import { ItemConst } from '../../../core/constants/ItemConst';
import { notices } from '../../../core/notices';
import { Lang } from '../../../core/texts/Lang';
import { Panel } from '../../../core/windows/Panel';
import { UI_TreasureShopView } from '../../../gen/Treasure';
import { itemOf } from '../../../model/item/SItem';
import { CountStepper } from '../../../ui/CountStepper';
import { TipManager } from '../../../ui/tips/TipManager';
import type { TreasureGood } from './records';
import { TreasureEvent } from './TreasureEvent';
import { TreasureModel } from './TreasureModel';
import { TreasureService } from './TreasureService';

/** Index of the selected page while no page is selected. */
const NO_PAGE = -1;

/** The shop in which the player pays with treasure points. */
export class TreasureShopView extends Panel(UI_TreasureShopView) {
  /** The goods of the shown page. */
  private goods: readonly TreasureGood[] = [];
  private selected: TreasureGood | undefined;
  private stepper!: CountStepper;

  protected override onConstruct(): void {
    super.onConstruct();
    // The highlight compares objects by identity, which works because `selected` is taken straight
    // from `goods`.
    this.m_shoplist.itemRenderer = (index, cell) =>
      cell.setData(this.goods[index], this.goods[index] === this.selected);
    this.m_shoplist.listen('clickItem', this, ({ index }) => this.select(this.goods[index]));
    this.m_buyBtn.onClick(this, this.buy);
    // Starts without a page, so that the 0 set in `onShown` counts as a change the first time too.
    this.m_c1.selectedIndex = NO_PAGE;
    this.m_c1.listen('change', this, this.showPage);
    this.stepper = new CountStepper(
      { more: this.m_add, fewer: this.m_sub, field: this.m_buyNum },
      () => this.showCost(),
      (wasTooMany) => notices.tip(Lang.get(wasTooMany ? 'shop_tips2' : 'shop_tips1')),
    );
  }

  override onShown(): void {
    // Hands the current number on, so that an update from the server doesn't simply put the
    // player's choice back to 1, as `select` does.
    this.scope.on(TreasureEvent.UPDATA_TREASURE, () => this.showLimit(this.stepper.count));
    this.m_c1.selectedIndex = 0;
  }

  /** Resets the page, so that `showPage` runs when the shop is shown again. */
  override onHide(): void {
    this.m_c1.selectedIndex = NO_PAGE;
  }

  private showPage(): void {
    // Without this check, the reset in `onHide` would ask for goods of type -1 + 1 = 0, but types
    // count from 1.
    if (this.m_c1.selectedIndex === NO_PAGE) return;
    this.goods = TreasureModel.ins().getTypeShop(this.m_c1.selectedIndex + 1);
    this.m_shoplist.scrollToTop();
    this.select(this.goods[0]);
  }

  /**
   * An empty page passes undefined: the icon and texts are cleared and buying is disabled.
   */
  private select(good: TreasureGood | undefined): void {
    this.selected = good;
    // `selected` must be set before this, because the renderer reads it to highlight a cell.
    this.m_shoplist.numItems = this.goods.length;
    this.m_icon.setData(good ? itemOf(good.aim, good.num) : null);
    const { name1 = '', field4 = '' } = ConfigData.ins().ItemCfg[good?.aim ?? 0] ?? {};
    this.m_itemName.text = name1;
    this.m_itemName.color = field4;
    this.m_desc.text = good?.explain ?? '';
    this.showLimit(1);
  }

  /** Shows how many times the player can still buy the selected item, and sets the number that he wants to buy. */
  private showLimit(count: number): void {
    const good = this.selected;
    const left = good ? TreasureModel.ins().remaining(good) : 0;
    const isLimited = good !== undefined && good.limitBuy > 0;
    this.m_c2.selectedIndex = isLimited ? 1 : 0;
    // With a limit of 5 and 2 already bought, this reads "3/5". Goods without a limit show no
    // text.
    this.m_maxTxt.text = isLimited ? `${left}/${good.limitBuy}` : '';
    this.m_buyBtn.enabled = left > 0;
    // The stepper must start before `showCost`, because `total` multiplies by its count.
    this.stepper.start(left, count);
    this.showCost();
  }

  /** The price for the chosen number, in treasure points. */
  private get total(): number {
    return (this.selected?.count ?? 0) * this.stepper.count;
  }

  private showCost(): void {
    this.m_costTxt.text = this.selected ? `${this.total}` : '';
    this.m_c3.selectedIndex = TreasureModel.ins().integral >= this.total ? 0 : 1;
  }

  private buy(): void {
    const { selected: good, total } = this;
    if (!good) return;
    // The button is disabled only by the purchase limit, so a lack of points is caught here.
    if (TreasureModel.ins().integral < total) {
      TipManager.ins().showObtainAlert(ItemConst.TreasuryJifen);
      return;
    }
    // Read once before the question, so that the purchase matches the text that the player
    // confirms.
    const { count } = this.stepper;
    const nameOf = (item: number) => ConfigData.ins().ItemCfg[item]?.name1 ?? '';
    const price = `${total}${nameOf(ItemConst.TreasuryJifen)}`;
    // The question names items, but the request counts purchases: 2 purchases of a good with `num`
    // 5 are shown as 10 items and sent as 2.
    const question = Lang.get('shop_tips3', price, count * good.num, nameOf(good.aim));
    notices.confirm(question, this, () => TreasureService.ins().exchange(good.id, count));
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_TreasureShopView.URL]: TreasureShopView;
  }
}
