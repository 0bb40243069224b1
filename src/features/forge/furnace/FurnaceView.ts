import { ForgeEvent } from '../../../core/events/ForgeEvent';
import { GameEvent } from '../../../core/events/GameEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { TransferJobEvent } from '../../../core/events/TransferJobEvent';
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { BaseView } from '../../../core/windows/BaseView';
import { WindowManager } from '../../../core/windows/WindowManager';
import { FurnaceBinder, UI_FurnaceView } from '../../../gen/Furnace';
import { ComposeModel } from '../../../model/equipment/ComposeModel';
import { FurnaceService } from '../../../model/equipment/FurnaceService';
import { MergeModel } from '../../../model/equipment/MergeModel';
import { BagEvent } from '../../../model/item/events';
import { MyDetailService } from '../../../model/role/MyDetailService';
import { SkillEvent } from '../../../model/skill/SkillEvent';
import { askedTab } from '../../../ui/Tabs';
import type { FusionPage } from '../fusion/FusionPage';
import type { ComposeNewsPanel } from './ComposeNewsPanel';
import { FurnaceBinderEx } from './FurnaceBinderEx';
import type { ResolvePanel } from './ResolvePanel';

/** Indices of the tabs: items, equipment, taking apart, and fusions. */
const Tab = { things: 0, gear: 1, decompose: 2, fusion: 3 } as const;

/** The furnace: the player makes items, takes them apart, and fuses them. */
export class FurnaceView extends BaseView<UI_FurnaceView> {
  /**
   * `tab` is the number of the tab, from 1. `subTab` is the index of a page for fusions, and `data` the item to make. A
   * list contains only the number of the tab.
   */
  declare data: { tab?: number; subTab?: number; data?: number } | readonly unknown[] | null;
  /** Index of the tab that opens if `data` names none. */
  private showIdx = 0;
  /** Index of the page for fusions that opens next. */
  private showTabIdx = 0;
  /** The item whose recipe is chosen first; 0 for none. */
  private dataItemId = 0;

  constructor() {
    super(UI_FurnaceView);
    this.modal = true;
    FurnaceBinder.bindAll();
    FurnaceBinderEx.bindAll();
  }

  override InitUI(): void {
    this.setCloseButton(this.view.m_frame.getChild('closeButton'));
    this.view.m_sub.listen('change', this, this.onTab);
    this.center(true);
  }

  override onShown(): void {
    this.listenToAll();
    FurnaceService.ins().askForGodPieces();
    this.showReds();
    this.openPage();
  }

  override onReopened(): void {
    this.openPage();
  }

  /** Opens the tab that `data` names, or else the one that `showReds` has found. */
  private openPage(): void {
    const { subTab = 0, data = 0 } = (this.data ?? {}) as { subTab?: number; data?: number };
    const { m_sub } = this.view;
    const tab = askedTab(this.data);
    if (tab !== null && tab < m_sub.pages.length) this.showIdx = tab;
    this.dataItemId = data;
    this.showTabIdx = subTab;
    if (m_sub.selectedIndex === this.showIdx) this.onTab();
    else m_sub.selectedIndex = this.showIdx;
  }

  override onHide(): void {
    this.dataItemId = 0;
    this.composePanel.initPanel(false);
    this.closePicker();
    this.viewResolve.onRemove();
    this.fusionPage.hide();
  }

  private get composePanel(): ComposeNewsPanel {
    return this.view.m_comPanel;
  }

  private get viewResolve(): ResolvePanel {
    return this.view.m_panel3;
  }

  private get fusionPage(): FusionPage {
    return this.view.m_panel4;
  }

  /** Whether a page with recipes is shown. */
  private get isComposing(): boolean {
    return this.view.m_sub.selectedIndex <= Tab.gear;
  }

  private listenToAll(): void {
    const { scope } = this;
    const updateSoon = () => scope.inNextFrame(this.onItemsOrMoney);
    scope.on(ForgeEvent.COMPOSE_UP_BACK, this.onItemMade);
    scope.on(ForgeEvent.UPDATE_DA_ZAO, this.onItemMade);
    scope.on(ForgeEvent.UPDATE_COM_NO_ALERT_ITEM, this.onRemindersChanged);
    scope.on(BagEvent.BAG_DATA_UPDATE, updateSoon);
    scope.on(MyDetailService.MYDETAIL_INFO_UPDATE, updateSoon);
    scope.on(operationEvents.THE_RED_UPDATE, () => scope.inNextFrame(this.showReds));
    scope.on(SkillEvent.SKILLITEM_DATACHANGE, this.onSkillLearned);
    scope.on(GameEvent.PLAYER_TURN_LEVEL_UP, this.onReincarnation);
    scope.on(TransferJobEvent.TRANSFERJOB_SUCCESS, this.onJobChanged);
  }

  private onItemMade(result: number): void {
    this.composePanel.updateCompose(result);
  }

  private onItemsOrMoney(): void {
    if (this.isComposing) this.composePanel.upPanel();
    this.showReds();
  }

  /** Updates the page after the player has switched the red dot for an item on or off. */
  private onRemindersChanged(): void {
    if (this.isComposing) this.composePanel.upCheckShow(true);
  }

  /** Updates the recipes: those of skill books depend on the skills that the player has learned. */
  private onSkillLearned(): void {
    if (this.view.m_sub.selectedIndex !== Tab.things) return;
    this.composePanel.initCompose();
    this.showReds();
  }

  private onReincarnation(): void {
    if (this.isComposing) this.composePanel.initCompose();
  }

  private onJobChanged(): void {
    if (!this.isComposing) return;
    this.composePanel.updateTabList();
    this.composePanel.initCompose();
    this.showReds();
  }

  /** Updates the red dots of the tabs, and finds the tab that opens by default: the first one with a red dot. */
  private showReds(): void {
    const hasItems = hasRecipeRed(Tab.things + 1);
    const hasEquipment = hasRecipeRed(Tab.gear + 1);
    const hasFusions = MergeModel.ins().hasMergeRed() || MergeModel.ins().getRecastRed();
    this.view.m_label1.m_isred.selectedIndex = hasItems ? 1 : 0;
    this.view.m_label2.m_isred.selectedIndex = hasEquipment ? 1 : 0;
    this.view.m_label4.m_isred.selectedIndex = hasFusions ? 1 : 0;
    this.showIdx = !hasItems && hasEquipment ? Tab.gear : Tab.things;
  }

  private onTab(): void {
    const tab = this.view.m_sub.selectedIndex;
    if (tab !== Tab.decompose) this.viewResolve.onRemove();
    if (tab === Tab.fusion) {
      this.fusionPage.show({ subTab: this.showTabIdx });
      this.showTabIdx = 0;
      return;
    }
    this.fusionPage.hide();
    this.closePicker();
    if (tab <= Tab.gear) {
      this.composePanel.initPanel(true, this.dataItemId, tab + 1);
      return;
    }
    this.view.m_label3.m_isred.selectedIndex = 0;
    this.viewResolve.onAdd();
    Observer.ins().notify(operationEvents.THE_RED_UPDATE);
  }

  /** Closes the list of pieces to which the strengthening of another piece can be moved. */
  private closePicker(): void {
    WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_FURNACE_INHERIT_SELECT);
  }
}

/** Whether the player can make something on a page. `page` is its number, from 1. */
const hasRecipeRed = (page: number): boolean =>
  ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_MODULE_SHENLU, page) &&
  ComposeModel.ins().hasComposeRed(page);
