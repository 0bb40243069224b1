import { ResUrl } from '../../core/ResUrl';
import { UI_ItemMiniSkin } from '../../gen/Common1';
import type { SItem } from '../../model/item/SItem';
import { TipManager, type TipsToReturnTo } from '../tips/TipManager';

/** Shows a stone, such as a diamond, as a tiny picture. A click shows where the player can get this stone. */
export class ItemMiniGrid extends UI_ItemMiniSkin {
  declare data: SItem | null;
  /** The item pop-up that opens again when the one for the stone closes; null for none. */
  otherData: TipsToReturnTo | null = null;
  isShowTips = true;

  setData(item: SItem | null | undefined, otherData: TipsToReturnTo | null = null): void {
    this.clear();
    this.data = item ?? null;
    this.otherData = otherData;
    const displayId = item?.getLocalInfo?.displayId;
    this.m_icon.url = displayId ? ResUrl.getStoneUrl(displayId) : '';
    if (item) this.onClick(this, this.showWays);
  }

  clear(): void {
    this.offClick(this, this.showWays);
  }

  private showWays(): void {
    if (this.data && this.isShowTips)
      TipManager.ins().showObtainAlert(this.data.configId, false, this.otherData);
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_ItemMiniSkin.URL]: ItemMiniGrid;
  }
}
