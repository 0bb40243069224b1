import { UI_TeJieEquip } from '../../../gen/TeJieEquip';
import { WornClicks } from '../../../ui/cells/WornClicks';
import { showTypicalPiece } from '../../../ui/showTypicalPiece';
import { SuitWindow } from '../suits/SuitWindow';
import { bindRings } from './bindRings';
import { RingPage } from './RingPage';

/** The player's special rings and the pearls around them. */
export class TeJieEquipView extends SuitWindow<UI_TeJieEquip> {
  private page!: RingPage;
  private readonly clicks = new WornClicks();

  constructor() {
    super(UI_TeJieEquip);
    bindRings();
  }

  override InitUI(): void {
    this.page = new RingPage(this.view, (slot, piece) => {
      if (piece) this.clicks.click(piece);
      else showTypicalPiece(slot);
    });
  }

  protected override fill(): void {
    this.page.show(this.worn);
  }

  protected override cellOf(slot: number) {
    return this.page.cellOf(slot);
  }
}
