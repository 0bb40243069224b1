import { GameEvent } from '../../../core/events/GameEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { GConst } from '../../../core/GConst';
import { BaseView } from '../../../core/windows/BaseView';
import { pageOf } from '../../../core/windows/Panel';
import { UI_HeroView } from '../../../gen/Hero';
import { HeroEvent } from '../../../model/companion/HeroEvent';
import { HeroModel } from '../../../model/companion/HeroModel';
import { Tabs } from '../../../ui/Tabs';
import { TaskGuideManager } from '../../task/guide/TaskGuideManager';
import { bindHeroWindows } from './HeroBinderEx';
import type { HeroInfoPanel } from './HeroInfoPanel';
import type { HeroShangZhenPanel } from './HeroShangZhenPanel';
import type { HeroStarPanel } from './HeroStarPanel';

/** Numbers of the pages, as other windows and guides name them. */
const Page = { growth: 1, star: 2, formation: 3 } as const;
const ID = GConst.WINDOW_HUANGSHENG;

/** Functions that say whether a page has a red dot now. */
const isRed = {
  [Page.growth]: () => HeroModel.ins().hasLevelRed(),
  [Page.star]: () => HeroModel.ins().hasStarRed(),
};

/** The window of companions, with a page for their level, one for their stars and one for the formation. */
export class HeroWin extends BaseView<UI_HeroView> {
  private tabs!: Tabs;

  constructor() {
    super(UI_HeroView);
    this.modal = true;
    bindHeroWindows();
  }

  override InitUI(): void {
    const { m_c1, m_tab1, m_tab2 } = this.view;
    this.tabs = new Tabs(m_c1, [
      { page: pageOf(this.growth), button: m_tab1, red: isRed[Page.growth] },
      { page: pageOf(this.star), button: m_tab2, red: isRed[Page.star] },
      { page: pageOf(this.formation) },
    ]);
    m_c1.listen('change', this, this.rememberPage);
    this.center(true);
  }

  override onShown(): void {
    const { scope } = this;
    scope.on(operationEvents.EVENT_BAGITEM_UPDATEID, this.onItem);
    scope.on(operationEvents.PLAYER_LEVEL_UP, () => this.onPlayerLevel());
    scope.on(GameEvent.PLAYER_TURN_LEVEL_UP, () => this.onPlayerLevel());
    scope.on(HeroEvent.ON_HERO_LEVEL_INFO, this.onHeroLevel);
    scope.on(HeroEvent.ON_HERO_STAR_INFO, this.refresh);
    scope.on(HeroEvent.ON_HERO_ZHENG_INFO, this.refresh);
    scope.on(HeroEvent.ON_HERO_TUJIAN_INFO, this.onCards);
    scope.on(HeroEvent.ON_HERO_ZHENG_BACK, this.onPlaced);
    scope.on(GameEvent.GUIDE_CLOSE_WIN, this.showCloseGuide);
    this.open();
  }

  override onReopened(): void {
    if (this.askedPage > 0) this.tabs.reopen(this.data, this.askedPage - 1);
  }

  override onHide(): void {
    const model = HeroModel.ins();
    if (!model.hasGuide) return;
    model.hasGuide = false;
    if (this.closeButton) TaskGuideManager.ins().stopGuide(this.closeButton);
    TaskGuideManager.ins().clearCurrData();
  }

  // Guides can call these two methods by name, and then point at the button or slot that they return.

  oneKey() {
    return this.view?.m_infoView.m_autoBtn;
  }

  zhenBtn() {
    if (!this.view) return undefined;
    this.view.m_c1.selectedIndex = 0;
    return this.growth.m_hero.m_hero1;
  }

  private get growth(): HeroInfoPanel {
    return this.view.m_infoView;
  }

  private get star(): HeroStarPanel {
    return this.view.m_starView;
  }

  private get formation(): HeroShangZhenPanel {
    return this.view.m_zhenView;
  }

  /** Number of the shown page. */
  private get page(): number {
    return this.tabs.current + 1;
  }

  /** The page that is named in the data with which the window was opened; 0 for none. */
  private get askedPage(): number {
    const tab = Number((this.data as { tab?: unknown } | null)?.tab) || 0;
    return tab === 0 ? 0 : Math.min(Math.max(tab, Page.growth), Page.formation);
  }

  private open(): void {
    const guide = TaskGuideManager.ins().getGuideByWinId(ID);
    if (guide) HeroModel.ins().hasGuide = true;
    const firstRed = [Page.growth, Page.star].find((page) => isRed[page]());
    const page = guide?.getSubIdx(ID) || this.askedPage || firstRed || Page.growth;
    this.tabs.open(this.scope, null, page - 1);
    this.rememberPage();
    TaskGuideManager.ins().openWinNextGuild(ID);
  }

  /** Stores the page for the way back: other windows that are opened from here return to it. */
  private rememberPage(): void {
    HeroModel.ins().tabIdx = this.page;
  }

  /** Shows changed data on the open page. */
  private refresh(): void {
    const { page } = this;
    if (page === Page.growth) this.growth.upPanel(true);
    if (page === Page.star) this.star.upPanel();
    if (page === Page.formation) this.formation.upPanel();
    this.tabs.refresh();
  }

  /** Updates the page after the player has leveled up, because a slot of the formation may be open now. */
  private onPlayerLevel(): void {
    if (this.page === Page.star) this.tabs.refresh();
    else this.refresh();
  }

  /** `hasRisen`: the companions have leveled up because the player asked for it. */
  private onHeroLevel(hasRisen: boolean): void {
    if (hasRisen && this.page === Page.growth) this.growth.onUpBack();
    this.refresh();
  }

  private onCards(): void {
    const { page } = this;
    if (page === Page.growth) this.growth.m_hero.upRed();
    if (page === Page.star) this.star.m_hero.upRed();
    this.tabs.refresh();
  }

  /** Updates the formation. `slot` is the slot that has got a companion, or −1 after any other change. */
  private onPlaced(slot: number): void {
    const { page } = this;
    if (page === Page.growth) {
      this.growth.m_hero.upZhengBack(slot);
      this.growth.upPanel();
    }
    if (page === Page.formation) this.formation.upZhengBack(slot);
    this.tabs.refresh();
  }

  /** The player has got or lost an item. Only a material for the companions' level may change the chosen material. */
  private onItem(item: number): void {
    const { growth } = this;
    if (this.page === Page.growth && growth.checkMids.includes(item)) growth.upMaterList();
    this.scope.inNextFrame(this.updateRed);
  }

  /** Updates all red dots after the bag has changed. Each companion needs other items. */
  private updateRed(): void {
    if (this.page === Page.star) this.star.upMaterList();
    this.tabs.refresh();
  }

  /** Points at the button that closes the window, because a guide is over. */
  private showCloseGuide(window: number): void {
    if (window === ID) TaskGuideManager.ins().showGuide(this.closeButton);
  }
}
