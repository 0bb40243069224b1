import { ConfigData } from '../../core/ConfigData';
import { GameEvent } from '../../core/events/GameEvent';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { TimerManager } from '../../core/TimerManager';
import { BaseView } from '../../core/windows/BaseView';
import { BagBinder, UI_BagView } from '../../gen/Bag';
import { RongHunModel } from '../../model/equipment/RongHunModel';
import { YaoShuangEquipModel } from '../../model/equipment/YaoShuangEquipModel';
import { BagModel } from '../../model/item/BagModel';
import { BagEvent, ItemCdEvent, ItemEvent } from '../../model/item/events';
import { ItemService } from '../../model/item/ItemService';
import type { UiObject } from '../../toolkit';
import { HuanModel, SUMMON_TAB } from '../companion/summon/HuanModel';
import { HuanService } from '../companion/summon/HuanService';
import { TaskGuideManager } from '../task/guide/TaskGuideManager';
import { BagBinderEx } from './BagBinderEx';
import { BagGrid, Side } from './BagGrid';
import { equipFlights } from './equipFlights';
import type { HaunShengPanel } from './HaunShengPanel';
import { isNear, type Keeper, recycler, requestAccess, storageKeeper } from './keepers';
import { type BagOpening, readOpening } from './openings';
import type { RolePnl } from './RolePnl';
import type { StoragePnl } from './StoragePnl';

/** The tabs of the window. */
const Tab = { bag: 0, summon: 1 } as const;
/** The first slot of the decorations. */
const FIRST_DECORATION = 22;
/** How long the icon of a new decoration flies to its slot. */
const FLY_MS = 600;
/** After this time the slot shows the new decoration. */
const LANDED_MS = 700;
/** Id of the effect over a slot with a new decoration. */
const NEW_PIECE_EFFECT = 17;

/**
 * The window of the bag. Its first tab shows the player's items beside a panel with his equipment or his storage, the
 * second one shows the summon slots.
 */
export class BagView extends BaseView<UI_BagView> {
  private grid!: BagGrid;
  /** The last panel that the player was allowed to see: a value of `Side`, or −1 for none. */
  private lastc1 = -1;
  /** The tab that was open when `lastc1` was stored: a value of `Tab`, or −1 for none. */
  private lastc2 = -1;
  /** The NPC for recycling or for the storage near whom the player stands; null for none. */
  private _needNpc: Keeper | null = null;
  /** The panel that was chosen last, by the player or by the data with which the window was opened. */
  private chosen: Side = Side.role;
  /** The slot to which the icon of a new decoration flies; 0 for none. */
  private landing = 0;

  constructor() {
    super(UI_BagView);
    this.modal = true;
    this.center(true);
    this.isClearRes = false;
    BagBinder.bindAll();
    BagBinderEx.bindAll();
  }

  override InitUI(): void {
    const { view } = this;
    this.grid = new BagGrid(view.m_list, () => this.side);
    this.role.initPanel();
    this.storage.initPanel();
    view.m_refreshBtn.onClick(this, this.sort);
    view.m_storehouseBtn.onClick(this, this.showStorage);
    view.m_backBtn.onClick(this, this.showRole);
    view.m_recBtn.onClick(this, this.recycle);
    view.m_c2.listen('change', this, () => this.onTabClg());
    view.m_c1.listen('change', this, this.onSelePanel);
  }

  override onShown(): void {
    notices.bagFull(false, true);
    this.listenToChanges();
    const { tab, soul } = this.readData();
    this.view.m_c2.setSilently(tab ?? Tab.bag);
    this.onTabClg(soul);
    this.upTab2();
    this.upTabRed();
    TaskGuideManager.ins().openWinNextGuild(GConst.WINDOW_MODULE_BAG);
  }

  override onUpdate(): void {
    const { itemId } = readOpening(this.data);
    if (itemId > 0) this.flyToSlot(itemId);
  }

  override onReopened(): void {
    const { tab, soul } = this.readData();
    const nextTab = tab ?? Tab.bag;
    if (this.view.m_c2.selectedIndex !== nextTab) {
      // This change calls `onTabClg`, which shows the tab.
      this.view.m_c2.selectedIndex = nextTab;
    } else {
      this.onShowTap();
      this.onSelePanel();
    }
    if (soul >= 0) this.role.onShowEquipRong(soul);
  }

