import { KaiFuEvent } from '../../../core/events/KaiFuEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { notices } from '../../../core/notices';
import { BaseView, PackageSource } from '../../../core/windows/BaseView';
import type { Page } from '../../../core/windows/Panel';
import { type UI_Button_4, UI_ServerStartView } from '../../../gen/ServerStart';
import type { CommercialActivityRow } from '../../../model/day/ActivityModel';
import type { ItemClick } from '../../../toolkit';
import type { DayRechargePanel } from './DayRechargePanel';
import type { FaBaoJiJinPanel } from './FaBaoJiJinPanel';
import type { FaBaoLiBaoPanel } from './FaBaoLiBaoPanel';
import type { LevelPnl } from './LevelPnl';
import type { LoopRechargePanel } from './LoopRechargePanel';
import type { MoneyTreePanel } from './MoneyTreePanel';
import type { RankInfoPanel } from './RankInfoPanel';
import { isRanking } from './rankRaces';
import { isRace, ServerStartActModel, TabType } from './ServerStartActModel';
import { ServerStartBinderEx } from './ServerStartBinderEx';

/** Places of the pages in the layout. */
const Place = { funds: 0, gifts: 1, daily: 2, race: 3, ranking: 4, tree: 5, loop: 6 } as const;
const PLACES: Record<number, number> = {
  [TabType.funds]: Place.funds,
  [TabType.gifts]: Place.gifts,
  [TabType.daily]: Place.daily,
  [TabType.tree]: Place.tree,
  [TabType.loop]: Place.loop,
};

const placeOf = (type: number): number | undefined => {
  if (isRace(type)) return Place.race;
  return isRanking(type) ? Place.ranking : PLACES[type];
};

/** Races and offers of a new server, a tab for each. */
export class ServerStartView extends BaseView<UI_ServerStartView> {
  private tabs: readonly CommercialActivityRow[] = [];
  private page: Page | null = null;
  private chosen: CommercialActivityRow | null = null;

  constructor() {
    super(UI_ServerStartView);
    this.addSource(new PackageSource('Rank'));
    ServerStartBinderEx.bindAll();
  }

  override InitUI(): void {
    const { m_tabList } = this.view;
    m_tabList.itemRenderer = (i, node) => {
      const tab = node as UI_Button_4;
      tab.title = this.tabs[i].name;
      tab.m_isred.selectedIndex = ServerStartActModel.ins().isTabRed(this.tabs[i]) ? 1 : 0;
    };
    m_tabList.listen<ItemClick>('clickItem', this, ({ index }) => this.turn(this.tabs[index]));
    this.center(true);
  }

  override onShown(): void {
    for (const event of [
      KaiFuEvent.KAI_FU_RED,
      KaiFuEvent.LEVEL_REWARD_STATE_UPDATE,
      KaiFuEvent.UPDATE_LOOPRE_INFO,
      operationEvents.UPDATE_ACTIVITY_ICON,
    ])
      this.scope.on(event, () => this.scope.inNextFrame(this.drawTabs));
    this.scope.onRelease(() => this.leave());
    this.open();
  }

  override onReopened(): void {
    if (this.askedType > 0) this.open();
  }

  /** The tab that was asked for by its type, or the first with something to take. */
  private open(): void {
    const model = ServerStartActModel.ins();
    this.tabs = model.getTabList();
    const { askedType, tabs } = this;
    const first =
      askedType > 0 ? tabs.find(({ type }) => type === askedType) : tabs.find((row) => model.isTabRed(row));
    this.drawTabs();
    const row = first ?? tabs.find(({ type }) => placeOf(type) !== undefined);
    if (!row) {
      notices.tip('当前没有进行中的活动');
      this.hideImmediately();
      return;
    }
    this.turn(row);
    this.view.m_tabList.selectedIndex = tabs.indexOf(row);
    this.view.m_tabList.scrollTo(tabs.indexOf(row));
  }

  private get askedType(): number {
    const [first] = Array.isArray(this.data) ? this.data : [(this.data as { tab?: unknown } | null)?.tab];
    return Number(first) || 0;
  }

  private turn(row: CommercialActivityRow): void {
    const place = placeOf(row.type);
    if (place === undefined || (row === this.chosen && this.page)) return;
    this.leave();
    this.chosen = row;
    this.view.m_c1.selectedIndex = place;
    this.page = this.pages[place];
    this.page.show(row);
  }

  private leave(): void {
    this.page?.hide();
    this.page = null;
  }

  private readonly drawTabs = (): void => {
    this.view.m_tabList.numItems = this.tabs.length;
  };

  private get pages(): readonly Page[] {
    const { view } = this;
    return [
      view.m_jiJinPanel as FaBaoJiJinPanel,
      view.m_libaoPanel as FaBaoLiBaoPanel,
      view.m_dayRe as DayRechargePanel,
      view.m_levelPnl as LevelPnl,
      view.m_rankInfo as RankInfoPanel,
      view.m_MoneyTreePanel as MoneyTreePanel,
      view.m_loopRe as LoopRechargePanel,
    ];
  }
}
