import { Popup } from '../../../core/windows/Popup';
import { RimeglowEquipBinder, UI_OtherRimeglowEquip } from '../../../gen/RimeglowEquip';
import { wornBy } from '../../../model/equipment/Suit';
import { YaoShuangEquipModel } from '../../../model/equipment/YaoShuangEquipModel';
import { BagModel } from '../../../model/item/BagModel';
import { itemOf, type SItem } from '../../../model/item/SItem';
import type { ItemBigGrid } from '../../../ui/cells/ItemBigGrid';
import { TipManager } from '../../../ui/tips/TipManager';
import { BrandedPage } from './BrandedPage';

/** Page of the window that shows the equipment of another player. */
const OTHER_PLAYER = 3;

/** Shows the branded pieces of another player. */
export class OtherRimeglowEquip extends Popup<UI_OtherRimeglowEquip, ReadonlyMap<number, SItem>> {
  private page!: BrandedPage;

  constructor() {
    super(UI_OtherRimeglowEquip);
    RimeglowEquipBinder.bindAll();
  }

  override InitUI(): void {
    this.page = new BrandedPage(this.view, showPiece);
    this.view.m_c2.selectedIndex = OTHER_PLAYER;
  }

  protected override fill(): void {
    this.page.show(wornBy(this.data));
  }
}

/** Shows the tip of the piece in a slot. If the slot is empty, shows the first piece that can be made for it. */
function showPiece({ invenSolt: slot, info }: ItemBigGrid): void {
  const isOfFour = slot >= YaoShuangEquipModel.start4Idx;
  const first = YaoShuangEquipModel.ins().firstOf(slot);
  if (!info && first === 0) return;
  const piece = info ?? Object.assign(itemOf(first), { containerId: BagModel.ID_PACK, isOther: true });
  TipManager.ins().showPopItemTip(piece, -1, false, false, info !== null, isOfFour);
}
