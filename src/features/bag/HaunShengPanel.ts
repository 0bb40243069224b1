import { GameEvent } from '../../core/events/GameEvent';
import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { Lang } from '../../core/texts/Lang';
import { type UI_bagItem, UI_HaunShengPanel } from '../../gen/Bag';
import { BagModel } from '../../model/item/BagModel';
import { ItemEvent } from '../../model/item/events';
import type { SItem } from '../../model/item/SItem';
import type { UiObject } from '../../toolkit';
import { PopMenuManager } from '../../ui/menus/PopMenuManager';
import { TipManager } from '../../ui/tips/TipManager';
import { HuanModel, type HuanshenPositionRow } from '../companion/summon/HuanModel';
import { HuanService } from '../companion/summon/HuanService';
import { type HuanFuNode, OpenKind } from './HuanFuNode';
import { HuangOpenAlert } from './HuangOpenAlert';

/** Page of a talisman's cell while the player chooses a talisman for a slot. */
const PUT_PAGE = 3;
/** Id of the talisman that new players get. A guide points at it. */
const FIRST_TALISMAN = 1010113;

/** The tab of the bag's window with the summon slots, and the talismans that hatch in them. */
export class HaunShengPanel extends UI_HaunShengPanel {
  private isInit = false;
  private huanAry: readonly HuanshenPositionRow[] = [];
  private huanBag: SItem[] = [];
  /** The slot for which the player is choosing a talisman; null for none. */
  private currPos: HuanshenPositionRow | null = null;
  private backAlert: HuangOpenAlert | null = null;

  /** Shows the tab when it opens, and clears it when the player leaves it (`isShown` is false). */
  initPanel(isShown = true): void {
    this.currPos = null;
    if (!isShown) {
      this.m_haunList.numItems = 0;
      return;
    }
    if (!this.isInit) this.bind();
    this.huanAry = HuanModel.ins().getHuanPosList();
    this.upSolt();
    this.upGoodList();
  }

  upHuanPanel(): void {
    this.upSolt();
    this.upGoodList();
  }

  upSolt(): void {
    this.m_haunList.numItems = this.huanAry.length;
  }

  /** Ends the choice of a talisman, because the server has granted a request. */
  upState(): void {
    this.chooseFor(null);
  }

  upGoodList(): void {
    this.huanBag = HuanModel.ins().getHaunBag();
    this.m_goodList.numItems = BagModel.totalNumBag;
  }

  /** The cell of the talisman that new players get; null if the bag doesn't contain it. */
  findTalisman(): UiObject | null {
    const index = this.huanBag.findIndex(({ configId }) => configId === FIRST_TALISMAN);
    return index < 0 ? null : this.m_goodList.getItem(index);
  }

  override dispose(): void {
    Observer.ins().offAllCaller(this);
    super.dispose();
  }

  private bind(): void {
    this.isInit = true;
    this.m_haunList.itemRenderer = (i, node) => this.showSlot(node, this.huanAry[i]);
    this.m_goodList.itemRenderer = (i, cell) => this.showTalisman(cell, this.huanBag[i]);
    this.m_goodList.listen('clickItem', this, ({ index }) => this.onTalisman(this.huanBag[index]));
    Observer.ins().register(GameEvent.UPDATE_PRIVILEGE_CARD, this, () => HuanService.ins().askForSlots());
  }

  private showSlot(node: HuanFuNode, row: HuanshenPositionRow): void {
    node.data = row;
    node.setData(row);
    node.m_c2.selectedIndex = row === this.currPos ? 1 : 0;
    node.m_jiaBtn.setClick(this, () => this.onPut(row));
    node.m_lockBtn.setClick(this, () => this.onLocked(row, node));
    node.m_getBtn.setClick(this, () => this.onCollect(row));
    node.m_cancelBtn.setClick(this, () => this.chooseFor(null));
  }

  private showTalisman(view: UI_bagItem, item: SItem | undefined): void {
    const cell = view.m_item;
    cell.isShowClickTips = false;
    view.m_myjob.visible = false;
    view.m_c1.selectedIndex = item && this.currPos ? PUT_PAGE : 0;
    cell.setData(item ?? null, -1, item?.containerId ?? -1);
    cell.m_redIcon.visible = item !== undefined && HuanModel.ins().hasKong() > 0;
  }

  /** Lets the player choose a talisman for a slot. Null ends the choice. */
  private chooseFor(slot: HuanshenPositionRow | null): void {
    this.currPos = slot;
    for (const [i, row] of this.huanAry.entries()) {
      const node = this.m_haunList.getItem(i);
      if (node) node.m_c2.selectedIndex = row === slot ? 1 : 0;
    }
    this.upGoodList();
  }

  private onPut(row: HuanshenPositionRow): void {
    if (this.huanBag.length > 0) this.chooseFor(row);
    else notices.tip(Lang.get('SummonGod_without'));
  }

  /** Takes out the hatched item. While the player chooses a talisman, the click only ends the choice. */
  private onCollect({ index }: HuanshenPositionRow): void {
    if (this.currPos) this.chooseFor(null);
    else HuanService.ins().takeOut(index);
  }

  /** Offers what opens a locked slot, or says which level the player needs for it. */
  private onLocked(row: HuanshenPositionRow, { openType, openStr }: HuanFuNode): void {
    if (openType === OpenKind.ingots) {
      this.backAlert ??= new HuangOpenAlert();
      this.backAlert.onUpOpen(row, () => HuanService.ins().buySlot(row.index));
      this.backAlert.show();
    } else if (openType === OpenKind.privilege) {
      notices.tip(Lang.get('huanshen_yueka'));
      ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_PRIVILEGECARD);
    } else {
      notices.tip(openStr);
    }
  }

  /** Puts the talisman into the slot that waits for one. Without such a slot, shows the talisman's tip. */
  private onTalisman(item: SItem | undefined): void {
    if (!item) return;
    if (this.currPos) {
      HuanService.ins().putIn(this.currPos.index, item.configId);
      return;
    }
    TipManager.ins().showPopItemTip(item, -1);
    const { MENU_BAG, MINI_BAG_NORMAL } = PopMenuManager;
    Observer.ins().notify(ItemEvent.SHOW_POP_MENU, [{ max: MENU_BAG, min: MINI_BAG_NORMAL }]);
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_HaunShengPanel.URL]: HaunShengPanel;
  }
}
