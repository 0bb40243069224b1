import { UI_TeJieEquip } from '../../../gen/TeJieEquip';
import type { SItem } from '../../../model/item/SItem';
import { WornClicks } from '../../../ui/cells/WornClicks';
import { showTypicalPiece } from '../../../ui/showTypicalPiece';
import { SuitWindow } from '../suits/SuitWindow';
import { bindRings } from './bindRings';
import { RingPage } from './RingPage';

/** The window of the player's special rings and pearls. */
export class TeJieEquipView extends SuitWindow<UI_TeJieEquip> {
  private page!: RingPage;
  private readonly clicks = new WornClicks();

  constructor() {
    super(UI_TeJieEquip);
    bindRings();
  }

  override InitUI(): void {
    this.page = new RingPage(this.view, (slot, piece) => this.onSlot(slot, piece));
  }

  protected override fill(): void {
    this.page.show(this.worn);
  }

  protected override cellOf(slot: number) {
    return this.page.cellOf(slot);
  }

  /** A click on a piece shows its tip, and a double click takes it off. An empty slot shows a typical piece. */
  private onSlot(slot: number, piece: SItem | null): void {
    if (piece) this.clicks.click(piece);
    else showTypicalPiece(slot);
  }
}
