/*
 * Passes events on to the one panel that is visible, in a window with three tabs. `InitUI` builds
 * the tabs from the panels, and `onShown` adds the listeners and then opens the tab given by the
 * window's data. Most handlers first check that the event concerns the visible panel, so hidden
 * panels do no work.
 */
import { MyselfEvent } from '../../../core/events/MyselfEvent';
import { StrengthEvent } from '../../../core/events/StrengthEvent';
import { GConst } from '../../../core/GConst';
import { BaseView } from '../../../core/windows/BaseView';
import { pageOf } from '../../../core/windows/Panel';
import { StrengthBinder, UI_StrengthAllView } from '../../../gen/Strength';
import { Page } from '../../../model/equipment/StrengthenModel';
import { BagEvent } from '../../../model/item/events';
import { RedGroupEnum } from '../../../model/red/redIds';
import { MyDetailService } from '../../../model/role/MyDetailService';
import { byRule, Tabs } from '../../../ui/Tabs';
import { StrengthBinderEx } from './StrengthBinderEx';

const ID = GConst.WINDOW_MODULE_NEW_STRENTH;

/** The window in which the player strengthens and quenches slots, and moves extra attributes between pieces. */
export class StrengthAllWin extends BaseView<UI_StrengthAllView> {
  private tabs!: Tabs;

  constructor() {
    super(UI_StrengthAllView);
    this.modal = true;
    StrengthBinder.bindAll();
    StrengthBinderEx.bindAll();
  }

  override InitUI(): void {
    const { m_frame, m_c1, m_tab1, m_tab2, m_tab3 } = this.view;
    // The order here must match the `panels` getter, because the number of the current tab is used
    // as an index into it.
    const [strengthen, quench, transfer] = this.panels.map(pageOf);
    this.setCloseButton(m_frame.getChild('closeButton'));
    this.tabs = new Tabs(m_c1, [
      { page: strengthen, button: m_tab1, red: RedGroupEnum.Strength },
      { page: quench, button: m_tab2, red: RedGroupEnum.Quench },
      { page: transfer, button: m_tab3, isOpen: byRule(ID, Page.transfer), isHidden: true },
    ]);
    this.center(true);
  }

  override onShown(): void {
    // The listeners are added before the tab opens, so they are ready for whatever opening it sets
    // off.
    const { scope } = this;
    scope.on(MyselfEvent.MONEY_CHANGE, this.onMoney);
    scope.on(StrengthEvent.STRENGTH_INFO_BACK, this.onStrengthLevels);
    scope.on(StrengthEvent.STRENGTH_UP_LEVEL_BACK, this.onStrengthened);
    scope.on(StrengthEvent.QUENCHING_INFO_BACK, this.onQuenchLevels);
    scope.on(StrengthEvent.QUENCHING_UP_LEVEL_BACK, this.onQuenched);
    scope.on(MyDetailService.UPDATE_ROLE_EQUIP, this.onEquipment);
    scope.on(BagEvent.BAG_DATA_UPDATE, () => this.shownPanel?.updateItems());
    this.tabs.open(scope, this.data);
  }

  override onReopened(): void {
    // Only the tab is chosen again here; the listeners from `onShown` aren't added a second time.
    this.tabs.reopen(this.data);
  }

  private get panels() {
    const { m_strenPanel, m_quenPanel, m_transfer } = this.view;
    return [m_strenPanel, m_quenPanel, m_transfer] as const;
  }

  /** The panel that is visible. The others are updated when they open. */
  private get shownPanel() {
    return this.panels[this.tabs.current];
  }

  private onMoney(): void {
    const { shownPanel } = this;
    const [strengthen, quench] = this.panels;
    // The transfer panel is left out. Comparing with the two panels also tells the compiler that
    // `upGoldTxt` exists.
    if (shownPanel === strengthen || shownPanel === quench) shownPanel.upGoldTxt();
  }

  private onStrengthLevels(): void {
    const [strengthen] = this.panels;
    if (this.shownPanel === strengthen) strengthen.updatePanel();
  }

  private onStrengthened(result: number): void {
    const [strengthen] = this.panels;
    // Failures are passed on too. On success the service has already stored the new level before
    // this event, so the panel can read it from the model.
    if (this.shownPanel === strengthen) strengthen.upResult(result);
  }

  private onQuenchLevels(): void {
    const [, quench] = this.panels;
    // Keeps the chosen slot visible, where `updatePanel` could move to another one.
    if (this.shownPanel === quench) quench.updateLevels();
  }

  private onQuenched(result: number): void {
    const [, quench] = this.panels;
    // This answer brings only a result code. The quenching levels are stored when the other
    // message arrives, which leads to `onQuenchLevels`.
    if (this.shownPanel === quench) quench.upResult(result);
  }

  private onEquipment(): void {
    const [, quench] = this.panels;
    // Whether a slot can be quenched depends on the piece worn in it, so a change of equipment can
    // switch the page's state.
    if (this.shownPanel === quench) quench.updateItems();
  }
}
