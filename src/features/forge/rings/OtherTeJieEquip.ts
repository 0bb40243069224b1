import { Popup } from '../../../core/windows/Popup';
import { UI_OtherTeJieEquip } from '../../../gen/TeJieEquip';
import { wornBy } from '../../../model/equipment/Suit';
import type { SItem } from '../../../model/item/SItem';
import { showTypicalPiece } from '../../../ui/showTypicalPiece';
import { TipManager } from '../../../ui/tips/TipManager';
import { bindRings } from './bindRings';
import { RingPage } from './RingPage';

/** The special rings and pearls of another player. */
export class OtherTeJieEquip extends Popup<UI_OtherTeJieEquip, ReadonlyMap<number, SItem>> {
  private page!: RingPage;

  constructor() {
    super(UI_OtherTeJieEquip);
    bindRings();
  }

  override InitUI(): void {
    this.page = new RingPage(this.view, showSlot);
  }

  protected override fill(): void {
    this.page.show(wornBy(this.data));
  }
}

/** Shows the tip of the piece in a slot. If the slot is empty, shows a typical piece for it. */
function showSlot(slot: number, piece: SItem | null): void {
  if (piece) TipManager.ins().showPopItemTip(piece);
  else showTypicalPiece(slot, { isOther: true });
}
