import { Observer } from '../../core/Observer';
import { TimerManager } from '../../core/TimerManager';
import { BagModel } from '../../model/item/BagModel';
import { ItemEvent } from '../../model/item/events';
import { ItemService } from '../../model/item/ItemService';
import type { SItem } from '../../model/item/SItem';
import { DoubleClick } from '../DoubleClick';
import { PopMenuManager } from '../menus/PopMenuManager';
import { TipManager } from '../tips/TipManager';

/** Clicks on what the player wears: one shows it with its menu, two take it off. */
export class WornClicks {
  private readonly clicks = new DoubleClick();
  private piece: SItem | null = null;

  click(piece: SItem): void {
    // The pop-up would lie over the piece when the second click comes.
    TimerManager.clear(this, this.showTip);
    if (this.clicks.noteClick(piece.id)) {
      ItemService.ins().reqItemUnloadEquip(piece);
      return;
    }
    this.piece = piece;
    TimerManager.once(BagModel.delayTips, this, this.showTip);
  }

  private showTip(): void {
    if (!this.piece) return;
    TipManager.ins().showPopItemTip(this.piece, -1);
    Observer.ins().notify(ItemEvent.SHOW_POP_MENU, [{ max: PopMenuManager.MENU_ROLE, min: 0 }]);
  }
}
