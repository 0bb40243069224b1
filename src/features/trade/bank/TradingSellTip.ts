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

const MOST_PRICE = 1_000_000;
/** No request can name a larger sum. */
const MOST_TOTAL = 0xffff_ffff;
const EDIT = '编辑';
const EDITING = 'X';

/** What stands in a field; NaN when nothing does. */
const read = ({ text }: TextInput): number => (text.trim() === '' ? Number.NaN : Math.floor(Number(text)));

/** Puts something of the bag up for sale: how many, and for how much each. */
export class TradingSellTip extends Popup<UI_TradingBankSellTip, SItem> {
  private readonly clickGuard = new ClickGuard<'sum'>();

  constructor() {
    super(UI_TradingBankSellTip);
  }

  override InitUI(): void {
    const { view } = this;
    view.m_reduceBtn.onClick(this, () => this.step(-1));
    view.m_addBtn.onClick(this, () => this.step(1));
    for (const field of [view.m_numTxt, view.m_onePriceTxt]) {
      field.listen('input', this, this.showSums);
      // What is typed takes the place of what is suggested.
      field.listen('focus', this, () => field.selectAll());
    }
    view.m_numTxt.listen('blur', this, this.checkCount);
    view.m_onePriceTxt.listen('blur', this, this.checkPrice);
    view.m_updateBtn.onClick(this, this.edit);
    view.m_sellBtn.onClick(this, this.sell);
    view.m_cancelBtn.onClick(this, this.hide);
  }

  override onShown(): void {
    this.scope.on(ItemEvent.GET_ITEM_CHANGE, this.follow);
  }

  protected override fill(): void {
    const { view, data: item } = this;
    const { type = 0, inventorytype = 0 } = item.getLocalInfo ?? {};
    showGoods(view.m_chooseItem, view.m_itemName, item.configId, item.num);
    view.m_typeName.text = type > 0 && inventorytype > 0 ? '类型：装备' : '类型：材料';
    view.m_updateBtn.title = EDIT;
    view.m_onePriceTxt.text = `${this.row?.Recommended ?? 0}`;
    this.clickGuard.clear();
    this.upSellValue(1);
  }

  private get row(): MarketRow | undefined {
    return ConfigData.ins().Market[this.data.configId];
  }

  /** What the player carries may change meanwhile. */
  private follow(): void {
    const item = BagModel.ins()
      .getContainerList(BagModel.ID_PACK)
      .find(({ id }) => id === this.data.id);
    if (!item) this.hide();
    else if (item.num !== this.data.num) {
      this.data = item;
      showGoods(this.view.m_chooseItem, this.view.m_itemName, item.configId, item.num);
      this.checkCount();
    }
  }

  private upSellValue(count: number): void {
    this.view.m_numTxt.text = `${count || 1}`;
    this.showSums();
  }

  /** What the fields come to, also while the player types. */
  private showSums(): void {
    const { view, row } = this;
    const price = read(view.m_onePriceTxt) || 0;
    const total = price * (read(view.m_numTxt) || 1);
    view.m_totalPrice.text = `${total}`;
    view.m_taxPrice.text = `${Math.ceil((total * TradeModel.ins().tax) / 100)}`;
    view.m_onePriceTip.visible = price === row?.Recommended;
  }

  private step(by: number): void {
    const count = (read(this.view.m_numTxt) || (by > 0 ? 0 : 2)) + by;
    if (count >= 1 && count <= this.data.num) this.upSellValue(count);
  }

  /** Takes over the typed count; false when the player must look at it again. */
  private checkCount(): boolean {
    const typed = read(this.view.m_numTxt);
    if (Number.isNaN(typed)) return false;
    const count = Math.max(Math.min(typed, this.data.num), 1);
    if (typed > count) notices.tip('已超过您所拥有的数量');
    this.upSellValue(count);
    return this.isUnchanged(typed, count);
  }

  /** Takes over the typed price; false when the player must look at it again. */
  private checkPrice(): boolean {
    const { view, row } = this;
    const typed = read(view.m_onePriceTxt);
    if (Number.isNaN(typed)) {
      notices.tip('请输入单价');
      return false;
    }
    const count = Math.min(read(view.m_numTxt) || 1, this.data.num);
    const most = Math.min(MOST_PRICE, Math.floor(MOST_TOTAL / count));
    const price = Math.min(Math.max(typed, row?.minimum ?? 1), most);
    if (typed < price) notices.tip('不能低于最低价格');
    if (typed > price) notices.tip('已超过单价上限');
    view.m_onePriceTxt.text = `${price}`;
    this.upSellValue(read(view.m_numTxt));
    return this.isUnchanged(typed, price);
  }

  /** Leaving a field for the button must not sell for another price than was typed. */
  private isUnchanged(typed: number, taken: number): boolean {
    if (typed !== taken) this.clickGuard.noteChange('sum');
    return typed === taken;
  }

  private edit(): void {
    const { m_updateBtn: button, m_onePriceTxt: field } = this.view;
    const begins = button.title === EDIT;
    button.title = begins ? EDITING : EDIT;
    if (begins) field.focus();
    else this.checkCount();
  }

  private sell(): void {
    const { view, data } = this;
    if (!this.clickGuard.allows('sum')) return;
    if (Number.isNaN(read(view.m_numTxt))) {
      notices.tip('请你输入数量');
      return;
    }
    if (!this.checkPrice() || !this.checkCount()) return;
    if (GConst.MY_LOGIN_INFO.serverTime - TradeModel.ins().lastPutMarketTime < PUT_CD) {
      notices.tip('你的手速太快，服务器跟不上');
      return;
    }
    TradeService.ins().sell(data.id, read(view.m_numTxt), Number(view.m_totalPrice.text));
    this.hide();
  }
}
