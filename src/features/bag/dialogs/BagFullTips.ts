import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { UI_BagFullTips } from '../../../gen/Main';
import { GuideManager } from '../../task/guide/GuideManager';

const SUMMONED = 1;
/** Guides that hang on the bubble. */
const GUIDES = [2, 3];
/** The bubble's tip stands a little right of its middle. */
const TIP = 30;

/** A bubble over the bag's button: the bag is full, or something has hatched in a summon slot. */
export class BagFullTips extends UI_BagFullTips {
  setIdx(page: number): void {
    this.m_c1.selectedIndex = page;
  }

  protected override onConstruct(): void {
    this.m_closeBtn.onClick(this, (info) => {
      info.stop();
      this.removeSelf();
    });
    this.onClick(this, this.openBag);
    this.listen('shown', this, this.onAdded);
    this.listen('hidden', this, () => {
      for (const guide of GUIDES) GuideManager.ins().hideGuide(guide);
    });
  }

  private onAdded(): void {
    const { x, y } = GConst.PACK_POS;
    this.setXY(Math.trunc(x - this.width / 2 + TIP), Math.trunc(y - this.height));
    for (const guide of GUIDES) GuideManager.ins().showGuide(this, guide);
  }

  private openBag(): void {
    const data = this.m_c1.selectedIndex === SUMMONED ? { tab: 2 } : null;
    ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_BAG, data);
  }
}
