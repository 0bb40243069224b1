import { Observer } from '../../core/Observer';
import { TimerManager } from '../../core/TimerManager';
import type { UI_bagItem } from '../../gen/Bag';
import { BagModel } from '../../model/item/BagModel';
import { ItemEvent } from '../../model/item/events';
import type { SItem } from '../../model/item/SItem';
import { RoleModel } from '../../model/role/RoleModel';
import { onGoodCanSell } from '../../model/trade/market';
import type { List } from '../../toolkit';
import { DoubleClick } from '../../ui/DoubleClick';
import { useByDoubleClick } from '../../ui/menus/itemUses';
import { PopMenuManager } from '../../ui/menus/PopMenuManager';
import { wornFrom } from '../../ui/menus/wornFrom';
import { TipManager } from '../../ui/tips/TipManager';

/** The panels beside the items in the bag's window. */
export enum Side {
  role = 0,
  storage = 1,
  recycle = 2,
}

/** Subtypes of equipment whose icon flies to its slot when the player puts it on. */
const FLYING = [12, 13, 8, 7];
/** Milliseconds before the cells are drawn again, so that several changes at once cause one drawing. */
const REDRAW_MS = 50;

const itemAt = (slot: number) => BagModel.ins().getItemInfoByIndex(BagModel.ID_PACK, slot);

/** The cells of the bag. A click shows the tip of an item, a double click uses it. */
export class BagGrid {
  /** The item whose tip opens next. */
  private currData: SItem | null = null;
  private readonly clicks = new DoubleClick();

  /** `getSide` returns the panel beside the items; null for none. */
  constructor(
    private readonly list: List<UI_bagItem>,
    private readonly getSide: () => Side | null,
  ) {
    list.itemRenderer = (i, cell) => this.showCell(i + 1, cell);
    list.listen('clickItem', this, ({ index, item }) => this.onItemClick(index + 1, item));
  }

  update(): void {
    this.list.numItems = BagModel.totalNumBag;
  }

  /** Draws the cells again a moment later. */
  redrawSoon(): void {
    TimerManager.onceWithin(REDRAW_MS, this, this.redraw);
  }

  clear(): void {
    this.currData = null;
    this.list.numItems = 0;
    TimerManager.clearAll(this);
  }

  private redraw(): void {
    this.list.refresh();
  }

  private showCell(slot: number, view: UI_bagItem): void {
    const item = itemAt(slot);
    const row = item?.getLocalInfo;
    const cell = view.m_item;
    const job = item?.itemJob ?? 0;
    view.m_c1.selectedIndex = 0;
    view.m_myjob.visible = row?.type === 1 && job > 0 && job !== RoleModel.ins().info.job;
    cell.isBagItem = true;
    cell.isShowClickTips = false;
    const showsCooldown = this.getSide() === Side.role;
    if (!showsCooldown) cell.clearCd();
    const isForSale = item?.bind === 0 && onGoodCanSell(item.configId);
    cell.setData(item, slot, BagModel.ID_PACK, false, true, isForSale, showsCooldown);
    cell.m_redIcon.visible =
      item !== undefined && (BagModel.ins().getcheckItemId(item.configId) || Boolean(row?.redpointShow));
  }

  private onItemClick(slot: number, view: UI_bagItem): void {
    const item = itemAt(slot);
    if (!item) return;
    this.currData = item;
    const { type, subtype = 0 } = item.getLocalInfo ?? {};
    if (type === 1 && FLYING.includes(subtype)) wornFrom.inBag = view.toStage(0, 0);
    const isDoubleClick = this.clicks.noteClick(item.id);
    TimerManager.clear(this, this.onTimerShowPop);
    if (isDoubleClick && this.getSide() !== Side.storage) {
      this.currData = null;
      useByDoubleClick(item);
    } else {
      // The tip waits for a second click, because it would cover the item.
      TimerManager.once(BagModel.delayTips, this, this.onTimerShowPop);
    }
  }

  /** Shows the tip of the item, with the menu of actions. */
  private onTimerShowPop(): void {
    const item = this.currData;
    if (!item) return;
    TipManager.ins().showPopItemTip(item, -1);
    const { MENU_BAG } = PopMenuManager;
    Observer.ins().notify(ItemEvent.SHOW_POP_MENU, [{ max: MENU_BAG, min: this.menuOf(item) }]);
  }

  private menuOf({ configId }: SItem): number {
    const { BAG_INPUT_STORE, MINI_BAG_EQUIP, MINI_BAG_ALL_USE, MINI_BAG_NORMAL } = PopMenuManager;
    if (this.getSide() === Side.storage) return BAG_INPUT_STORE;
    if (BagModel.ins().isItemEquip(configId)) return MINI_BAG_EQUIP;
    return BagModel.ins().isBatchUse(configId) ? MINI_BAG_ALL_USE : MINI_BAG_NORMAL;
  }
}
