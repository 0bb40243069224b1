import { KaiFuEvent } from '../../../core/events/KaiFuEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { notices } from '../../../core/notices';
import { BaseView, PackageSource } from '../../../core/windows/BaseView';
import type { Page } from '../../../core/windows/Panel';
import { type UI_Button_4, UI_ServerStartView } from '../../../gen/ServerStart';
import type { CommercialActivityRow } from '../../../model/day/ActivityModel';
import { isRankRace } from './rankRaces';
import { isLevelRace, ServerStartActModel, TabType } from './ServerStartActModel';
import { ServerStartBinderEx } from './ServerStartBinderEx';

/** The pages of the window. */
const PageIndex = { funds: 0, gifts: 1, daily: 2, levelRace: 3, rankRace: 4, tree: 5, loop: 6 } as const;
/** The pages of the activities that aren't races, by the type of the activity. */
const PAGES_BY_TYPE: Record<number, number> = {
  [TabType.funds]: PageIndex.funds,
  [TabType.gifts]: PageIndex.gifts,
  [TabType.daily]: PageIndex.daily,
  [TabType.tree]: PageIndex.tree,
  [TabType.loop]: PageIndex.loop,
};

/** The page for an activity; `undefined` for an unknown type. */
function pageIndexOf(type: number): number | undefined {
  if (isLevelRace(type)) return PageIndex.levelRace;
  return isRankRace(type) ? PageIndex.rankRace : PAGES_BY_TYPE[type];
}

/** The window with the activities of a new server. Each activity has a tab. */
export class ServerStartView extends BaseView<UI_ServerStartView> {
  /** The activities of the tabs. */
  private activities: readonly CommercialActivityRow[] = [];
  private shownActivity: CommercialActivityRow | null = null;
  private shownPage: Page | null = null;

  constructor() {
    super(UI_ServerStartView);
    this.addSource(new PackageSource('Rank'));
    ServerStartBinderEx.bindAll();
  }

  override InitUI(): void {
    const { m_tabList } = this.view;
    m_tabList.renderOwner = this;
    m_tabList.itemRenderer = this.showTab;
    m_tabList.listen('clickItem', this, ({ index }) => this.showActivity(this.activities[index]));
    this.center(true);
  }

  override onShown(): void {
    for (const event of [
      KaiFuEvent.KAI_FU_RED,
      KaiFuEvent.LEVEL_REWARD_STATE_UPDATE,
      KaiFuEvent.UPDATE_LOOPRE_INFO,
      operationEvents.UPDATE_ACTIVITY_ICON,
    ])
      this.scope.on(event, () => this.scope.inNextFrame(this.updateTabs));
    this.scope.onRelease(() => this.hidePage());
    this.open();
  }

  override onReopened(): void {
    if (this.requestedType > 0) this.open();
  }

  /** Shows the activity that the opening data name, or the first one with a red dot, or else the first one. */
  private open(): void {
    const model = ServerStartActModel.ins();
    this.showTabs(model.getTabList());
    const { requestedType, activities } = this;
    const preferred =
      requestedType > 0
        ? activities.find(({ type }) => type === requestedType)
        : activities.find((row) => model.isTabRed(row));
    const activity = preferred ?? activities.find(({ type }) => pageIndexOf(type) !== undefined);
    if (!activity) {
      notices.tip('当前没有进行中的活动');
      this.hideImmediately();
      return;
    }
    this.showActivity(activity);
    this.view.m_tabList.selectedIndex = activities.indexOf(activity);
    this.view.m_tabList.scrollTo(activities.indexOf(activity));
  }

  /** The type of the activity that the opening data name, as `[type]` or `{ tab: type }`; 0 for none. */
  private get requestedType(): number {
    const { data } = this;
    const type = Array.isArray(data) ? data[0] : (data as { tab?: unknown } | null)?.tab;
    return Number(type) || 0;
  }

  private showActivity(activity: CommercialActivityRow): void {
    const pageIndex = pageIndexOf(activity.type);
    const isShown = activity === this.shownActivity && this.shownPage !== null;
    if (pageIndex === undefined || isShown) return;
    this.hidePage();
    this.shownActivity = activity;
    this.view.m_c1.selectedIndex = pageIndex;
    this.shownPage = this.pages[pageIndex];
    this.shownPage.show(activity);
  }

  private hidePage(): void {
    this.shownPage?.hide();
    this.shownPage = null;
  }

  /** Updates the tabs and their red dots. If the shown activity is over, shows another one. */
  private updateTabs(): void {
    const shown = this.shownActivity;
    const model = ServerStartActModel.ins();
    // The race stays open after the player has claimed the last reward. Its tab disappears when he leaves it.
    if (shown?.type === TabType.levels && model.races.checkLevelEnd(shown.id)) {
      this.view.m_tabList.refresh();
      return;
    }
    const activities = model.getTabList();
    const shownIndex = shown ? activities.indexOf(shown) : -1;
    if (shownIndex < 0) {
      this.open();
      return;
    }
    this.showTabs(activities);
    this.view.m_tabList.selectedIndex = shownIndex;
  }

  private showTabs(activities: readonly CommercialActivityRow[]): void {
    this.activities = activities;
    this.view.m_tabList.numItems = activities.length;
  }

  private showTab(index: number, tab: UI_Button_4): void {
    const activity = this.activities[index];
    tab.title = activity.name;
    tab.m_isred.selectedIndex = ServerStartActModel.ins().isTabRed(activity) ? 1 : 0;
  }

  /** The pages in the order of `PageIndex`. */
  private get pages(): readonly Page[] {
    const { view } = this;
    return [
      view.m_jiJinPanel,
      view.m_libaoPanel,
      view.m_dayRe,
      view.m_levelPnl,
      view.m_rankInfo,
      view.m_MoneyTreePanel,
      view.m_loopRe,
    ];
  }
}
