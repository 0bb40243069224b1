import { GConst } from '../../core/GConst';
import { TimerManager } from '../../core/TimerManager';
import { featurePopups } from '../../core/windows/featurePopups';
import { WindowManager } from '../../core/windows/WindowManager';
import { ownItems } from '../../model/item/ownItems';

const SNOOZE_MS = 600_000;

/** Says that the bag is full, and keeps quiet for ten minutes once the player has looked into it. */
export class BagFullNotice {
  private isSnoozing = false;

  showBagFull(isFull: boolean, snooze: boolean): void {
    if (isFull) {
      if (!this.isSnoozing) this.show();
      return;
    }
    const notice = featurePopups.peek('BagFullTips');
    if (!snooze) this.endSnooze();
    else if (notice?.parent) {
      this.isSnoozing = true;
      TimerManager.once(SNOOZE_MS, this, this.onCheckBag);
    }
    notice?.removeSelf();
  }

  private show(): void {
    const main = WindowManager.ins().getView(GConst.WINDOW_MODULE_MAIN);
    const notice = main && featurePopups.get('BagFullTips');
    if (notice && notice.parent !== main) main.addChild(notice);
  }

  private onCheckBag(): void {
    this.endSnooze();
    this.showBagFull(!ownItems.hasFreeCell(), false);
  }

  private endSnooze(): void {
    this.isSnoozing = false;
    TimerManager.clear(this, this.onCheckBag);
  }
}
