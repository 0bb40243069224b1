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
import { isOwnGroup } from './people';
import type { SChatInfo } from './SChatInfo';

/** Index of the tab for private lines. */
const PRIVATE_TAB = 4;
/** Pages of the layout. The last two are for players without a guild or team. */
const Page = { lines: 0, noGuild: 1, noTeam: 2 } as const;

const { CHAT_CHANNEL_ALL, CHAT_CHANNEL_FACTION, CHAT_CHANNEL_TEAM, CHAT_CHANNEL_WORLD } = Chat;
const { CHAT_CHANNEL_NORMAL, CHAT_CHANNEL_SPANBATTLE, CHAT_CHANNEL_SYSTEM } = Chat;

/** A channel that the player can choose on the tab of all channels. */
type SendOption = readonly [label: string, channel: number];

const SEND_OPTIONS: readonly SendOption[] = [
  ['世界', CHAT_CHANNEL_WORLD],
  ['附近', CHAT_CHANNEL_NORMAL],
  ['公会', CHAT_CHANNEL_FACTION],
];
/** Only for players whose server belongs to a group of servers. */
const CROSS_SERVER_OPTION: SendOption = ['跨服', CHAT_CHANNEL_SPANBATTLE];

/** The window of the chat. It has a tab for each channel. */
export class ChatWin extends BaseView<UI_ChatView> {
  /** The input field. */
  entry!: ChatEntry;
  private shownChannel: number = CHAT_CHANNEL_ALL;
  /** The listed lines. */
  private lines: readonly SChatInfo[] = [];
  /** The notices of the guild, above the lines. */
  private notices!: NoticeStrip;
  /** Upper edge of the lines when there are no notices. */
  private top = 0;
  /** Whether the list scrolls because its lines or its size change, and not because the player scrolls it. */
  private isChangingList = false;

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
    view.m_goBtn.onClick(this, this.openGroupWindow);
    view.m_tips.onClick(this, this.showNewest);
    view.m_atTip.onClick(this, this.showNextMention);
    this.top = view.m_list.y;
    this.entry = new ChatEntry(view);
    this.notices = new NoticeStrip(view.m_noti, {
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
    this.notices.reset();
    const { hasKuaFu: hasServerGroup } = ServerGroups.ins();
    const options = hasServerGroup ? [...SEND_OPTIONS, CROSS_SERVER_OPTION] : SEND_OPTIONS;
    view.m_typeCom.items = options.map(([label]) => label);
    view.m_typeCom.values = options.map(([, channel]) => channel);
    view.m_tab6.visible = hasServerGroup;
    this.onResize();
    this.onTab();
    this.handleData();
  }

  override onReopened(): void {
    this.handleData();
  }

  override onHide(): void {
    this.entry.close();
    this.unlockList();
    this.view.m_tab.selectedIndex = 0;
  }

  override onResize(): void {
    this.setXY(GameMessage.ins().notchWidth / 2, 0);
    this.view.height = Stage.height;
  }

  /**
   * Handles the data with which the window was opened: a player to write to (his id and name), or an item to show to
   * others. If any value follows the item, the line with the item is sent at once.
   */
  private handleData(): void {
    const [start, subject, more] = (this.data as unknown[] | null) ?? [];
    this.data = null;
    if (start === ChatStart.Whisper) {
      this.view.m_tab.selectedIndex = PRIVATE_TAB;
      this.entry.startPrivateLine(Number(subject), `${more}`);
    } else if (start === ChatStart.Item) {
      this.entry.showItem(subject as SItem, { sendsAtOnce: more !== undefined });
    }
  }

  // Channels

  private onTab(): void {
    const { view } = this;
    const channel = Number(view.m_tab.selectedPage);
    if (channel !== this.shownChannel) {
      this.unlockList();
      this.lines = [];
    }
    this.shownChannel = channel;
    ChatModel.ins().showChatTab = channel;
    if (channel === CHAT_CHANNEL_ALL) view.m_typeCom.selectedIndex = 0;
    const reason = whyReadOnly(channel);
    view.m_sendCon.visible = reason === '';
    view.m_tabTxt.visible = reason !== '';
    view.m_tabTxt.text = reason;
    this.entry.setShownChannel(channel);
    this.showLines();
  }

  /** Shows the lines, or a page for players without a guild or team. */
  private showPage(): void {
    const { shownChannel: channel } = this;
    let page: number = Page.lines;
    if (channel === CHAT_CHANNEL_FACTION && !isOwnGroup(channel)) page = Page.noGuild;
    if (channel === CHAT_CHANNEL_TEAM && !isOwnGroup(channel)) page = Page.noTeam;
    this.view.m_c1.selectedIndex = page;
  }

  /** Opens the window in which the player finds a guild or team. */
  private openGroupWindow(): void {
    if (this.view.m_c1.selectedIndex === Page.noGuild) {
      ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_FACTION);
      return;
    }
    ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_TEAM);
    WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_CHAT);
  }

  // Lines

  /** Updates everything that depends on the lines of the chat. */
  private showLines(): void {
    const { view, shownChannel, lines: oldLines } = this;
    const model = ChatModel.ins();
    this.showPage();
    this.notices.show(shownChannel === CHAT_CHANNEL_SYSTEM ? [] : model.getGuildChatAry());
    // On these tabs, the notices of the guild are only shown above the lines.
    const hidesNotices = shownChannel === CHAT_CHANNEL_ALL || shownChannel === CHAT_CHANNEL_FACTION;
    this.lines = model.getChatList(shownChannel).filter((line) => !hidesNotices || !line.isGuildNotice);
    this.changeList(() => {
      this.placeList();
      const removedCount = oldLines.indexOf(this.lines[0]);
      if (removedCount > 0) view.m_list.dropFirst(removedCount);
      view.m_list.numItems = this.lines.length;
    });
    this.showUnread();
    this.showMentions();
  }

  /** Shows how many lines have arrived since the player has scrolled up. */
  private showUnread(): void {
    const { m_tips } = this.view;
    const model = ChatModel.ins();
    const unreadCount = model.newsAry.filter((line) => this.lines.includes(line)).length;
    m_tips.visible = model.isChatLocking && unreadCount > 0;
    m_tips.title = Lang.get('chat_weidu', unreadCount);
  }

  /** Changes the list, and scrolls to its end unless the player has scrolled up. */
  private changeList(change: () => void): void {
    this.isChangingList = true;
    change();
    if (!ChatModel.ins().isChatLocking) this.view.m_list.scrollToBottom();
    this.isChangingList = false;
  }

  /** Puts the upper edge of the list below the notices. */
  private placeList(): void {
    const { m_list: list, m_noti: notices } = this.view;
    const bottom = list.y + list.height;
    list.y = notices.visible ? notices.y + notices.height : this.top;
    list.height = bottom - list.y;
  }

  private fillLine(node: ChatItemNode, line: SChatInfo): void {
    node.setData(line, this.shownChannel);
    node.data = line.dIdx;
    for (const text of [node.m_systemTxt, node.m_myMsgTxt, node.m_otherMsgTxt, node.m_otherNameTxt])
      text.listen<LinkInfo>('link', this, this.onLink);
    node.m_head.listen('longPress', this, this.onHeadLongPress);
    node.m_head.data = line;
  }

  private onLink({ href }: LinkInfo): void {
    followChatLink(href);
  }

  /** While the player looks at earlier lines, new ones don't move the list. At its end, all lines are read. */
  private onScroll(): void {
    if (this.isChangingList) return;
    const isAtEnd = this.view.m_list.atEnd;
    ChatModel.ins().isChatLocking = !isAtEnd;
    if (!isAtEnd) return;
    ChatModel.ins().clearNewsAry();
    this.view.m_tips.visible = false;
  }

  /** Lets the list scroll to new lines again, after the player has scrolled it up. */
  private unlockList(): void {
    const model = ChatModel.ins();
    model.isChatLocking = false;
    model.clearNewsAry();
  }

  private showNewest(): void {
    this.view.m_list.scrollToBottom();
    this.onScroll();
  }

  // Mentions

  /** A long press on the head of another player mentions him in the text that is being written. */
  private onHeadLongPress({ current }: { current: unknown }): void {
    const { id, senderName } = (current as UiObject).data as SChatInfo;
    if (isOwnGroup(this.shownChannel) && id !== GConst.MYID) this.entry.addMention(senderName, '@');
  }

  /** Shows how many lines of this channel mention the player, and the red dots of the tabs. */
  private showMentions(): void {
    const { view } = this;
    const model = ChatModel.ins();
    const { length: count } = model.mentionsOn(this.shownChannel);
    view.m_atTip.visible = count > 0;
    view.m_atTip.title = Lang.get('chat_aite', count);
    view.m_tab2.m_isred.selectedIndex = model.hasGuildTabRed() ? 1 : 0;
    view.m_tab3.m_isred.selectedIndex = model.hasTeamTabRed() ? 1 : 0;
  }

  /** Scrolls to the oldest unread line that mentions the player. */
  private showNextMention(): void {
    const mention = ChatModel.ins().mentionsOn(this.shownChannel).shift() ?? 0;
    const index = this.lines.findIndex(({ dIdx }) => dIdx === mention);
    if (index >= 0) this.view.m_list.scrollTo(index);
    else if (mention > 0) notices.tip(Lang.get('chat_aite1'));
    this.showMentions();
  }
}

/** Returns the text that tells the player why he can't write on a channel; '' if he can. */
function whyReadOnly(channel: number): string {
  if (channel === CHAT_CHANNEL_SYSTEM) return '系统消息，不能发言';
  const isCrossServer = channel === CHAT_CHANNEL_SPANBATTLE;
  return isCrossServer && !ServerGroups.ins().hasKuaFu ? '跨服组队后开放' : '';
}
