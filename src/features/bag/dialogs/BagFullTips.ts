import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import type { PointerInfo } from '../../../engine';
import { UI_BagFullTips } from '../../../gen/Main';
import { GuideManager } from '../../task/guide/GuideManager';

/** Page of the bubble for an item that has hatched in a summon slot. */
const HATCHED = 1;
/** Ids of the hints that show while the bubble does. */
const HINTS = [2, 3];
/** Horizontal distance between the middle of the bubble and its tail, in pixels. */
const TAIL = 30;

/** A bubble above the bag's button. It says that the bag is full, or that an item has hatched in a summon slot. */
export class BagFullTips extends UI_BagFullTips {
  setIdx(page: number): void {
    this.m_c1.selectedIndex = page;
  }

  protected override onConstruct(): void {
    this.m_closeBtn.onClick(this, this.close);
    this.onClick(this, this.openBag);
    this.listen('shown', this, this.onAdded);
    this.listen('hidden', this, this.hideHints);
  }

  /** Moves the bubble so that its tail points at the bag's button, and shows the hints. */
  private onAdded(): void {
    const { x, y } = GConst.PACK_POS;
    this.setXY(Math.trunc(x - this.width / 2 + TAIL), Math.trunc(y - this.height));
    for (const hint of HINTS) GuideManager.ins().showGuide(this, hint);
  }

  private hideHints(): void {
    for (const hint of HINTS) GuideManager.ins().hideGuide(hint);
  }

  private close(info: PointerInfo): void {
    // Otherwise the bubble itself takes the click and opens the bag.
    info.stop();
    this.removeSelf();
  }

  private openBag(): void {
    const data = this.m_c1.selectedIndex === HATCHED ? { tab: 2 } : null;
    ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_BAG, data);
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_BagFullTips.URL]: BagFullTips;
  }
}
