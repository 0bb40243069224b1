/*
 * Fills a pop-up with the piece it is opened with: the piece's cell, and a text made from its
 * entries.
 */
import { Popup } from '../../../core/windows/Popup';
import { StrengthBinder, UI_TransferSucceedAlert } from '../../../gen/Strength';
import { EquipEntryUtil, entriesOf } from '../../../model/equipment/EquipEntryUtil';
import type { SItem } from '../../../model/item/SItem';

/** Shows a piece that has got extra attributes from another one. */
export class EquipTransferAlert extends Popup<UI_TransferSucceedAlert, SItem> {
  constructor() {
    super(UI_TransferSucceedAlert);
    StrengthBinder.bindAll();
  }

  override InitUI(): void {
    this.setCloseButton(this.view.m_frame.m_closeButton);
  }

  override onHide(): void {
    // This id belongs to the class and not to the pop-up, so it would keep its value after closing
    // if it weren't set back here.
    EquipEntryUtil.longEquipId = 0;
  }

  protected override fill(): void {
    this.view.m_item.setData(this.data);
    this.view.m_attr.text = EquipEntryUtil.ins().getAllAttTips(entriesOf(this.data));
  }
}
