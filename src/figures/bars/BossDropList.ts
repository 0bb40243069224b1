import type { DropPreview } from '../../core/events/operationEvents';
import { Observer } from '../../core/Observer';
import { UI_BossDropList } from '../../gen/Common1';
import { BagModel } from '../../model/item/BagModel';
import { itemOf, type SItem } from '../../model/item/SItem';
import { MyDetailService } from '../../model/role/MyDetailService';
import type { UiObject } from '../../toolkit';

const CELL_WIDTH = 55;

/** What the row's cells can do. */
interface ItemCell extends UiObject {
  setData(item: SItem, slot: number, container: number): void;
}

/** The row of things that a boss may drop, above its head. */
export class BossDropList extends UI_BossDropList {
  private items: readonly DropPreview[] = [];

  init(): void {
    this.m_list.itemRenderer = (index, cell) => {
      const item = this.items[index];
      // As if they were carried: pieces that would help the player bear their arrow.
      if (item) (cell as ItemCell).setData(itemOf(item.itemId, item.itemCount), 0, BagModel.ID_PACK);
    };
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
    // The list is drawn smaller than the row.
    this.m_list.width = this.width / this.m_list.scaleX;
  }
}
