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
import { HuanModel } from '../companion/summon/HuanModel';
import { HuanService } from '../companion/summon/HuanService';
import { TaskGuideManager } from '../task/guide/TaskGuideManager';
import { BagBinderEx } from './BagBinderEx';
import { BagGrid, Side } from './BagGrid';
import { equipFlights } from './equipFlights';
import type { HaunShengPanel } from './HaunShengPanel';
import { isNear, type Keeper, mayPass, recycler, storageKeeper } from './keepers';
import { type BagOpening, readOpening } from './openings';
import type { RolePnl } from './RolePnl';
import type { StoragePnl } from './StoragePnl';

/** Pages of the window's tab. */
const Tab = { bag: 0, summon: 1 } as const;
/** The summon slots by the number under which their opening rule stands. */
const SUMMON_RULE = 2;
const FIRST_DECORATION = 22;
const FLY_MS = 600;
const LANDED_MS = 700;
const UPGRADE_EFFECT = 17;

/** The bag: what the player carries, beside what is worn or stored; on its second tab, the summon slots. */
export class BagView extends BaseView<UI_BagView> {
  private grid!: BagGrid;
  /** Pages that were last allowed. */
  private lastc1 = -1;
  private lastc2 = -1;
  /** The keeper beside whom the player stands. */
  private _needNpc: Keeper | null = null;
  /** The panel beside the grid that was asked for last. */
  private chosen: Side = Side.role;
  /** The slot of the decoration whose icon is flying in; 0 for none. */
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
    this.follow();
    const { tab, soul } = this.readData();
    this.view.m_c2.setSilently(tab ?? Tab.bag);
    this.onTabClg(soul);
    this.upTab2();
    this.upTabRed();
    TaskGuideManager.ins().openWinNextGuild(GConst.WINDOW_MODULE_BAG);
  }

  override onUpdate(): void {
    const { itemId } = readOpening(this.data);
    if (itemId > 0) this.receive(itemId);
  }

  override onReopened(): void {
    const { tab, soul } = this.readData();
    const target = tab ?? Tab.bag;
    if (this.view.m_c2.selectedIndex !== target) this.view.m_c2.selectedIndex = target;
    else {
      this.onShowTap();
      this.onSelePanel();
    }
    if (soul >= 0) this.role.onShowEquipRong(soul);
  }

  override onHide(): void {
    const { view } = this;
    const wasSummoning = view.m_c2.selectedIndex === Tab.summon;
    view.m_c1.setSilently(Side.role);
    view.m_c2.setSilently(Tab.bag);
    if (wasSummoning) this.sort();
    TimerManager.clear(this, this.onOverHander);
    if (this.landing) equipFlights.land(this.landing);
    this.landing = 0;
    this.role.removeEvents();
    this.storage.removeEvents();
    this.summon.initPanel(false);
    this.lastc1 = this.lastc2 = -1;
    this.chosen = Side.role;
    this.grid.clear();
  }

  // What guides point at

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
    return this.view.m_rolePanel as RolePnl;
  }

  private get storage(): StoragePnl {
    return this.view.m_storagePnl as StoragePnl;
  }

  private get summon(): HaunShengPanel {
    return this.view.m_huan as HaunShengPanel;
  }

  /** Takes what the window was asked for. */
  private readData(): BagOpening {
    const opening = readOpening(this.data);
    if (opening.side !== null) this.chosen = opening.side;
    return opening;
  }

  private get isSummoning(): boolean {
    return this.view.m_c2.selectedIndex === Tab.summon;
  }

  /** The panel beside the grid; none beside the summon slots. */
  private get side(): Side | null {
    return this.isSummoning ? null : (this.view.m_c1.selectedIndex as Side);
  }

  private follow(): void {
    const { scope } = this;
    scope.on(BagEvent.BAG_DATA_UPDATE, this.updateBag);
    scope.on(ItemEvent.GET_BAG_GOODS, this.updateBag);
    scope.on(operationEvents.THE_RED_UPDATE, this.upTabRed);
    scope.on(GameEvent.ITEM_USED, () => this.grid.redrawSoon());
    scope.on(ItemCdEvent.UPDATE_CD, () => this.grid.redrawSoon());
    // What has melted into a soul is worn no more, so nothing of its kind is an improvement.
    scope.on(GameEvent.UP_SOUL_EQUIP, () => this.grid.redrawSoon());
    scope.on(BagEvent.UPDATE_HUAN_SHENG_INFO, this.onSlots);
    scope.on(BagEvent.HUAN_SHENG_OK, this.onSummoned);
    scope.on(BagEvent.GET_HUAN_SHENG_REWARD, this.onSummoned);
    scope.on(operationEvents.PLAYER_LEVEL_UP, this.onLevel);
    scope.on(GameEvent.PLAYER_TURN_LEVEL_UP, this.onLevel);
    scope.on(MyselfEvent.MONEY_CHANGE, this.onMoney);
  }

  // Pages

  private onTabClg(soul = -1): void {
    const { view } = this;
    if (this.isSummoning) {
      if (ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_MODULE_BAG, SUMMON_RULE, -1, true)) {
        HuanService.ins().askForSlots();
        this.summon.initPanel();
        this.role.removeEvents();
        this.storage.removeEvents();
        return;
      }
      view.m_c2.setSilently(Tab.bag);
    }
    this.role.addEvents(soul);
    this.storage.addEvents();
    this.onShowTap();
    this.onSelePanel();
    this.updateBag();
    this.sort();
    this.summon.initPanel(false);
  }

  /** Looks who stands near, and turns to the panel that the window was opened for. */
  private onShowTap(): void {
    this._needNpc = [recycler, storageKeeper].find(isNear) ?? null;
    if (!this.isSummoning) this.view.m_c1.setSilently(this.chosen);
  }

  /** Keeps a panel that the player may see, and goes back from any other. */
  private onSelePanel(): void {
    const { m_c1, m_c2 } = this.view;
    const [side, tab] = [m_c1.selectedIndex, m_c2.selectedIndex];
    if (tab === Tab.bag && side === Side.role) this.showWorn();
    else if (tab === Tab.bag && side === Side.storage) {
      const isNew = this.lastc1 !== side;
      if (!this.allows(storageKeeper)) this.goBack();
      else {
        this.accept();
        if (isNew) ItemService.ins().reqContainerList(BagModel.ID_STORE);
        if (isNew) ItemService.ins().reqItemExpandStorageInfo();
        this.storage.update();
      }
    } else if (tab === Tab.summon && side === Side.recycle) {
      if (this.allows(recycler)) this.accept();
      else this.goBack();
    }
    this.grid.update();
  }

  private allows(keeper: Keeper): boolean {
    return this._needNpc === keeper || mayPass(keeper);
  }

  private accept(): void {
    this.lastc1 = this.view.m_c1.selectedIndex;
    this.lastc2 = this.view.m_c2.selectedIndex;
  }

  private showWorn(): void {
    this.accept();
    this.role.update(true);
  }

  private goBack(): void {
    const side = Math.max(this.lastc1, 0) as Side;
    this.chosen = side;
    this.view.m_c1.setSilently(side);
    this.view.m_c2.setSilently(Math.max(this.lastc2, 0));
    if (side === Side.role && !this.isSummoning) this.showWorn();
  }

  private showStorage(): void {
    if (mayPass(storageKeeper)) this.turnTo(Side.storage);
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
    if (mayPass(recycler)) ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_EQUIP_RECYCLE);
  }

  private sort(): void {
    ItemService.ins().reqSortItem(BagModel.ID_PACK);
  }

  private updateBag(): void {
    this.grid.update();
    this.view.m_packNum.text = `${BagModel.ins().getConItemGridNum(BagModel.ID_PACK)}/${BagModel.totalNumBag}`;
    if (this.isSummoning) this.summon.upGoodList();
    else this.role.upRimeRed();
  }

  // A decoration that was just put on

  private receive(configId: number): void {
    const slot = ConfigData.ins().ItemCfg[configId]?.inventorytype ?? 0;
    const cell = slot >= FIRST_DECORATION ? this.role.equips.cellOf(slot) : null;
    if (!cell) return;
    this.landing = slot;
    equipFlights.setEffEndPos(cell.toStage(0, 0), configId, FLY_MS);
    TimerManager.once(LANDED_MS, this, this.onOverHander);
  }

  private onOverHander(): void {
    equipFlights.land(this.landing);
    this.role.update();
    this.role.equips.cellOf(this.landing)?.showGridEff(UPGRADE_EFFECT);
    this.landing = 0;
  }

  // News

  private onSlots(): void {
    if (this.isSummoning) this.summon.upHuanPanel();
    this.upTabRed();
  }

  private onSummoned(): void {
    if (this.isSummoning) this.summon.upState();
  }

  private onLevel(): void {
    if (this.isSummoning) this.summon.upSolt();
    this.upTab2();
    this.upTabRed();
  }

  private onMoney(): void {
    if (!this.isSummoning) this.role.upRimeRed();
  }

  private upTabRed(): void {
    const { m_tab1, m_tab2 } = this.view;
    m_tab1.m_isred.selectedIndex =
      RongHunModel.ins().hasRongRed() || YaoShuangEquipModel.ins().hasYaoShuangRed() ? 1 : 0;
    m_tab2.m_isred.selectedIndex = HuanModel.ins().hasRed() ? 1 : 0;
  }

  private upTab2(): void {
    this.view.m_tab2.visible = ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_MODULE_BAG, SUMMON_RULE);
  }
}