  override onHide(): void {
    const { view } = this;
    const wasSummoning = this.isSummoning;
    view.m_c1.setSilently(Side.role);
    view.m_c2.setSilently(Tab.bag);
    if (wasSummoning) this.sort();
    TimerManager.clear(this, this.onOverHander);
    if (this.landing) equipFlights.land(this.landing);
    this.landing = 0;
    this.role.removeEvents();
    this.storage.removeEvents();
    this.summon.initPanel(false);
    this.lastc1 = -1;
    this.lastc2 = -1;
    this.chosen = Side.role;
    this.grid.clear();
  }

  // Guides can call these methods by name, and then point at the button or cell that they return.

  yaoshuangBtn(): UiObject | undefined {
    return this.view?.m_rolePanel.m_yaoShuangBtn;
  }

  huanshenItem(): UiObject | null {
    return this.view ? this.summon.findTalisman() : null;
  }

  huanshenBtn(): UiObject | null {
    return this.view?.m_huan.m_haunList.getItem(0) ?? null;
  }

  private get role(): RolePnl {
    return this.view.m_rolePanel;
  }

  private get storage(): StoragePnl {
    return this.view.m_storagePnl;
  }

  private get summon(): HaunShengPanel {
    return this.view.m_huan;
  }

  /** Whether the tab with the summon slots is open. */
  private get isSummoning(): boolean {
    return this.view.m_c2.selectedIndex === Tab.summon;
  }

  /** The panel beside the items; null on the tab with the summon slots. */
  private get side(): Side | null {
    return this.isSummoning ? null : (this.view.m_c1.selectedIndex as Side);
  }

  /** Reads the data with which the window was opened, and chooses the panel that they name. */
  private readData(): BagOpening {
    const opening = readOpening(this.data);
    if (opening.side !== null) this.chosen = opening.side;
    return opening;
  }

  private listenToChanges(): void {
    const { scope } = this;
    const redraw = () => this.grid.redrawSoon();
    scope.on(BagEvent.BAG_DATA_UPDATE, this.updateBag);
    scope.on(ItemEvent.GET_BAG_GOODS, this.updateBag);
    scope.on(operationEvents.THE_RED_UPDATE, this.upTabRed);
    scope.on(GameEvent.ITEM_USED, redraw);
    scope.on(ItemCdEvent.UPDATE_CD, redraw);
    // Pieces of a fused page can't be worn any more. Draw the cells again, so that they don't mark such pieces as
    // better equipment.
    scope.on(GameEvent.UP_SOUL_EQUIP, redraw);
    scope.on(BagEvent.UPDATE_HUAN_SHENG_INFO, this.onSummonSlots);
    scope.on(BagEvent.HUAN_SHENG_OK, this.onSummonGranted);
    scope.on(BagEvent.GET_HUAN_SHENG_REWARD, this.onSummonGranted);
    scope.on(operationEvents.PLAYER_LEVEL_UP, this.onLevel);
    scope.on(GameEvent.PLAYER_TURN_LEVEL_UP, this.onLevel);
    scope.on(MyselfEvent.MONEY_CHANGE, this.onMoney);
  }

