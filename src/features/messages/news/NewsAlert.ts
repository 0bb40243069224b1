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
import { CopyTypeModel } from '../../../model/map/CopyTypeModel';
import { MyDetailService } from '../../../model/role/MyDetailService';
import { wornFrom } from '../../../ui/menus/wornFrom';
import type { SwingingName } from '../../../ui/SwingingName';
import { isReading } from '../../../ui/whenCalm';
import { SceneEvent } from '../../../world/events';
import { fillCell } from './fillCell';
import { nameOfNews } from './nameOfNews';

/** An item that came into the bag. */
export interface NewItem {
  id: number;
  configId: number;
  num: number;
}

/** It wasn't used, sold or thrown away meanwhile, and nothing better was put on. */
export function isWorthOffering({ id }: NewItem): boolean {
  const item = BagModel.ins().getItemInfoById(id);
  return item !== undefined && !EquipComparison.ins().isOutdone(item);
}

/** Who keeps the items that wait. */
export interface NewItemQueue {
  /** The item has been dealt with, or is to come again; the next one, or none. */
  onAddGood(again?: NewItem | null): void;
  onNewsHidden(): void;
}

declare module '../../../core/ResUrl' {
  interface ItemCfgRow {
    type: number;
    subtype: number;
    /** 2 for skill books that only lead to the skill window. */
    Popup: number;
  }
}

const SECONDS = 5;
const OPENS_SKILLS = 2;

/** Offers to wear or use what has just come into the bag, and does it by itself after some seconds. */
export class NewsAlert extends BaseView<UI_GetNewIem> {
  /** An item is being offered. */
  isShow = false;
  private isInCopy = false;
  private item: NewItem | null = null;
  private left = 0;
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
    this.itemName = nameOfNews(view.m_TxtName);
    view.m_sureBtn.onClick(this, this.onSure);
    view.m_CloseBtn.onClick(this, this.onEnd);
  }

  override onShown(): void {
    // The end of a copy takes the player away, whatever he is offered there.
    this.scope.on(SceneEvent.LOADING, () => (this.isInCopy ? this.comeAgain() : this.onEnd()));
    for (const event of [EventConsts.VIEW_OPEN, MyDetailService.UPDATE_ROLE_ONE_EQUIP] as string[])
      this.scope.on(event, this.isDue);
    this.scope.onRelease(() => this.itemName?.stop());
    this.showItem();
  }

  override onHide(): void {
    TimerManager.clear(this, this.tick);
    this.queue.onNewsHidden();
    if (!this.isShow) return;
    // Something else closed the notice: the others still have their turn.
    this.isShow = false;
    TimerManager.callLater(this.queue, this.queue.onAddGood);
  }

  private get row() {
    return this.item ? ConfigData.ins().ItemCfg[this.item.configId] : undefined;
  }

  private get isEquipment(): boolean {
    return this.row?.type === ItemConst.BIG_TYPE_1;
  }

  private showItem(): void {
    const { item, row, view, isEquipment } = this;
    if (!item) return;
    this.left = SECONDS;
    this.isInCopy = CopyTypeModel.ins().isInCopy();
    this.buttonText = isEquipment ? '穿 戴' : '使 用';
    view.m_c1.selectedIndex = isEquipment ? 1 : 0;
    view.m_sureBtn.text = this.buttonText;
    const isExperience = row?.subtype === ItemConst.SUBTYPE_0_12;
    fillCell(
      view.m_item,
      item.configId,
      isExperience ? BagModel.ins().getItemCount(item.configId) : item.num,
    );
    this.itemName?.show(row?.name1 ?? '');
    view.m_TxtName.m_txt.color = row?.field4 ?? '';
    TimerManager.loop(1000, this, this.tick);
  }

  /** Makes room for what the player reads by now, and for the next when it is worth nothing any more. */
  private isDue(): boolean {
    if (!this.isShow) return false;
    if (this.item && !isWorthOffering(this.item)) this.onEnd();
    else if (isReading()) this.comeAgain();
    else return true;
    return false;
  }

  private tick(turns = 1): void {
    if (!this.isDue()) return;
    this.left -= turns;
    this.view.m_sureBtn.text = this.left > 0 ? `${this.buttonText}(${this.left})` : this.buttonText;
    if (this.left <= 0) this.onSure();
  }

  private onSure(): void {
    const { item, row } = this;
    if (!this.isShow) return;
    // What its use opens isn't in its way.
    this.isShow = false;
    if (item && row) this.useItem(item);
    this.onEnd();
  }

  private useItem(item: NewItem): void {
    const service = ItemService.ins();
    const { row, isEquipment } = this;
    if (isEquipment) {
      wornFrom.place = this.view.m_item.toStage(0, 0);
      service.reqItemEquipProp(item);
    } else if (row?.Popup === OPENS_SKILLS && BagModel.ins().isSkillBook(item.configId)) {
      ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_SKILL);
    } else if (row?.subtype === ItemConst.SUBTYPE_0_12) {
      for (const stack of BagModel.ins().getItemListByCfgId(item.configId) ?? [])
        service.reqUseItem(stack.id, stack.num);
    } else {
      service.reqUseItem(item.id, item.num);
    }
  }

  /** It has another turn, when the player has time for it. */
  private comeAgain(): void {
    this.isShow = false;
    this.hideImmediately();
    this.queue.onAddGood(this.item);
  }

  private onEnd(): void {
    // The next offer takes the place of this one.
    Pointer.ignoreSecondClick();
    TimerManager.clear(this, this.tick);
    this.isShow = false;
    this.queue.onAddGood();
  }
}
