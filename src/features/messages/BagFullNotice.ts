import { GConst } from '../../core/GConst';
import { TimerManager } from '../../core/TimerManager';
import { featurePopups } from '../../core/windows/featurePopups';
import { WindowManager } from '../../core/windows/WindowManager';
import { ownItems } from '../../model/item/ownItems';

/** After the player has opened the full bag, the notice stays hidden for this time, in milliseconds. */
const SNOOZE_MS = 600_000;

/** Shows and hides the notice that the bag is full. */
export class BagFullNotice {
  /** True while the notice stays hidden, even if the bag is full. */
  private isSnoozing = false;

  /**
   * Shows or hides the notice. If `snooze` is true and the notice was visible, it then stays hidden for ten minutes.
   */
  showBagFull(isFull: boolean, snooze: boolean): void {
    if (isFull) {
      if (!this.isSnoozing) this.show();
      return;
    }
    const notice = featurePopups.peek('BagFullTips');
    if (!snooze) this.endSnooze();
    else if (notice?.parent) this.startSnooze();
    notice?.removeSelf();
  }

  private show(): void {
    const main = WindowManager.ins().getView(GConst.WINDOW_MODULE_MAIN);
    const notice = main && featurePopups.get('BagFullTips');
    if (notice && notice.parent !== main) main.addChild(notice);
  }

  private startSnooze(): void {
    this.isSnoozing = true;
    TimerManager.once(SNOOZE_MS, this, this.onCheckBag);
  }

  private endSnooze(): void {
    this.isSnoozing = false;
    TimerManager.clear(this, this.onCheckBag);
  }

  private onCheckBag(): void {
    this.endSnooze();
    this.showBagFull(!ownItems.hasFreeCell(), false);
  }
}
