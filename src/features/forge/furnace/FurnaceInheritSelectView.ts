import { ForgeEvent } from '../../../core/events/ForgeEvent';
import { BaseView } from '../../../core/windows/BaseView';
import { Stage } from '../../../engine';
import { FurnaceBinder, UI_FurnaceInheritSelectView, type UI_SelectedItemBig } from '../../../gen/Furnace';
import { BagModel } from '../../../model/item/BagModel';
import type { SItem } from '../../../model/item/SItem';
import { MyDetailService } from '../../../model/role/MyDetailService';
import type { ItemClick } from '../../../toolkit';
import { showCell } from './itemCell';

/** The smallest number of cells in the list. */
const LEAST_CELLS = 15;
/** Position of the window, relative to the middle of the screen. */
const PLACE = { x: 134, y: 30 };

/** Lists the pieces to which the strengthening of another piece can be moved. */
export class FurnaceInheritSelectView extends BaseView<UI_FurnaceInheritSelectView> {
  /** A list with one element: the piece that loses its strengthening. */
  declare data: readonly SItem[] | null;
  private pieces: SItem[] = [];

  constructor() {
    super(UI_FurnaceInheritSelectView);
    this.modal = true;
    this.isClearRes = false;
    FurnaceBinder.bindAll();
  }

  override InitUI(): void {
    const { m_frame, m_list } = this.view;
    this.setCloseButton(m_frame.getChild('closeButton'));
    m_list.itemRenderer = (i, cell) => this.onItemRender(i, cell);
    m_list.setVirtual();
    m_list.listen('clickItem', this, this.onItemSelect);
    this.onResize();
  }

  override onShown(): void {
    this.scope.on(MyDetailService.UPDATE_ROLE_EQUIP, this.updateView);
    this.scope.on(ForgeEvent.INHERIT_SELECT_INHERIT_ONSHOW, this.onInheritUpdate);
    this.updateView();
  }

  override onResize(): void {
    this.setXY(Math.trunc(Stage.width / 2 + PLACE.x), Math.trunc((Stage.height - this.height) / 2 + PLACE.y));
  }

  private updateView(): void {
    const bag = BagModel.ins();
    const source = this.data?.[0];
    const fits = (piece: SItem) =>
      piece.sLevel === 0 &&
      piece.id !== source?.id &&
      piece.partIndex === source?.partIndex &&
      bag.isEquipCanStren(piece.configId);
    const all = [...bag.getContainerList(BagModel.ID_EQUIP), ...bag.getEquipListPack()];
    this.pieces = source ? all.filter(fits) : [];
    this.view.m_list.numItems = Math.max(this.pieces.length, LEAST_CELLS);
  }

  /** Lists the pieces again after the player has chosen another piece in the furnace. */
  private onInheritUpdate(data: object): void {
    this.data = data as readonly SItem[];
    this.updateView();
  }

  private onItemRender(index: number, cell: UI_SelectedItemBig): void {
    showCell(cell, this.pieces[index]);
  }

  private onItemSelect({ index }: ItemClick): void {
    const piece = this.pieces[index];
    if (!piece) return;
    this.notify(ForgeEvent.INHERIT_SELECT, piece);
    this.hide();
  }
}
