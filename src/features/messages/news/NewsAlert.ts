import { ConfigData } from '../../../core/ConfigData';
import { ItemConst } from '../../../core/constants/ItemConst';
import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import type { ItemCfgRow } from '../../../core/ResUrl';
import { TimerManager } from '../../../core/TimerManager';
import { BaseView, EventConsts } from '../../../core/windows/BaseView';
import { WindowManager } from '../../../core/windows/WindowManager';
import { Pointer } from '../../../engine';
import { UI_GetNewIem } from '../../../gen/Main';
import { BagModel } from '../../../model/item/BagModel';
import { EquipComparison } from '../../../model/item/EquipComparison';
import { ItemService } from '../../../model/item/ItemService';
import { itemOf } from '../../../model/item/SItem';
import { windowWithSlot } from '../../../model/item/wearing';
import { CopyTypeModel } from '../../../model/map/CopyTypeModel';
import { MyDetailService } from '../../../model/role/MyDetailService';
import { wornFrom } from '../../../ui/menus/wornFrom';
import type { SwingingName } from '../../../ui/SwingingName';
import { expectUnasked, isReadingNow } from '../../../ui/whenCalm';
import { SceneEvent } from '../../../world/events';
import { makeSwingingName } from './makeSwingingName';

/** An item that the player has just got. */
export interface NewItem {
  id: number;
  configId: number;
  num: number;
}

/** Whether it still makes sense to offer the item: it is in the bag, and the player doesn't wear anything better. */
export function isWorthOffering({ id }: NewItem): boolean {
  const item = BagModel.ins().getItemInfoById(id);
  return item !== undefined && !EquipComparison.ins().isOutdone(item);
}

/** The list of new items that will be offered to the player, one after the other. */
export interface NewItemQueue {
  /**
   * Offers the next item, or closes the window if there is none. `again` is an item that must be offered once more
   * later.
   */
  onAddGood(again?: NewItem | null): void;
  /** Called when the window has closed. */
  onNewsHidden(): void;
}

declare module '../../../core/ResUrl' {
  interface ItemCfgRow {
    type: number;
    subtype: number;
    /** 2 for skill books. They open the skill window when the player uses them. */
    Popup: number;
  }
}

/** After this number of seconds, the item is used without a click. */
const SECONDS = 5;
/** Value of the column `Popup` for items that open the skill window. */
const OPENS_SKILL_WINDOW = 2;

/** A small window that offers to put on or use a new item. After some seconds, this happens without a click. */
export class NewsAlert extends BaseView<UI_GetNewIem> {
  /** Whether an item is being offered. The window may stay visible for a moment after this is false. */
  isShow = false;
  /** Whether the player was offered an item in a dungeon since the window opened. */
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
    this.wasInDungeon = false;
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
    // Something else has closed the window. Go on with the next item.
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
    this.wasInDungeon ||= CopyTypeModel.ins().isInCopy();
    this.secondsLeft = SECONDS;
    this.buttonText = isEquipment ? '穿 戴' : '使 用';
    view.m_c1.selectedIndex = isEquipment ? 1 : 0;
    view.m_sureBtn.text = this.buttonText;
    const count = this.isExperience ? BagModel.ins().getItemCount(item.configId) : item.num;
    view.m_item.setData(itemOf(item.configId, count));
    this.itemName?.show(row?.name1 ?? '');
    view.m_TxtName.m_txt.color = row?.field4 ?? '';
    TimerManager.loop(1000, this, this.countDown);
  }

  /**
   * The player leaves the map. If he was in a dungeon, the item is offered again later, because he may have been
   * moved out of it. Otherwise the offer ends.
   */
  private onMapLoading(): void {
    if (this.wasInDungeon) this.offerLater();
    else this.finish();
  }

  /**
   * Ends the offer if the item is no longer useful, or if the player is reading another window. Returns true if the
   * offer has ended. The window may show the next item then.
   */
  private endIfUnwanted(): boolean {
    if (!this.isShow) return false;
    if (this.item && !isWorthOffering(this.item)) {
      this.finish();
      return true;
    }
    if (isReadingNow()) {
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
    if (this.secondsLeft > 0) return;
    const window = this.row && this.windowAfterUse(this.row);
    if (window !== undefined) expectUnasked(WindowManager.ins().getView(window));
    this.accept();
  }

  /** Id of the window that opens when the item is put on or used; undefined if none opens. */
  private windowAfterUse(row: ItemCfgRow): number | undefined {
    if (this.isEquipment) return windowWithSlot(row);
    return row.Popup === OPENS_SKILL_WINDOW ? GConst.WINDOW_MODULE_SKILL : undefined;
  }

  /** Puts on or uses the item. */
  private accept(): void {
    const { item, row } = this;
    if (!this.isShow) return;
    // Using the item may open a window. Set this first, so that `endIfUnwanted` doesn't offer the item again.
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

  /** Closes the window, and offers the item again later. */
  private offerLater(): void {
    this.isShow = false;
    this.hideImmediately();
    this.queue.onAddGood(this.item);
  }

  /** Ends the offer after the player has accepted or refused the item. */
  private finish(): void {
    // The next item appears in the same place. Ignore the second click of a double click, which would accept it.
    Pointer.ignoreSecondClick();
    TimerManager.clear(this, this.countDown);
    this.isShow = false;
    this.queue.onAddGood();
  }
}
