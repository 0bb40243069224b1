/*
 * Puts the loot page and the siege page into one modal window, each with its own button and red
 * check. The opening data goes through the tabs to the page, where GuildWarView takes the second
 * number of an array as the part of the siege page to show. For example, `[2, 2]` asks for the
 * siege and, inside it, the red bags.
 */
import { GameEvent } from '../../../core/events/GameEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { BaseView } from '../../../core/windows/BaseView';
import { PkDailyBinder, UI_GuildWarView, UI_LootPanel, UI_PKDailyView } from '../../../gen/PkDaily';
import { PKLootModel } from '../../../model/map/PKLootModel';
import { SiegeWarModel } from '../../../model/war/SiegeWarModel';
import { makePart } from '../../../ui/copies/makePart';
import { lazyPage } from '../../../ui/lazyPage';
import { Tabs } from '../../../ui/Tabs';
import { LootPanel } from '../loot/LootPanel';
import { GuildWarView } from './GuildWarView';

/** The window of fights between players. It has a tab for the loot map and one for the siege. */
export class PKDailyWin extends BaseView<UI_PKDailyView> {
  private tabs!: Tabs;

  constructor() {
    super(UI_PKDailyView);
    PkDailyBinder.bindAll();
    this.modal = true;
    this.center(true);
  }

  override InitUI(): void {
    const { view } = this;
    this.tabs = new Tabs(view.m_c1, [
      {
        page: lazyPage(view.m_loot, () => makePart(UI_LootPanel, LootPanel)),
        button: view.m_tab1,
        red: () => PKLootModel.ins().getPkLootRed(),
      },
      {
        page: lazyPage(view.m_guildWar, () => makePart(UI_GuildWarView, GuildWarView)),
        button: view.m_tab2,
        red: () => SiegeWarModel.ins().guildWarWinRed,
      },
    ]);
  }

  override onShown(): void {
    this.scope.on(operationEvents.THE_RED_UPDATE, () => this.tabs.refresh());
    // The red checks are functions over the models, so a second event can trigger the same refresh
    // without carrying any state.
    this.scope.on(GameEvent.COLLECTION_BOX_UPDATE, () => this.tabs.refresh());
    this.tabs.open(this.scope, this.data);
  }

  /**
   * Hands the present data to the existing tabs. The listeners stay with onShown, so reopening
   * doesn't subscribe them twice.
   */
  override onReopened(): void {
    this.tabs.reopen(this.data);
  }
}
