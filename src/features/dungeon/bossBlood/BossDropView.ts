import { BaseView } from '../../../core/BaseView';
import { GConst } from '../../../core/GConst';
import { UI_DropPreview } from '../../../gen/BossBlood';
import { itemOf } from '../../../model/item/SItem';
import type { ItemGrid } from '../../../ui/ItemGrid';

/** What the boss may leave behind. */
export class BossDropView extends BaseView<UI_DropPreview> {
  declare data: readonly number[];

  constructor() {
    super(UI_DropPreview);
    this.name = GConst.POPKEY;
    this.modal = true;
    this.isClearRes = false;
    this.center(true);
  }

  override InitUI(): void {
    this.view.m_item.itemRenderer = (i, cell) => (cell as ItemGrid).setData(itemOf(this.data[i]));
  }

  override onUpdate(): void {
    this.view.m_item.numItems = this.data.length;
  }
}
