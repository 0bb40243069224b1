import { Observer } from '../../core/Observer';
import { TimerManager } from '../../core/TimerManager';
import { BagModel } from '../../model/item/BagModel';
import { ItemEvent } from '../../model/item/events';
import { ItemService } from '../../model/item/ItemService';
import type { SItem } from '../../model/item/SItem';
import { DoubleClick } from '../DoubleClick';
import { PopMenuManager } from '../menus/PopMenuManager';
import { TipManager } from '../tips/TipManager';

/** Handles clicks on pieces that the player wears: a click shows the piece's tip, a double click takes it off. */
export class WornClicks {
  private readonly clicks = new DoubleClick();
  private piece: SItem | null = null;

  click(piece: SItem): void {
    TimerManager.clear(this, this.showTip);
    if (this.clicks.noteClick(piece.id)) {
      ItemService.ins().reqItemUnloadEquip(piece);
      return;
    }
    this.piece = piece;
    // Wait for a possible second click before showing the tip, because the tip would cover the piece.
    TimerManager.once(BagModel.delayTips, this, this.showTip);
  }

  private showTip(): void {
    if (!this.piece) return;
    TipManager.ins().showPopItemTip(this.piece, -1);
    Observer.ins().notify(ItemEvent.SHOW_POP_MENU, [{ max: PopMenuManager.MENU_ROLE, min: 0 }]);
  }
}