  /**
   * Shows the chosen tab. `soul` is the index of a soul (a fused page of equipment) that the role panel opens; 0 or −1
   * for none.
   */
  private onTabClg(soul = -1): void {
    if (this.isSummoning) {
      // The last argument makes `isOpenByWinId` tell the player why he can't use the summon slots yet.
      if (ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_MODULE_BAG, SUMMON_TAB, -1, true)) {
        this.showSummonSlots();
        return;
      }
      this.view.m_c2.setSilently(Tab.bag);
    }
    this.role.addEvents(soul);
    this.storage.addEvents();
    this.onShowTap();
    this.onSelePanel();
    this.updateBag();
    this.sort();
    this.summon.initPanel(false);
  }

  private showSummonSlots(): void {
    HuanService.ins().askForSlots();
    this.summon.initPanel();
    this.role.removeEvents();
    this.storage.removeEvents();
  }

  /** Finds the NPC for recycling or for the storage near the player, and shows the chosen panel. */
  private onShowTap(): void {
    this._needNpc = [recycler, storageKeeper].find(isNear) ?? null;
    if (!this.isSummoning) this.view.m_c1.setSilently(this.chosen);
  }

  /** Updates the present panel. If the player may not see it yet, the last one comes back. */
  private onSelePanel(): void {
    const side = this.view.m_c1.selectedIndex;
    if (!this.isSummoning && side === Side.role) this.showEquipment();
    else if (!this.isSummoning && side === Side.storage) this.openStorage();
    else if (this.isSummoning && side === Side.recycle) {
      if (this.hasAccess(recycler)) this.rememberPanel();
      else this.returnToLastPanel();
    }
    this.grid.update();
  }

  private showEquipment(): void {
    this.rememberPanel();
    this.role.update(true);
  }

  private openStorage(): void {
    if (!this.hasAccess(storageKeeper)) {
      this.returnToLastPanel();
      return;
    }
    const wasOpen = this.lastc1 === Side.storage;
    this.rememberPanel();
    if (!wasOpen) {
      ItemService.ins().reqContainerList(BagModel.ID_STORE);
      ItemService.ins().reqItemExpandStorageInfo();
    }
    this.storage.update();
  }

  /**
   * Whether the player may use what an NPC (the recycler or the storage keeper) offers. If he was near the NPC when he
   * chose the panel, he may walk away. If he may not use it, `requestAccess` asks him what to do.
   */
  private hasAccess(keeper: Keeper): boolean {
    return this._needNpc === keeper || requestAccess(keeper);
  }

  private rememberPanel(): void {
    this.lastc1 = this.view.m_c1.selectedIndex;
    this.lastc2 = this.view.m_c2.selectedIndex;
  }

  private returnToLastPanel(): void {
    const side = Math.max(this.lastc1, 0) as Side;
    this.chosen = side;
    this.view.m_c1.setSilently(side);
    this.view.m_c2.setSilently(Math.max(this.lastc2, 0));
    if (side === Side.role && !this.isSummoning) this.showEquipment();
  }

  private showStorage(): void {
    if (requestAccess(storageKeeper)) this.turnTo(Side.storage);
  }

  private showRole(): void {
    this.turnTo(Side.role);
  }

  private turnTo(side: Side): void {
    this.chosen = side;
    this.onShowTap();
    this.onSelePanel();
  }

  private recycle(): void {
    if (requestAccess(recycler)) ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_EQUIP_RECYCLE);
  }

  /** Lets the server sort the bag. */
  private sort(): void {
    ItemService.ins().reqSortItem(BagModel.ID_PACK);
  }

  private updateBag(): void {
    this.grid.update();
    this.view.m_packNum.text = `${BagModel.ins().getConItemGridNum(BagModel.ID_PACK)}/${BagModel.totalNumBag}`;
    if (this.isSummoning) this.summon.upGoodList();
    else this.role.upRimeRed();
  }

  /** Lets the icon of a decoration fly to its slot. */
  private flyToSlot(configId: number): void {
    const slot = ConfigData.ins().ItemCfg[configId]?.inventorytype ?? 0;
    const cell = slot >= FIRST_DECORATION ? this.role.m_EquipsPnl.cellOf(slot) : null;
    if (!cell) return;
    this.landing = slot;
    equipFlights.setEffEndPos(cell.toStage(0, 0), configId, FLY_MS);
    TimerManager.once(LANDED_MS, this, this.onOverHander);
  }

  /** Shows the decoration in its slot after its icon has arrived there. */
  private onOverHander(): void {
    equipFlights.land(this.landing);
    this.role.update();
    this.role.m_EquipsPnl.cellOf(this.landing)?.showGridEff(NEW_PIECE_EFFECT);
    this.landing = 0;
  }

  private onSummonSlots(): void {
    if (this.isSummoning) this.summon.upHuanPanel();
    this.upTabRed();
  }

  /** Updates the summon slots after a talisman was put in or a hatched item was taken out. */
  private onSummonGranted(): void {
    if (this.isSummoning) this.summon.upState();
  }

  private onLevel(): void {
    if (this.isSummoning) this.summon.upSolt();
    this.upTab2();
    this.upTabRed();
    // The cells mark pieces that the player can wear now.
    this.grid.redrawSoon();
  }

  private onMoney(): void {
    if (!this.isSummoning) this.role.upRimeRed();
  }

  private upTabRed(): void {
    const { m_tab1, m_tab2 } = this.view;
    const isBagRed = RongHunModel.ins().hasRongRed() || YaoShuangEquipModel.ins().hasYaoShuangRed();
    m_tab1.m_isred.selectedIndex = isBagRed ? 1 : 0;
    m_tab2.m_isred.selectedIndex = HuanModel.ins().hasRed() ? 1 : 0;
  }

  /** Shows the tab of the summon slots if the player can use them. */
  private upTab2(): void {
    this.view.m_tab2.visible = ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_MODULE_BAG, SUMMON_TAB);
  }
}
