import { BaseView } from '../../../core/BaseView';
import { UI_ItemUseView } from '../../../gen/Bag';
import { ItemService } from '../../../model/item/ItemService';
import type { SItem } from '../../../model/item/SItem';
import type { ItemBigGrid } from '../../../ui/ItemBigGrid';

const SPLIT = 0;

/** Asks how many of a stack to use, or to take off it. */
export class ItemUseAlert extends BaseView<UI_ItemUseView> {
  private _type = SPLIT;
  private currData: SItem | null = null;
  private _cNum = 1;
  private _totalNum = 1;

  constructor() {
    super(UI_ItemUseView);
    this.modal = true;
    this.isClearRes = false;
    this.center(true);
  }

  override InitUI(): void {
    const { m_addBtn, m_reduceBtn, m_Num, m_surnBtn } = this.view;
    m_addBtn.onClick(this, () => this.choose(this._cNum + 1));
    m_reduceBtn.onClick(this, () => this.choose(this._cNum - 1));
    m_Num.listen('input', this, () => this.choose(Number.parseInt(m_Num.text, 10) || 1));
    m_surnBtn.onClick(this, this.onSure);
    this.fill();
  }

  update(item: unknown, mode: number): void {
    this.currData = item as SItem;
    this._type = mode;
    if (this.view) this.fill();
  }

  /** Something must stay on the stack that is split. */
  private get most(): number {
    return this._type === SPLIT ? this._totalNum - 1 : this._totalNum;
  }

  private fill(): void {
    const { currData: item, view } = this;
    if (!item) return;
    const row = item.getLocalInfo;
    this._totalNum = item.num;
    view.m_c1.selectedIndex = this._type;
    view.m_ItemName.text = row?.name1 ?? '';
    view.m_ItemName.color = row?.field4 ?? '';
    (view.m_item as ItemBigGrid).setData(item, item.index, -1);
    this.choose(this._type === SPLIT ? 1 : this._totalNum);
  }

  private choose(count: number): void {
    const { m_Num, m_addBtn, m_reduceBtn } = this.view;
    this._cNum = Math.max(Math.min(count, this.most), 1);
    m_Num.text = `${this._cNum}`;
    m_reduceBtn.enabled = this._cNum > 1;
    m_addBtn.enabled = this._cNum < this.most;
  }

  private onSure(): void {
    const { currData: item, _cNum: count } = this;
    if (!item) return;
    const service = ItemService.ins();
    if (this._type !== SPLIT) service.reqUseItem(item.id, count);
    else if (this.most > 0) service.reqSplitItem(item.containerId, item.index, count);
    this.hide();
  }
}
