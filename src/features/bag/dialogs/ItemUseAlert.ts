import { BaseView } from '../../../core/windows/BaseView';
import { UI_ItemUseView } from '../../../gen/Bag';
import { ItemService } from '../../../model/item/ItemService';
import type { SItem } from '../../../model/item/SItem';
import { CountStepper } from '../../../ui/CountStepper';

/** Mode for splitting a stack. Mode 1 is for using several items at once. */
const SPLIT = 0;

/** Asks how many items of a stack the player wants to use, or to split off. */
export class ItemUseAlert extends BaseView<UI_ItemUseView> {
  private _type = SPLIT;
  /** The stack of items that the player uses or splits. */
  private currData: SItem | null = null;
  private _totalNum = 1;
  private stepper!: CountStepper;

  constructor() {
    super(UI_ItemUseView);
    this.modal = true;
    this.isClearRes = false;
    this.center(true);
  }

  override InitUI(): void {
    const { m_addBtn, m_reduceBtn, m_Num, m_surnBtn } = this.view;
    this.stepper = new CountStepper({ more: m_addBtn, fewer: m_reduceBtn, field: m_Num, typedAt: 'input' });
    m_surnBtn.onClick(this, this.onSure);
    this.fill();
  }

  /** Sets the stack and the mode. Call `show` afterwards. */
  update(item: unknown, mode: number): void {
    this.currData = item as SItem;
    this._type = mode;
    if (this.view) this.fill();
  }

  /** The highest number that the player can choose. When he splits a stack, one item must stay there. */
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
    view.m_item.setData(item, item.index, -1);
    this.stepper.start(this.most, this._type === SPLIT ? 1 : this._totalNum);
  }

  private onSure(): void {
    const item = this.currData;
    if (!item) return;
    const { count } = this.stepper;
    const service = ItemService.ins();
    if (this._type !== SPLIT) service.reqUseItem(item.id, count);
    else if (this.most > 0) service.splitOff(item, count);
    this.hide();
  }
}
