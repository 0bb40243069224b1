import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Popup } from '../../../core/windows/Popup';
import { UI_TradingBankSellTip } from '../../../gen/TradingBank';
import { BagModel } from '../../../model/item/BagModel';
import { ItemEvent } from '../../../model/item/events';
import type { SItem } from '../../../model/item/SItem';
import type { MarketRow } from '../../../model/trade/market';
import type { TextInput } from '../../../toolkit';
import { ClickGuard } from '../../../ui/ClickGuard';
import { showGoods } from './goods';
import { PUT_CD, TradeModel } from './TradeModel';
import { TradeService } from './TradeService';

/** The highest price of one item. */
const MAX_PRICE = 1_000_000;
/** The highest price of all items together, because the request has only 32 bits for it. */
const MAX_TOTAL = 0xffff_ffff;
/** Labels of the button for the price: the first one starts the editing, the second one ends it. */
const EDIT = '编辑';
const END_EDITING = 'X';

/** The state of a number field. */
enum Typed {
  nothing,
  /** A number outside its limits. The pop-up has replaced it with the nearest one that is allowed. */
  wrong,
  right,
}

/** The whole number in a field; NaN if the field is empty. */
const numberIn = ({ text }: TextInput): number =>
  text.trim() === '' ? Number.NaN : Math.floor(Number(text));

/**
 * The pop-up that puts up an item for sale. The player sets how many he sells, and the price of one. A wrong number is
 * corrected when he leaves its field, and when he clicks on "sell".
 */
export class TradingSellTip extends Popup<UI_TradingBankSellTip, SItem> {
  /** Whether the player edits the price. */
  private isEditing = false;
  /** Ignores clicks on "sell" for a moment after a correction has changed the total. */
  private readonly clickGuard = new ClickGuard<'total'>();

  constructor() {
    super(UI_TradingBankSellTip);
  }

  override InitUI(): void {
    const { view } = this;
    view.m_reduceBtn.onClick(this, () => this.step(-1));
    view.m_addBtn.onClick(this, () => this.step(1));
    for (const field of [view.m_numTxt, view.m_onePriceTxt]) {
      field.listen('input', this, this.showSums);
      // The player can type at once, without deleting the suggested number.
      field.listen('focus', this, () => field.selectAll());
    }
    view.m_numTxt.listen('blur', this, this.correctCount);
    view.m_onePriceTxt.listen('blur', this, this.correctPrice);
    view.m_updateBtn.onClick(this, this.toggleEditing);
    view.m_sellBtn.onClick(this, this.sell);
    view.m_cancelBtn.onClick(this, this.hide);
  }

  override onShown(): void {
    this.scope.on(ItemEvent.GET_ITEM_CHANGE, this.updateItem);
  }

  protected override fill(): void {
    const { view, data: item } = this;
    const { type = 0, inventorytype = 0 } = item.getLocalInfo ?? {};
    showGoods(view.m_chooseItem, view.m_itemName, item.configId, item.num);
    view.m_typeName.text = type > 0 && inventorytype > 0 ? '类型：装备' : '类型：材料';
    this.setEditing(false);
    view.m_onePriceTxt.text = `${this.row?.Recommended ?? 0}`;
    this.clickGuard.clear();
    this.upSellValue(1);
  }

  /** The item's limits for the price. */
  private get row(): MarketRow | undefined {
    return ConfigData.ins().Market[this.data.configId];
  }

  /** The bag has changed: shows how many of the item are left, and closes if there are none. */
  private updateItem(): void {
    const bag = BagModel.ins().getContainerList(BagModel.ID_PACK);
    const item = bag.find(({ id }) => id === this.data.id);
    if (!item) {
      this.hide();
      return;
    }
    if (item.num === this.data.num) return;
    this.data = item;
    showGoods(this.view.m_chooseItem, this.view.m_itemName, item.configId, item.num);
    this.correctCount();
  }

