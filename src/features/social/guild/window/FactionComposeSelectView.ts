import { FactionEvent } from '../../../../core/events/FactionEvent';
import { notices } from '../../../../core/notices';
import { Popup } from '../../../../core/windows/Popup';
import { type UI_FactionComposeSelectItemView, UI_FactionComposeSelectView } from '../../../../gen/Guild';
import { BagModel } from '../../../../model/item/BagModel';
import type { SItem } from '../../../../model/item/SItem';

interface Choice {
  /** The kinds of equipment that the recipe accepts. */
  equip: readonly number[];
  /** Id in the bag of the piece that is selected when the pop-up opens; 0 for none. */
  piece: number;
  /** Name of the equipment that is made. */
  text: string;
}

/** Lets the player select the piece of equipment that a recipe uses up. */
export class FactionComposeSelectView extends Popup<UI_FactionComposeSelectView, Choice> {
  /** The pieces in the bag that the recipe accepts. */
  private pieces: readonly SItem[] = [];
  /** Id in the bag of the selected piece; 0 for none. */
  private selected = 0;

  constructor() {
    super(UI_FactionComposeSelectView);
  }

  override InitUI(): void {
    const { view } = this;
    view.m_equipList.renderOwner = this;
    view.m_equipList.itemRenderer = this.showPiece;
    view.m_pushBtn.onClick(this, this.confirm);
  }

  protected override fill(): void {
    const { equip, piece, text } = this.data;
    this.pieces = equip.flatMap((id) => BagModel.ins().getItemListByCfgId(id) ?? []);
    this.selected = this.pieces.some(({ id }) => id === piece) ? piece : 0;
    this.view.m_des.setVar('x', text);
    this.view.m_equipList.numItems = this.pieces.length;
  }

  override onHide(): void {
    if (!this.selected) this.notify(FactionEvent.FACTION_COMPOSE_SELECT_EQUIP, 0);
    this.pieces = [];
    this.selected = 0;
  }

  private showPiece(index: number, cell: UI_FactionComposeSelectItemView): void {
    const { m_item, m_selectIcon } = cell;
    const piece = this.pieces[index];
    m_item.isShowClickTips = false;
    m_item.setData(piece);
    m_selectIcon.visible = piece.id === this.selected;
    m_item.setClick(this, () => this.toggle(piece.id));
  }

  /** Selects a piece, or unselects it. While another piece is selected, only shows a notice. */
  private toggle(piece: number): void {
    if (this.selected && this.selected !== piece) {
      notices.tip('已选择一件装备');
      return;
    }
    this.selected = this.selected ? 0 : piece;
    this.view.m_equipList.refresh();
  }

  private confirm(): void {
    if (!this.selected) {
      notices.tip('请先选择一件装备放入');
      return;
    }
    this.notify(FactionEvent.FACTION_COMPOSE_SELECT_EQUIP, this.selected);
    this.hide();
  }
}
