import { ResUrl } from '../../core/ResUrl';
import { UI_ItemMiniSkin } from '../../gen/Common1';
import type { SItem } from '../../model/item/SItem';
import { TipManager, type TipsToReturnTo } from '../tips/TipManager';

/** The small cell of a stone; a click tells where to get it. */
export class ItemMiniGrid extends UI_ItemMiniSkin {
  declare data: SItem | null;
  /** What the pop-up comes back to. */
  otherData: TipsToReturnTo | null = null;
  isShowTips = true;

  setData(item: SItem | null | undefined, otherData: TipsToReturnTo | null = null): void {
    this.clear();
    this.data = item ?? null;
    this.otherData = otherData;
    const displayId = item?.getLocalInfo?.displayId;
    this.m_icon.url = displayId ? ResUrl.getStoneUrl(displayId) : '';
    if (item) this.onClick(this, this.tellAbout);
  }

  clear(): void {
    this.offClick(this, this.tellAbout);
  }

  private tellAbout(): void {
    if (this.data && this.isShowTips)
      TipManager.ins().showObtainAlert(this.data.configId, false, this.otherData);
  }
}
