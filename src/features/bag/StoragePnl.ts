/*
 * Shows the storage container as a grid and turns clicks on its cells into an item tip with a
 * menu, or into an offer to unlock more cells. `initPanel` wires the controls and requests the
 * unlock data; the answer arrives as an event, which reaches `update` only while `addEvents` is in
 * force. `update` sets the length of the list, and the list fills its cells through `showCell`.
 * List indexes start at 0 but slots at 1, so both list callbacks add 1.
 */
import { ItemConst } from '../../core/constants/ItemConst';
import { Observer } from '../../core/Observer';
import { Scope } from '../../core/Scope';
import { UI_StoragePnl } from '../../gen/Bag';
import { BagModel } from '../../model/item/BagModel';
import { BagEvent, ItemEvent } from '../../model/item/events';
import { ItemService } from '../../model/item/ItemService';
import type { ItemBigGrid } from '../../ui/cells/ItemBigGrid';
import { askToUse } from '../../ui/menus/itemUses';
import { PopMenuManager } from '../../ui/menus/PopMenuManager';
import { TipManager } from '../../ui/tips/TipManager';

/** The panel with the player's storage. */
export class StoragePnl extends UI_StoragePnl {
  private readonly scope = new Scope(this);

  initPanel(): void {
    this.m_listItem.itemRenderer = (i, cell) => this.showCell(i + 1, cell);
    this.m_listItem.listen('clickItem', this, ({ index }) => this.onItemClick(index + 1));
    this.m_btnRefresh.onClick(this, () => ItemService.ins().reqSortItem(BagModel.ID_STORE));
    ItemService.ins().reqItemExpandStorageInfo();
  }

  addEvents(): void {
    const { scope } = this;
    // Dropping the old handlers first keeps a repeated call from registering each of them twice.
    scope.release();
    scope.on(ItemEvent.GET_ITEM_CHANGE, ([{ containerId }]) => {
      if (containerId === BagModel.ID_STORE) this.update();
    });
    scope.on(ItemEvent.GET_BAG_GOODS, this.update);
    scope.on(BagEvent.STORAGE_EXPAND_INFO, this.update);
  }

  removeEvents(): void {
    this.scope.release();
  }

  update(): void {
    const count = BagModel.ins().getConItemGridNum(BagModel.ID_STORE);
    this.m_txtCount.text = `${count}/${BagModel.ins().openStorageCells}`;
    // Locked cells count too, because a click on one of them is the way to unlock more.
    this.m_listItem.numItems = BagModel.ins().storageTotalCount;
  }

  private showCell(slot: number, cell: ItemBigGrid): void {
    // `onItemClick` shows the tip together with the menu, so the cell must not show its own.
    cell.isShowClickTips = false;
    const item = BagModel.ins().getItemInfoByIndex(BagModel.ID_STORE, slot);
    // With 25 open cells, slot 25 is still open and slot 26 is the first locked one.
    const isLocked = slot > BagModel.ins().openStorageCells;
    cell.setData(item ?? null, slot, BagModel.ID_STORE, isLocked);
  }

  /** Shows the tip of an item with its menu. A click on a locked cell offers to unlock more cells. */
  private onItemClick(slot: number): void {
    // An item takes precedence over the lock, and an empty open cell does nothing.
    const item = BagModel.ins().getItemInfoByIndex(BagModel.ID_STORE, slot);
    if (item) {
      TipManager.ins().showPopItemTip(item, -1);
      const { MENU_BAG, STORE_OUT_BAG } = PopMenuManager;
      Observer.ins().notify(ItemEvent.SHOW_POP_MENU, [{ max: MENU_BAG, min: STORE_OUT_BAG }]);
    } else if (slot > BagModel.ins().openStorageCells) {
      this.unlockCells();
    }
  }

  /** Offers to use the item that unlocks cells. Without one, shows the player where to get it. */
  private unlockCells(): void {
    const [key] = BagModel.ins().getItemArrByType(
      ItemConst.BIG_TYPE_0,
      ItemConst.SUBTYPE_0_25,
      BagModel.ID_PACK,
    );
    if (key) askToUse(key);
    else TipManager.ins().showObtainAlert(ItemConst.WAREHOUSE_ITEM);
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_StoragePnl.URL]: StoragePnl;
  }
}
