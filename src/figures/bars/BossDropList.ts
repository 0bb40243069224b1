import type { DropPreview } from '../../core/events/operationEvents';
import { Observer } from '../../core/Observer';
import { UI_BossDropList } from '../../gen/Common1';
import { BagModel } from '../../model/item/BagModel';
import { itemOf, type SItem } from '../../model/item/SItem';
import { MyDetailService } from '../../model/role/MyDetailService';
import type { UiObject } from '../../toolkit';

/** Width of a cell of the list, in pixels. */
const CELL_WIDTH = 55;

/** A cell of the list that shows an item. */
interface ItemCell extends UiObject {
  setData(item: SItem, slot: number, container: number): void;
}

/** The row above a boss's head with the items that it may drop. */
export class BossDropList extends UI_BossDropList {
  private items: readonly DropPreview[] = [];

  init(): void {
    this.m_list.itemRenderer = (index, cell) => this.showItem(index, cell);
    // The arrows on better pieces depend on what the player wears.
    Observer.ins().register(MyDetailService.UPDATE_ROLE_ONE_EQUIP, this, () => this.m_list.refresh());
  }

  override dispose(): void {
    Observer.ins().offAllCaller(this);
    super.dispose();
  }

  setData(items: readonly DropPreview[]): void {
    this.items = items;
    this.m_list.numItems = items.length;
    this.width = CELL_WIDTH * items.length;
    // The list is drawn at a smaller scale, so it needs more width of its own to fill the row.
    this.m_list.width = this.width / this.m_list.scaleX;
  }

  private showItem(index: number, cell: ItemCell): void {
    const item = this.items[index];
    // Shown like items in the bag: pieces that are better than the player's own get an arrow.
    if (item) cell.setData(itemOf(item.itemId, item.itemCount), 0, BagModel.ID_PACK);
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_BossDropList.URL]: BossDropList;
  }
}
