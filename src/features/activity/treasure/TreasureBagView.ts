import { Observer } from '../../../core/Observer';
import { Panel } from '../../../core/windows/Panel';
import { type UI_TreasureBagItem, UI_TreasureBagView } from '../../../gen/Treasure';
import { BagModel } from '../../../model/item/BagModel';
import { ItemEvent } from '../../../model/item/events';
import type { SItem } from '../../../model/item/SItem';
import { PopMenuManager } from '../../../ui/menus/PopMenuManager';
import { TipManager } from '../../../ui/tips/TipManager';
import { TreasureModel } from './TreasureModel';
import { TreasureService } from './TreasureService';
import { showRefusal } from './treasureTexts';

/** Number of cells in a row of the list. */
const ROW = 12;
/** The list always shows at least this many cells. */
const MIN_CELLS = 72;

/** The treasure bag. Won items stay in it until the player takes them into his own bag. */
export class TreasureBagView extends Panel(UI_TreasureBagView) {
  private items: readonly SItem[] = [];

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_list.renderOwner = this;
    this.m_list.itemRenderer = this.showCell;
    this.m_list.listen('clickItem', this, ({ index }) => this.showMenu(this.items[index]));
    this.m_getBtn.onClick(this, this.takeAll);
  }

  override onShown(): void {
    this.scope.on(ItemEvent.GET_ITEM_CHANGE, () => this.scope.inNextFrame(this.refresh));
    this.scope.on(ItemEvent.GET_BAG_GOODS, this.refresh);
    this.refresh();
  }

  private refresh(): void {
    const { bagmax } = TreasureModel.ins();
    this.items = BagModel.ins().getContainerList(BagModel.ID_TREASURE);
    this.m_packNum.text = `${this.items.length}/${bagmax}`;
    this.m_list.numItems = Math.max(Math.ceil(this.items.length / ROW) * ROW, MIN_CELLS);
  }

  private showCell(index: number, item: UI_TreasureBagItem): void {
    const cell = item.m_item;
    const treasure = this.items[index];
    cell.isShowClickTips = false;
    cell.visible = treasure !== undefined;
    cell.setData(treasure ?? null);
  }

  /** Shows the tip of an item, and a menu to take it out. */
  private showMenu(item: SItem | undefined): void {
    if (!item) return;
    TipManager.ins().showPopItemTip(item, -1);
    const { MENU_TREASURE, TREASURE_OUT_BAG } = PopMenuManager;
    Observer.ins().notify(ItemEvent.SHOW_POP_MENU, [{ max: MENU_TREASURE, min: TREASURE_OUT_BAG }]);
  }

  private takeAll(): void {
    if (BagModel.ins().residueGridNum() <= 0) showRefusal('bag_full');
    else TreasureService.ins().takeAllOut();
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_TreasureBagView.URL]: TreasureBagView;
  }
}
