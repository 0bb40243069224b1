import { FactionEvent } from '../../../../core/events/FactionEvent';
import { operationEvents } from '../../../../core/events/operationEvents';
import { GConst } from '../../../../core/GConst';
import { notices } from '../../../../core/notices';
import { Scope } from '../../../../core/Scope';
import { ZelLang } from '../../../../core/texts/ZelLang';
import { BaseView } from '../../../../core/windows/BaseView';
import {
  GuildBinder,
  UI_FactionApplyList,
  UI_FactionComposeView,
  UI_FactionInfoPanel,
  UI_FactionView,
  UI_MemberWinView,
} from '../../../../gen/Guild';
import { RoleModel } from '../../../../model/role/RoleModel';
import { M2666Server } from '../../../../net/M2666Server';
import { escapeMarkup } from '../../../../toolkit';
import { lazyPage } from '../../../../ui/lazyPage';
import { askedTab, Tabs } from '../../../../ui/Tabs';
import { GuildModel } from '../GuildModel';
import { GuildServer } from '../GuildServer';
import { GuildBinderEx } from './GuildBinderEx';

enum Tab {
  info = 0,
  members = 1,
  compose = 2,
}

/** Whether the player has a guild. */
const [NONE, MEMBER] = [0, 1];
const OPENED = { type: 27, sub: 1 };
const EXPELLED = 2;

/** Where a player finds a guild, and what he does in it. */
export class FactionView extends BaseView<UI_FactionView> {
  private states!: Tabs;
  private tabs!: Tabs;
  /** What lasts as long as the player has a guild. */
  private readonly home = new Scope(this);

  constructor() {
    super(UI_FactionView);
    GuildBinder.bindAll();
    GuildBinderEx.bindAll();
    this.modal = true;
    this.center(true);
  }

  override InitUI(): void {
    const { view } = this;
    const guild = GuildModel.ins();
    guild.initData();
    this.tabs = new Tabs(view.m_c1, [
      {
        page: lazyPage(view.m_facInfo, UI_FactionInfoPanel.createInstance),
        button: view.m_tab0,
        red: () => guild.hasGuildUpgradeRed(),
      },
      {
        page: lazyPage(view.m_memberView, UI_MemberWinView.createInstance),
        button: view.m_tab1,
        red: () => guild.hasGuildApplyRed(),
      },
      {
        page: lazyPage(view.m_composePanel, UI_FactionComposeView.createInstance),
        button: view.m_tab3,
        red: () => guild.hasComposeRed(),
      },
    ]);
    this.states = new Tabs(view.m_c2, [
      { page: lazyPage(view.m_createView, UI_FactionApplyList.createInstance) },
      {
        page: {
          show: () => this.tabs.open(this.home, null, firstTab()),
          hide: () => this.home.release(),
        },
      },
    ]);
  }

  override onShown(): void {
    const { scope } = this;
    const tab = askedTab(this.data);
    if (tab !== null) GuildModel.ins().openSIdx = tab;
    M2666Server.ins().ask(OPENED.type, OPENED.sub, `${GConst.WINDOW_MODULE_FACTION}`);
    scope.on(FactionEvent.NOTICE_JOIN_FATTION, this.onWelcome);
    scope.on(FactionEvent.CREATE_FICTION_RESULT, () => this.states.turnTo(MEMBER));
    scope.on(FactionEvent.GET_FACTIONINFO, this.follow);
    scope.on(FactionEvent.FACTION_UP_LEVEL, this.follow);
    scope.on(FactionEvent.OPEN_GUILD_BOSS, () => this.tabs.turnTo(Tab.compose));
    scope.on(FactionEvent.GET_FACTION_EVENT, ({ code, para1 }) => {
      if (code === EXPELLED && para1 === RoleModel.ins().info.name) this.states.turnTo(NONE);
    });
    scope.on(operationEvents.THE_RED_UPDATE, () => scope.inNextFrame(this.showReds));
    this.states.open(scope, null, GuildModel.ins().hasGuild() ? MEMBER : NONE);
  }

  override onReopened(): void {
    if (GuildModel.ins().hasGuild()) this.tabs.reopen(this.data);
  }

  override onHide(): void {
    GuildModel.ins().openSIdx = -1;
  }

  private follow(): void {
    this.states.turnTo(GuildModel.ins().hasGuild() ? MEMBER : NONE);
  }

  private showReds(): void {
    this.tabs.refresh();
  }

  private onWelcome(guild: string): void {
    const server = GuildServer.ins();
    const isOwnDoing = server.isSendCreate;
    server.isSendCreate = false;
    this.states.turnTo(MEMBER);
    if (isOwnDoing) return;
    const text = ZelLang.getLang('factionList_txt_3');
    const rest = ZelLang.getLang('factionList_txt_4');
    notices.alert(`${text}&nbsp;${escapeMarkup(guild)}&nbsp;${rest}`);
  }
}

/** The tab that somebody has asked for, or the first. */
function firstTab(): number {
  const { openSIdx } = GuildModel.ins();
  return openSIdx > 0 && openSIdx <= Tab.compose ? openSIdx : Tab.info;
}
