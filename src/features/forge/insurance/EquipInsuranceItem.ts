import { UI_Button1 } from '../../../gen/EquipInsurance';
import { BagModel } from '../../../model/item/BagModel';
import type { SItem } from '../../../model/item/SItem';

/** A cell of the list: a piece that can be insured, or nothing. */
export class EquipInsuranceItem extends UI_Button1 {
  setData(item: SItem | undefined): void {
    this.m_c1.selectedIndex = item?.containerId === BagModel.ID_EQUIP ? 1 : 0;
    this.m_c2.selectedIndex = item ? 0 : 1;
    const cell = this.m_item;
    cell.setUpIcon(false);
    cell.isShowClickTips = false;
    cell.setData(item, 0, BagModel.ID_PACK);
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_Button1.URL]: EquipInsuranceItem;
  }
}
