import { FactionEvent, type GuildNews } from '../../../../core/events/FactionEvent';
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

/** The tabs of a player who has a guild. */
enum Tab {
  info = 0,
  members = 1,
  compose = 2,
}

/** The two pages of the window: the list of guilds for a player without a guild, and the tabs for a guild member. */
const Face = { noGuild: 0, member: 1 } as const;
/** Message to the server that the player has opened a window. */
const WINDOW_OPENED = { type: 27, sub: 1 };
/** Code of the guild's message that a member was expelled. */
const EXPELLED = 2;

/** The guild window. A player without a guild can join or found one; a member sees his guild. */
export class FactionView extends BaseView<UI_FactionView> {
  /** Switches between the two pages of the window, see `Face`. */
  private faces!: Tabs;
  /** Switches between the tabs of a member, see `Tab`. */
  private tabs!: Tabs;
  /** Listeners that are removed when the player leaves his guild. */
  private readonly memberScope = new Scope(this);

  constructor() {
    super(UI_FactionView);
    GuildBinder.bindAll();
    GuildBinderEx.bindAll();
    this.modal = true;
    this.center(true);
  }

  override InitUI(): void {
    const { view } = this;
    GuildModel.ins().initData();
    this.tabs = this.createMemberTabs();
    const memberFace = {
      show: () => this.tabs.open(this.memberScope, null, firstTab()),
      hide: () => this.memberScope.release(),
    };
    this.faces = new Tabs(view.m_c2, [
      { page: lazyPage(view.m_createView, UI_FactionApplyList.createInstance) },
      { page: memberFace },
    ]);
  }

  private createMemberTabs(): Tabs {
    const { view } = this;
    const guild = GuildModel.ins();
    return new Tabs(view.m_c1, [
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
  }

  override onShown(): void {
    const { scope } = this;
    const tab = askedTab(this.data);
    if (tab !== null) GuildModel.ins().openSIdx = tab;
    M2666Server.ins().ask(WINDOW_OPENED.type, WINDOW_OPENED.sub, `${GConst.WINDOW_MODULE_FACTION}`);
    scope.on(FactionEvent.NOTICE_JOIN_FATTION, this.onAccepted);
    scope.on(FactionEvent.CREATE_FICTION_RESULT, () => this.faces.turnTo(Face.member));
    scope.on(FactionEvent.GET_FACTIONINFO, this.updateFace);
    scope.on(FactionEvent.FACTION_UP_LEVEL, this.updateFace);
    scope.on(FactionEvent.OPEN_GUILD_BOSS, () => this.tabs.turnTo(Tab.compose));
    scope.on(FactionEvent.GET_FACTION_EVENT, this.onNews);
    scope.on(operationEvents.THE_RED_UPDATE, () => scope.inNextFrame(this.showReds));
    this.faces.open(scope, null, currentFace());
  }

  override onReopened(): void {
    if (GuildModel.ins().hasGuild()) this.tabs.reopen(this.data);
  }

  override onHide(): void {
    GuildModel.ins().openSIdx = -1;
  }

  private updateFace(): void {
    this.faces.turnTo(currentFace());
  }

  private onNews({ code, para1: member }: GuildNews): void {
    if (code === EXPELLED && member === RoleModel.ins().info.name) this.faces.turnTo(Face.noGuild);
  }

  private showReds(): void {
    this.tabs.refresh();
  }

  /** The player belongs to a guild now. A message welcomes him, unless he has founded or renamed the guild himself. */
  private onAccepted(guild: string): void {
    const server = GuildServer.ins();
    const isOwnGuild = server.isSendCreate;
    server.isSendCreate = false;
    this.faces.turnTo(Face.member);
    if (isOwnGuild) return;
    const before = ZelLang.getLang('factionList_txt_3');
    const after = ZelLang.getLang('factionList_txt_4');
    notices.alert(`${before}&nbsp;${escapeMarkup(guild)}&nbsp;${after}`);
  }
}

const currentFace = (): number => (GuildModel.ins().hasGuild() ? Face.member : Face.noGuild);

/** The tab that is shown first: the one in `openSIdx` if there is one, otherwise the first tab. */
function firstTab(): number {
  const { openSIdx } = GuildModel.ins();
  return openSIdx > 0 && openSIdx <= Tab.compose ? openSIdx : Tab.info;
}
