import { ConfigData } from '../../../core/ConfigData';
import { ItemConst } from '../../../core/constants/ItemConst';
import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { TimerManager } from '../../../core/TimerManager';
import { BaseView, EventConsts } from '../../../core/windows/BaseView';
import { Pointer } from '../../../engine';
import { UI_GetNewIem } from '../../../gen/Main';
import { BagModel } from '../../../model/item/BagModel';
import { EquipComparison } from '../../../model/item/EquipComparison';
import { ItemService } from '../../../model/item/ItemService';
import { itemOf } from '../../../model/item/SItem';
import { CopyTypeModel } from '../../../model/map/CopyTypeModel';
import { MyDetailService } from '../../../model/role/MyDetailService';
import type { ItemBigGrid } from '../../../ui/cells/ItemBigGrid';
import { wornFrom } from '../../../ui/menus/wornFrom';
import type { SwingingName } from '../../../ui/SwingingName';
import { isReading } from '../../../ui/whenCalm';
import { SceneEvent } from '../../../world/events';
import { makeSwingingName } from './makeSwingingName';

/** An item that has just come into the bag. */
export interface NewItem {
  id: number;
  configId: number;
  num: number;
}

/** Whether the item is still in the bag, and the player doesn't wear anything better by now. */
export function isWorthOffering({ id }: NewItem): boolean {
  const item = BagModel.ins().getItemInfoById(id);
  return item !== undefined && !EquipComparison.ins().isOutdone(item);
}

/** The queue of the items that wait until they are offered. */
export interface NewItemQueue {
  /**
   * Offers the next item, or hides the notice if there is none. `again` is an item that must be offered later again.
   */
  onAddGood(again?: NewItem | null): void;
  /** The notice has closed. */
  onNewsHidden(): void;
}

declare module '../../../core/ResUrl' {
  interface ItemCfgRow {
    type: number;
    subtype: number;
    /** 2 for skill books that open the skill window instead of being used. */
    Popup: number;
  }
}

/** Seconds until the item is used automatically. */
const SECONDS = 5;
/** A value of the column `Popup`. */
const OPENS_SKILL_WINDOW = 2;

/** Offers to wear or use a new item. After some seconds it does so automatically. */
export class NewsAlert extends BaseView<UI_GetNewIem> {
  /** Whether an item is being offered. The window can stay open for a moment after that. */
  isShow = false;
  /** Whether the player was in a dungeon when the item was offered. */
  private wasInDungeon = false;
  private item: NewItem | null = null;
  private secondsLeft = 0;
  private buttonText = '';
  private itemName: SwingingName | null = null;

  constructor(private readonly queue: NewItemQueue) {
    super(UI_GetNewIem);
    this.name = GConst.POPKEY;
  }

  upItem(item: NewItem): void {
    this.item = item;
    this.isShow = true;
    if (this.isShowing && this.view) this.showItem();
  }

  override InitUI(): void {
    const { view } = this;
    this.itemName = makeSwingingName(view.m_TxtName);
    view.m_sureBtn.onClick(this, this.accept);
    view.m_CloseBtn.onClick(this, this.finish);
  }

  override onShown(): void {
    this.scope.on(SceneEvent.LOADING, this.onMapLoading);
    for (const event of [EventConsts.VIEW_OPEN, MyDetailService.UPDATE_ROLE_ONE_EQUIP] as string[])
      this.scope.on(event, this.endIfUnwanted);
    this.scope.onRelease(() => this.itemName?.stop());
    this.showItem();
  }

  override onHide(): void {
    TimerManager.clear(this, this.countDown);
    this.queue.onNewsHidden();
    if (!this.isShow) return;
    // Something else has closed the window. The other items must still be offered.
    this.isShow = false;
    TimerManager.callLater(this.queue, this.queue.onAddGood);
  }

  private get row() {
    return this.item ? ConfigData.ins().ItemCfg[this.item.configId] : undefined;
  }

  private get isEquipment(): boolean {
    return this.row?.type === ItemConst.BIG_TYPE_1;
  }

  private get isExperience(): boolean {
    return this.row?.subtype === ItemConst.SUBTYPE_0_12;
  }

  private showItem(): void {
    const { item, row, view, isEquipment } = this;
    if (!item) return;
    this.secondsLeft = SECONDS;
    this.wasInDungeon = CopyTypeModel.ins().isInCopy();
    this.buttonText = isEquipment ? '穿 戴' : '使 用';
    view.m_c1.selectedIndex = isEquipment ? 1 : 0;
    view.m_sureBtn.text = this.buttonText;
    const count = this.isExperience ? BagModel.ins().getItemCount(item.configId) : item.num;
    (view.m_item as ItemBigGrid).setData(itemOf(item.configId, count));
    this.itemName?.show(row?.name1 ?? '');
    view.m_TxtName.m_txt.color = row?.field4 ?? '';
    TimerManager.loop(1000, this, this.countDown);
  }

  /** An item from a dungeon is offered again: the player left the dungeon because it ended, not to avoid the offer. */
  private onMapLoading(): void {
    if (this.wasInDungeon) this.offerLater();
    else this.finish();
  }

  /**
   * Ends the offer if the item has become useless, or if the player reads another window by now. Returns whether the
   * offer has ended. Another item can be shown by then.
   */
  private endIfUnwanted(): boolean {
    if (!this.isShow) return false;
    if (this.item && !isWorthOffering(this.item)) {
      this.finish();
      return true;
    }
    if (isReading()) {
      this.offerLater();
      return true;
    }
    return false;
  }

  private countDown(turns = 1): void {
    const hasEnded = this.endIfUnwanted();
    if (hasEnded || !this.isShow) return;
    this.secondsLeft -= turns;
    const seconds = this.secondsLeft > 0 ? `(${this.secondsLeft})` : '';
    this.view.m_sureBtn.text = this.buttonText + seconds;
    if (this.secondsLeft <= 0) this.accept();
  }

  /** Wears or uses the item. */
  private accept(): void {
    const { item, row } = this;
    if (!this.isShow) return;
    // The use may open a window. `endIfUnwanted` must not offer the item again because of it.
    this.isShow = false;
    if (item && row) this.useItem(item);
    this.finish();
  }

  private useItem(item: NewItem): void {
    const service = ItemService.ins();
    if (this.isEquipment) {
      wornFrom.place = this.view.m_item.toStage(0, 0);
      service.reqItemEquipProp(item);
    } else if (this.row?.Popup === OPENS_SKILL_WINDOW && BagModel.ins().isSkillBook(item.configId)) {
      ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_SKILL);
    } else if (this.isExperience) {
      for (const stack of BagModel.ins().getItemListByCfgId(item.configId) ?? [])
        service.reqUseItem(stack.id, stack.num);
    } else {
      service.reqUseItem(item.id, item.num);
    }
  }

  /** Closes the window, and offers the same item again when the player has time for it. */
  private offerLater(): void {
    this.isShow = false;
    this.hideImmediately();
    this.queue.onAddGood(this.item);
  }

  /** The player has accepted or refused the item. */
  private finish(): void {
    // The next item appears in the same place. A double click must not accept it.
    Pointer.ignoreSecondClick();
    TimerManager.clear(this, this.countDown);
    this.isShow = false;
    this.queue.onAddGood();
  }
}
