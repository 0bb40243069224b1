/*
 * Builds one popup with four tabs: the introduction, the rewards on show, the ranking and the page
 * for claiming. InitUI creates the tabs and has to run before onShown, which opens them within the
 * window's scope. Only the claiming tab has a button and a red check here, and that check reads
 * SiegeWarModel.
 */
import { operationEvents } from '../../../core/events/operationEvents';
import { Popup } from '../../../core/windows/Popup';
import {
  PkDailyBinder,
  UI_GuildWarDetailView,
  UI_GuildWarGetRewardView,
  UI_GuildWarIntroductionView,
  UI_GuildWarRankView,
  UI_GuildWarRewardShowView,
} from '../../../gen/PkDaily';
import { SiegeWarModel } from '../../../model/war/SiegeWarModel';
import { makePart } from '../../../ui/copies/makePart';
import { lazyPage } from '../../../ui/lazyPage';
import { Tabs } from '../../../ui/Tabs';
import {
  GuildWarGetRewardView,
  GuildWarIntroductionView,
  GuildWarRankView,
  GuildWarRewardShowView,
} from './rewardPages';

/** The window that explains the siege, shows its rewards and its ranking, and lets the player claim his rewards. */
export class GuildWarDetailView extends Popup<UI_GuildWarDetailView> {
  private static window: GuildWarDetailView | undefined;
  private tabs!: Tabs;

  /**
   * The first call creates the window and later calls return the same one, so the buttons of
   * different panels share a single instance.
   */
  static ins(): GuildWarDetailView {
    GuildWarDetailView.window ??= new GuildWarDetailView();
    return GuildWarDetailView.window;
  }

  constructor() {
    super(UI_GuildWarDetailView);
    PkDailyBinder.bindAll();
  }

  override InitUI(): void {
    const { view } = this;
    this.tabs = new Tabs(view.m_c1, [
      {
        page: lazyPage(view.m_introduction, () =>
          makePart(UI_GuildWarIntroductionView, GuildWarIntroductionView),
        ),
      },
      {
        page: lazyPage(view.m_rewardShow, () => makePart(UI_GuildWarRewardShowView, GuildWarRewardShowView)),
      },
      { page: lazyPage(view.m_rank, () => makePart(UI_GuildWarRankView, GuildWarRankView)) },
      {
        page: lazyPage(view.m_getReward, () => makePart(UI_GuildWarGetRewardView, GuildWarGetRewardView)),
        button: view.m_tab3,
        // Passed as a function, so the model can be asked again after each THE_RED_UPDATE instead
        // of keeping the value from InitUI.
        red: () => SiegeWarModel.ins().guildWarDetailRed,
      },
    ]);
  }

  override onShown(): void {
    this.scope.on(operationEvents.THE_RED_UPDATE, () => this.tabs.refresh());
    this.tabs.open(this.scope);
  }
}