  /** Writes the number of items to sell, and the sums that follow from it. */
  private upSellValue(count: number): void {
    this.view.m_numTxt.text = `${count || 1}`;
    this.showSums();
  }

  /** Shows the total price and the tax, also while the player types. */
  private showSums(): void {
    const { view, row } = this;
    const price = numberIn(view.m_onePriceTxt) || 0;
    const total = price * (numberIn(view.m_numTxt) || 1);
    view.m_totalPrice.text = `${total}`;
    view.m_taxPrice.text = `${Math.ceil((total * TradeModel.ins().tax) / 100)}`;
    view.m_onePriceTip.visible = price === row?.Recommended;
  }

  /** Sells one item more (1) or fewer (−1). From an empty field, both lead to 1. */
  private step(change: 1 | -1): void {
    const typed = numberIn(this.view.m_numTxt);
    const isEmpty = Number.isNaN(typed) || typed === 0;
    const count = isEmpty ? 1 : typed + change;
    if (count >= 1 && count <= this.data.num) this.upSellValue(count);
  }

  /** Corrects the number of items if it is outside its limits. Shows a notice if it was too high. */
  private correctCount(): Typed {
    const typed = numberIn(this.view.m_numTxt);
    if (Number.isNaN(typed)) return Typed.nothing;
    const count = Math.max(Math.min(typed, this.data.num), 1);
    if (typed > count) notices.tip('已超过您所拥有的数量');
    this.upSellValue(count);
    return this.guardCorrection(typed, count);
  }

  /** Corrects the price of one item if it is outside its limits. Shows a notice if it was wrong or missing. */
  private correctPrice(): Typed {
    const { view, row } = this;
    const typed = numberIn(view.m_onePriceTxt);
    if (Number.isNaN(typed)) {
      notices.tip('请输入单价');
      return Typed.nothing;
    }
    const count = Math.min(numberIn(view.m_numTxt) || 1, this.data.num);
    // The more items are sold, the lower is the highest price of one: the total has a limit, too.
    const maxPrice = Math.min(MAX_PRICE, Math.floor(MAX_TOTAL / count));
    const price = Math.min(Math.max(typed, row?.minimum ?? 1), maxPrice);
    if (typed < price) notices.tip('不能低于最低价格');
    if (typed > price) notices.tip('已超过单价上限');
    view.m_onePriceTxt.text = `${price}`;
    this.upSellValue(numberIn(view.m_numTxt));
    return this.guardCorrection(typed, price);
  }

  /** Says whether a typed number was right. If not, "sell" ignores clicks until the player has seen the new total. */
  private guardCorrection(typed: number, corrected: number): Typed {
    if (typed === corrected) return Typed.right;
    this.clickGuard.noteChange('total');
    return Typed.wrong;
  }

  private setEditing(isEditing: boolean): void {
    this.isEditing = isEditing;
    this.view.m_updateBtn.title = isEditing ? END_EDITING : EDIT;
  }

  private toggleEditing(): void {
    this.setEditing(!this.isEditing);
    if (this.isEditing) this.view.m_onePriceTxt.focus();
    else this.correctCount();
  }

  private sell(): void {
    const { view, data } = this;
    if (!this.clickGuard.allows('total')) return;
    if (Number.isNaN(numberIn(view.m_numTxt))) {
      notices.tip('请你输入数量');
      return;
    }
    // After a correction nothing is sold: the player first sees the new total, and has to click again.
    if (this.correctPrice() !== Typed.right) return;
    if (this.correctCount() !== Typed.right) return;
    const secondsSinceLastSale = GConst.MY_LOGIN_INFO.serverTime - TradeModel.ins().lastPutMarketTime;
    if (secondsSinceLastSale < PUT_CD) {
      notices.tip('你的手速太快，服务器跟不上');
      return;
    }
    TradeService.ins().sell(data.id, numberIn(view.m_numTxt), Number(view.m_totalPrice.text));
    this.hide();
  }
}
