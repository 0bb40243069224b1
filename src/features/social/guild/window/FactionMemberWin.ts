/*
 * Puts the member list and the list of guilds behind one tab controller, and marks the first tab
 * while the model reports open applications. The tabs work on the panel's scope each time it is
 * shown, and the mark is drawn once then and again on each `GET_FACTIONSHENG`.
 */
import { FactionEvent } from '../../../../core/events/FactionEvent';
import { Panel } from '../../../../core/windows/Panel';
import { UI_FactionApplyList, UI_MemberWinView } from '../../../../gen/Guild';
import { lazyPage } from '../../../../ui/lazyPage';
import { Tabs } from '../../../../ui/Tabs';
import { GuildModel } from '../GuildModel';

/** The tab of the guild window with two lists: the members of the own guild, and all guilds. */
export class FactionMemberWin extends Panel(UI_MemberWinView) {
  private tabs!: Tabs;

  protected override onConstruct(): void {
    super.onConstruct();
    // The order of the entries must match the pages of the controller. The member list is already
    // part of this panel, while the second page gets a function that creates it.
    this.tabs = new Tabs(this.m_tabCtrl, [
      { page: this.m_memberListPanel },
      { page: lazyPage(this.m_guildListPanel, UI_FactionApplyList.createInstance) },
    ]);
  }

  override onShown(): void {
    this.scope.on(FactionEvent.GET_FACTIONSHENG, this.showRed);
    this.tabs.open(this.scope);
    this.showRed();
  }

  private showRed(): void {
    this.m_subTab1.m_isRed.selectedIndex = GuildModel.ins().hasGuildApplyRed() ? 1 : 0;
  }
}

declare module '../../../../toolkit/Extensions' {
  interface Extensions {
    [UI_MemberWinView.URL]: FactionMemberWin;
  }
}
