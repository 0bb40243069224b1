import { ChatStart } from '../../core/enums';
import { FactionEvent } from '../../core/events/FactionEvent';
import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { Lang } from '../../core/texts/Lang';
import { BaseView } from '../../core/windows/BaseView';
import { WindowManager } from '../../core/windows/WindowManager';
import { Stage } from '../../engine';
import { UI_ChatView } from '../../gen/Main';
import type { SItem } from '../../model/item/SItem';
import { TeamEvent } from '../../model/team/TeamEvent';
import { ServerGroups } from '../../model/war/ServerGroups';
import type { LinkInfo, UiObject } from '../../toolkit';
import { GameMessage } from '../messages/GameMessage';
import { Chat } from './Chat';
import { ChatEntry } from './ChatEntry';
import { ChatEvent } from './ChatEvent';
import type { ChatItemNode } from './ChatItemNode';
import { ChatModel } from './ChatModel';
import { followChatLink } from './chatLinks';
import { NoticeStrip } from './NoticeStrip';
import { hasCompany } from './people';
import type { SChatInfo } from './SChatInfo';

const PEOPLE_TAB = 4;
const Page = { open: 0, noGuild: 1, noTeam: 2 } as const;

const { CHAT_CHANNEL_ALL, CHAT_CHANNEL_FACTION, CHAT_CHANNEL_TEAM, CHAT_CHANNEL_WORLD } = Chat;
const { CHAT_CHANNEL_NORMAL, CHAT_CHANNEL_SPANBATTLE, CHAT_CHANNEL_SYSTEM } = Chat;

/** What shows to those who lack the guild or the team of a channel. */
const LACKING: Record<number, number> = {
  [CHAT_CHANNEL_FACTION]: Page.noGuild,
  [CHAT_CHANNEL_TEAM]: Page.noTeam,
};

/** Where lines of the first tab can go to. */
const TARGETS: readonly (readonly [label: string, channel: number])[] = [
  ['世界', CHAT_CHANNEL_WORLD],
  ['附近', CHAT_CHANNEL_NORMAL],
  ['公会', CHAT_CHANNEL_FACTION],
];
/** Open to those whose server has been grouped with others. */
const CROSS_TARGET = ['跨服', CHAT_CHANNEL_SPANBATTLE] as const;

/** Where the player can only read, or not even that yet. */
const CLOSED: Record<number, string> = {
  [CHAT_CHANNEL_SYSTEM]: '系统消息，不能发言',
  [CHAT_CHANNEL_SPANBATTLE]: '跨服组队后开放',
};

/** The window of the chat: its channels with their lines, over the input. */
export class ChatWin extends BaseView<UI_ChatView> {
  entry!: ChatEntry;
  private shownChannel: number = CHAT_CHANNEL_ALL;
  private lines: readonly SChatInfo[] = [];
  private strip!: NoticeStrip;
  /** Where the lines begin while there are no notices. */
  private top = 0;
  /** The list moves because it is being filled or fitted, not because the player scrolls. */
  private isFilling = false;

  constructor() {
    super(UI_ChatView);
    this.modal = true;
    this.isEsc = false;
    this.isClearRes = false;
  }

  override InitUI(): void {
    const { view } = this;
    view.m_list.renderOwner = this;
    view.m_list.itemRenderer = (i, cell) => this.fillLine(cell as ChatItemNode, this.lines[i]);
    view.m_list.listen('scroll', this, this.onScroll);
    view.m_tab.listen('change', this, this.onTab);
    view.m_btnClose.onClick(this, this.hide);
    view.m_goBtn.onClick(this, this.openOther);
    view.m_tips.onClick(this, this.showNewest);
    view.m_atTip.onClick(this, this.showMention);
    this.top = view.m_list.y;
    this.entry = new ChatEntry(view);
    this.strip = new NoticeStrip(view.m_noti, {
      fill: (cell, line) => this.fillLine(cell, line),
      onStretch: () => this.changeList(() => this.placeList()),
    });
  }

  override onShown(): void {
    const { view, scope } = this;
    scope.on(ChatEvent.UpdateChatData, this.showLines);
    scope.on(FactionEvent.GET_FACTIONINFO, this.showPage);
    scope.on(TeamEvent.GET_TEAM_LIST, this.showPage);
    scope.on(FactionEvent.GET_FACTIONPLAY, () => this.entry.refreshPeople());
    this.entry.open(scope);
    this.strip.reset();
    const isGrouped = ServerGroups.ins().hasKuaFu;
    const targets = isGrouped ? [...TARGETS, CROSS_TARGET] : TARGETS;
    view.m_typeCom.items = targets.map(([label]) => label);
    view.m_typeCom.values = targets.map(([, channel]) => channel);
    view.m_tab6.visible = isGrouped;
    this.onResize();
    this.onTab();
    this.takeData();
  }

  override onReopened(): void {
    this.takeData();
  }

  override onHide(): void {
    this.entry.close();
    this.leaveChannel();
    this.view.m_tab.selectedIndex = 0;
  }

  override onResize(): void {
    this.setXY(GameMessage.ins().notchWidth / 2, 0);
    this.view.height = Stage.height;
  }

