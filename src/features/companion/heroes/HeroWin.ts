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

const Page = { growth: 1, star: 2, formation: 3 } as const;
const ID = GConst.WINDOW_HUANGSHENG;

const isRed = {
  [Page.growth]: () => HeroModel.ins().hasLevelRed(),
  [Page.star]: () => HeroModel.ins().hasStarRed(),
};

/** What each page does when something has changed. */
type Changes = Partial<Record<number, () => void>>;

/** The home of the player's companions: their growth, their stars and the formation. */
export class HeroWin extends BaseView<UI_HeroView> {
  private tabs!: Tabs;

  constructor() {
    super(UI_HeroView);
    this.modal = true;
    bindHeroWindows();
  }

  override InitUI(): void {
    const { m_c1, m_tab1, m_tab2 } = this.view;
    const [growth, star, formation] = [this.growth, this.star, this.formation].map(pageOf);
    this.tabs = new Tabs(m_c1, [
      { page: growth, button: m_tab1, red: isRed[Page.growth] },
      { page: star, button: m_tab2, red: isRed[Page.star] },
      { page: formation },
    ]);
    m_c1.listen('change', this, this.onPage);
    this.center(true);
  }

  override onShown(): void {
    const { scope, growth, star, formation } = this;
    const redraw: Changes = {
      [Page.growth]: () => growth.upPanel(true),
      [Page.star]: () => star.upPanel(),
      [Page.formation]: () => formation.upPanel(),
    };
    scope.on(operationEvents.EVENT_BAGITEM_UPDATEID, (item) => this.onItem(item));
    // Slots may open with the player's level.
    const { [Page.star]: _star, ...withSlots } = redraw;
    scope.on(operationEvents.PLAYER_LEVEL_UP, () => this.change(withSlots));
    scope.on(GameEvent.PLAYER_TURN_LEVEL_UP, () => this.change(withSlots));
    scope.on(HeroEvent.ON_HERO_LEVEL_INFO, (hasRisen) => {
      if (hasRisen && this.page === Page.growth) growth.onUpBack();
      this.change(redraw);
    });
    scope.on(HeroEvent.ON_HERO_STAR_INFO, () => this.change(redraw));
    scope.on(HeroEvent.ON_HERO_ZHENG_INFO, () => this.change(redraw));
    scope.on(HeroEvent.ON_HERO_TUJIAN_INFO, () =>
      this.change({ [Page.growth]: () => growth.hero.upRed(), [Page.star]: () => star.hero.upRed() }),
    );
    scope.on(HeroEvent.ON_HERO_ZHENG_BACK, (slot) =>
      this.change({
        [Page.growth]: () => {
          growth.hero.upZhengBack(slot);
          growth.upPanel();
        },
        [Page.formation]: () => formation.upZhengBack(slot),
      }),
    );
    scope.on(GameEvent.GUIDE_CLOSE_WIN, (window) => {
      if (window === ID) TaskGuideManager.ins().showGuide(this.closeButton);
    });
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

  // What guides point at

  oneKey() {
    return this.view?.m_infoView.m_autoBtn;
  }

  zhenBtn() {
    if (!this.view) return undefined;
    this.view.m_c1.selectedIndex = 0;
    return this.growth.hero.m_hero1;
  }

  private get growth(): HeroInfoPanel {
    return this.view.m_infoView as HeroInfoPanel;
  }

  private get star(): HeroStarPanel {
    return this.view.m_starView as HeroStarPanel;
  }

  private get formation(): HeroShangZhenPanel {
    return this.view.m_zhenView as HeroShangZhenPanel;
  }

  private get page(): number {
    return this.tabs.current + 1;
  }

  /** The page that the opener wants; 0 for none. */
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
    this.onPage();
    TaskGuideManager.ins().openWinNextGuild(ID);
  }

  /** Where the way back from other windows leads. */
  private onPage(): void {
    HeroModel.ins().tabIdx = this.page;
  }

  private onItem(item: number): void {
    const panel = this.page === Page.growth ? this.growth : this.page === Page.star ? this.star : null;
    if (!panel?.checkMids.includes(item)) return;
    panel.upMaterList();
    this.tabs.refresh();
  }

  private change(pages: Changes): void {
    pages[this.page]?.();
    this.tabs.refresh();
  }
}
