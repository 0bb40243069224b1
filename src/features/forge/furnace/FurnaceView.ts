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

const Tab = { things: 0, gear: 1, decompose: 2, fusion: 3 } as const;

/** The furnace: makes things from others, takes them apart, and melts them together. */
export class FurnaceView extends BaseView<UI_FurnaceView> {
  /** The page, from 1 (a list names only that), the one within it, and what is to be made there. */
  declare data: { tab?: number; subTab?: number; data?: number } | readonly unknown[] | null;
  private showIdx = 0;
  private showTabIdx = 0;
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
    return this.view.m_comPanel as ComposeNewsPanel;
  }

  private get viewResolve(): ResolvePanel {
    return this.view.m_panel3 as ResolvePanel;
  }

  private get fusionPage(): FusionPage {
    return this.view.m_panel4 as FusionPage;
  }

  private get isComposing(): boolean {
    return this.view.m_sub.selectedIndex <= Tab.gear;
  }

  private listenToAll(): void {
    const { scope, composePanel } = this;
    const onResult = (result: number) => composePanel.updateCompose(result);
    const onChange = () => {
      if (this.isComposing) composePanel.upPanel();
      this.showReds();
    };
    const onChangeSoon = () => scope.inNextFrame(onChange);
    const rebuild = () => this.isComposing && composePanel.initCompose();
    scope.on(ForgeEvent.COMPOSE_UP_BACK, onResult);
    scope.on(ForgeEvent.UPDATE_DA_ZAO, onResult);
    scope.on(ForgeEvent.UPDATE_COM_NO_ALERT_ITEM, () => this.isComposing && composePanel.upCheckShow(true));
    scope.on(BagEvent.BAG_DATA_UPDATE, onChangeSoon);
    scope.on(MyDetailService.MYDETAIL_INFO_UPDATE, onChangeSoon);
    scope.on(operationEvents.THE_RED_UPDATE, () => scope.inNextFrame(this.showReds));
    scope.on(SkillEvent.SKILLITEM_DATACHANGE, () => {
      if (this.view.m_sub.selectedIndex !== Tab.things) return;
      composePanel.initCompose();
      this.showReds();
    });
    scope.on(GameEvent.PLAYER_TURN_LEVEL_UP, rebuild);
    scope.on(TransferJobEvent.TRANSFERJOB_SUCCESS, () => {
      if (!this.isComposing) return;
      composePanel.updateTabList();
      composePanel.initCompose();
      this.showReds();
    });
  }

  /** Marks the pages on which something can be made; the first of them is the one to show. */
  private showReds(): void {
    const isRed = (tab: number) =>
      ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_MODULE_SHENLU, tab) &&
      ComposeModel.ins().hasComposeRed(tab);
    const [things, gear] = [isRed(1), isRed(2)];
    this.view.m_label1.m_isred.selectedIndex = things ? 1 : 0;
    this.view.m_label2.m_isred.selectedIndex = gear ? 1 : 0;
    const isFusing = MergeModel.ins().hasMergeRed() || MergeModel.ins().getRecastRed();
    this.view.m_label4.m_isred.selectedIndex = isFusing ? 1 : 0;
    this.showIdx = !things && gear ? Tab.gear : Tab.things;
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

  private closePicker(): void {
    WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_FURNACE_INHERIT_SELECT);
  }
}