  /** Another window may open this one to whisper to somebody or to show an item. */
  private takeData(): void {
    const [kind, what, more] = (this.data as unknown[] | null) ?? [];
    this.data = null;
    if (kind === ChatStart.Whisper) {
      this.view.m_tab.selectedIndex = PEOPLE_TAB;
      this.entry.whisperTo(Number(what), `${more}`);
    } else if (kind === ChatStart.Item) this.entry.present(what as SItem, more !== undefined);
  }

  // Channels

  private onTab(): void {
    const { view } = this;
    const channel = Number(view.m_tab.selectedPage);
    if (channel !== this.shownChannel) {
      this.leaveChannel();
      this.lines = [];
    }
    ChatModel.ins().showChatTab = this.shownChannel = channel;
    if (channel === CHAT_CHANNEL_ALL) view.m_typeCom.selectedIndex = 0;
    const isGrouped = ServerGroups.ins().hasKuaFu;
    const closed = channel === CHAT_CHANNEL_SPANBATTLE && isGrouped ? undefined : CLOSED[channel];
    view.m_sendCon.visible = closed === undefined;
    view.m_tabTxt.visible = closed !== undefined;
    view.m_tabTxt.text = closed ?? '';
    this.entry.turnTo(channel);
    this.showLines();
  }

  /** The lines, or how the player comes to a guild or a team. */
  private showPage(): void {
    const { shownChannel: channel } = this;
    this.view.m_c1.selectedIndex = hasCompany(channel) ? Page.open : (LACKING[channel] ?? Page.open);
  }

  /** The next channel shows from its newest line on. */
  private leaveChannel(): void {
    const model = ChatModel.ins();
    model.isChatLocking = false;
    model.clearNewsAry();
  }

  private openOther(): void {
    if (this.view.m_c1.selectedIndex === Page.noGuild) {
      ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_FACTION);
      return;
    }
    ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_TEAM);
    WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_CHAT);
  }

  // Lines

  private showLines(): void {
    const { view, shownChannel, lines: before } = this;
    const model = ChatModel.ins();
    const hidesNotices = shownChannel === CHAT_CHANNEL_ALL || shownChannel === CHAT_CHANNEL_FACTION;
    this.showPage();
    this.strip.show(shownChannel === CHAT_CHANNEL_SYSTEM ? [] : model.getGuildChatAry());
    this.lines = model.getChatList(shownChannel).filter((line) => !hidesNotices || !line.isGuildNotice);
    this.changeList(() => {
      this.placeList();
      const gone = before.indexOf(this.lines[0]);
      if (gone > 0) view.m_list.dropFirst(gone);
      view.m_list.numItems = this.lines.length;
    });

    const unread = model.newsAry.filter((line) => this.lines.includes(line)).length;
    view.m_tips.visible = model.isChatLocking && unread > 0;
    view.m_tips.title = Lang.get('chat_weidu', unread);
    this.showMentions();
  }

  /** Keeps the list at its end, unless the player has scrolled back. */
  private changeList(change: () => void): void {
    this.isFilling = true;
    change();
    if (!ChatModel.ins().isChatLocking) this.view.m_list.scrollToBottom();
    this.isFilling = false;
  }

  /** The lines begin below the notices, however far those are pulled down. */
  private placeList(): void {
    const { m_list: list, m_noti: notices } = this.view;
    const bottom = list.y + list.height;
    list.y = notices.visible ? notices.y + notices.height : this.top;
    list.height = bottom - list.y;
  }

  private fillLine(node: ChatItemNode, line: SChatInfo): void {
    node.setData(line, this.shownChannel);
    node.data = line.dIdx;
    for (const text of [node.m_systemTxt, node.m_myMsgTxt, node.m_otherMsgTxt, node.m_otherNameTxt]) {
      text.listen<LinkInfo>('link', this, this.onLink);
    }
    node.m_head.listen('longPress', this, this.onHeadHeld);
    node.m_head.data = line;
  }

  private onLink({ href }: LinkInfo): void {
    followChatLink(href);
  }

  private onScroll(): void {
    if (this.isFilling) return;
    const model = ChatModel.ins();
    model.isChatLocking = !this.view.m_list.atEnd;
    if (model.isChatLocking) return;
    model.clearNewsAry();
    this.view.m_tips.visible = false;
  }

  private showNewest(): void {
    this.view.m_list.scrollToBottom();
    this.onScroll();
  }

  // Mentions

  /** Who holds another's head for a moment calls him by name. */
  private onHeadHeld({ current }: { current: unknown }): void {
    const { id, senderName } = (current as UiObject).data as SChatInfo;
    if (hasCompany(this.shownChannel) && id !== GConst.MYID) this.entry.mention(senderName, '@');
  }

  private showMentions(): void {
    const { view } = this;
    const model = ChatModel.ins();
    const { length } = model.mentionsOn(this.shownChannel);
    view.m_atTip.visible = length > 0;
    view.m_atTip.title = Lang.get('chat_aite', length);
    view.m_tab2.m_isred.selectedIndex = model.hasGuildTabRed() ? 1 : 0;
    view.m_tab3.m_isred.selectedIndex = model.hasTeamTabRed() ? 1 : 0;
  }

  private showMention(): void {
    const mention = ChatModel.ins().mentionsOn(this.shownChannel).shift() ?? 0;
    const at = this.lines.findIndex(({ dIdx }) => dIdx === mention);
    if (at >= 0) this.view.m_list.scrollTo(at);
    else if (mention > 0) notices.tip(Lang.get('chat_aite1'));
    this.showMentions();
  }
}
