import { Popup } from '../../../core/windows/Popup';
import { UI_OtherTeJieEquip } from '../../../gen/TeJieEquip';
import { wornBy } from '../../../model/equipment/Suit';
import type { SItem } from '../../../model/item/SItem';
import { showTypicalPiece } from '../../../ui/showTypicalPiece';
import { TipManager } from '../../../ui/tips/TipManager';
import { bindRings } from './bindRings';
import { RingPage } from './RingPage';

/** Another player's special rings and pearls. */
export class OtherTeJieEquip extends Popup<UI_OtherTeJieEquip, ReadonlyMap<number, SItem>> {
  private page!: RingPage;

  constructor() {
    super(UI_OtherTeJieEquip);
    bindRings();
  }

  override InitUI(): void {
    this.page = new RingPage(this.view, (slot, piece) => {
      if (piece) TipManager.ins().showPopItemTip(piece);
      else showTypicalPiece(slot, { isOther: true });
    });
  }

  protected override fill(): void {
    this.page.show(wornBy(this.data));
  }
}
