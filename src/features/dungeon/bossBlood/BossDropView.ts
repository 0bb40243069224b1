import { Popup } from '../../../core/windows/Popup';
import { UI_DropPreview } from '../../../gen/BossBlood';
import { itemOf } from '../../../model/item/SItem';

/** Lists the possible drops of a boss. It is opened with the ids of the items. */
export class BossDropView extends Popup<UI_DropPreview, readonly number[]> {
  constructor() {
    super(UI_DropPreview);
  }

  override InitUI(): void {
    this.view.m_item.itemRenderer = (i, cell) => cell.setData(itemOf(this.data[i]));
  }

  protected override fill(): void {
    this.view.m_item.numItems = this.data.length;
  }
}
