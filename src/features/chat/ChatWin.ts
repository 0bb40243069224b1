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

/** Index of the tab for private messages. */
const PRIVATE_TAB = 4;
/** The pages of the window: messages, or a hint for players who have no guild or no team. */
const Page = { lines: 0, noGuild: 1, noTeam: 2 } as const;

const { CHAT_CHANNEL_ALL, CHAT_CHANNEL_FACTION, CHAT_CHANNEL_TEAM, CHAT_CHANNEL_WORLD } = Chat;
const { CHAT_CHANNEL_NORMAL, CHAT_CHANNEL_SPANBATTLE, CHAT_CHANNEL_SYSTEM } = Chat;

/** The tab with all channels has a menu in which the player chooses where he writes. This is one entry of it. */
type SendOption = readonly [label: string, channel: number];

const SEND_OPTIONS: readonly SendOption[] = [
  ['世界', CHAT_CHANNEL_WORLD],
  ['附近', CHAT_CHANNEL_NORMAL],
  ['公会', CHAT_CHANNEL_FACTION],
];
/** This channel is only offered if the player's server belongs to a group of servers. */
const CROSS_SERVER_OPTION: SendOption = ['跨服', CHAT_CHANNEL_SPANBATTLE];

/** The chat window, with a tab for each channel. */
export class ChatWin extends BaseView<UI_ChatView> {
  /** The input field with its buttons. */
  entry!: ChatEntry;
  private shownChannel: number = CHAT_CHANNEL_ALL;
  /** The messages in the list. */
  private lines: readonly SChatInfo[] = [];
  /** The notices of the guild, which are shown above the messages. */
  private notices!: NoticeStrip;
  /** The y position of the list when there are no notices. */
  private top = 0;
  /** True while the code changes the list. Scroll events then don't come from the player, and are ignored. */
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
    view.m_list.itemRenderer = (i, cell) => this.fillLine(cell, this.lines[i]);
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
    const hasServerGroup = ServerGroups.ins().hasKuaFu;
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
   * Uses the data with which the window was opened: the id and name of a player to write to, or an item to show to
   * others. If another value follows the item, the message is sent immediately.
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

  /** Shows the messages, or a hint for players who have no guild or no team. */
  private showPage(): void {
    const channel = this.shownChannel;
    let page: number = Page.lines;
    if (channel === CHAT_CHANNEL_FACTION && !isOwnGroup(channel)) page = Page.noGuild;
    if (channel === CHAT_CHANNEL_TEAM && !isOwnGroup(channel)) page = Page.noTeam;
    this.view.m_c1.selectedIndex = page;
  }

  /** Opens the window in which the player can join a guild or a team. */
  private openGroupWindow(): void {
    if (this.view.m_c1.selectedIndex === Page.noGuild) {
      ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_FACTION);
      return;
    }
    ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_TEAM);
    WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_CHAT);
  }

  /** Draws the messages again, and everything that depends on them. */
  private showLines(): void {
    const { view, shownChannel, lines: oldLines } = this;
    const model = ChatModel.ins();
    this.showPage();
    this.notices.show(shownChannel === CHAT_CHANNEL_SYSTEM ? [] : model.getGuildChatAry());
    // On these two tabs, notices of the guild are shown only above the messages, not among them.
    const hidesNotices = shownChannel === CHAT_CHANNEL_ALL || shownChannel === CHAT_CHANNEL_FACTION;
    this.lines = model.getChatList(shownChannel).filter((line) => !hidesNotices || !line.isGuildNotice);
    this.changeList(() => {
      const removedCount = oldLines.indexOf(this.lines[0]);
      if (removedCount > 0) view.m_list.dropFirst(removedCount);
      view.m_list.numItems = this.lines.length;
      // A new height draws more rows, so the list must know their number before.
      this.placeList();
    });
    this.showUnread();
    this.showMentions();
  }

  /** Shows how many messages have arrived while the player was reading older ones. */
  private showUnread(): void {
    const { m_tips } = this.view;
    const model = ChatModel.ins();
    const unreadCount = model.newsAry.filter((line) => this.lines.includes(line)).length;
    m_tips.visible = model.isChatLocking && unreadCount > 0;
    m_tips.title = Lang.get('chat_weidu', unreadCount);
  }

  /** Changes the list, and then scrolls to its end, unless the player is reading older messages. */
  private changeList(change: () => void): void {
    this.isChangingList = true;
    change();
    if (!ChatModel.ins().isChatLocking) this.view.m_list.scrollToBottom();
    this.isChangingList = false;
  }

  /** Moves the top of the list so that it begins below the notices. */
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
      text.listen('link', this, this.onLink);
    node.m_head.listen('longPress', this, this.onHeadLongPress);
    node.m_head.data = line;
  }

  private onLink({ href }: LinkInfo): void {
    followChatLink(href);
  }

  /**
   * If the player scrolls up, new messages don't move the list any more. If he scrolls to the end, all messages count
   * as read.
   */
  private onScroll(): void {
    if (this.isChangingList) return;
    const isAtEnd = this.view.m_list.atEnd;
    ChatModel.ins().isChatLocking = !isAtEnd;
    if (!isAtEnd) return;
    ChatModel.ins().clearNewsAry();
    this.view.m_tips.visible = false;
  }

  /** Makes the list follow new messages again after the player has read older ones. */
  private unlockList(): void {
    const model = ChatModel.ins();
    model.isChatLocking = false;
    model.clearNewsAry();
  }

  private showNewest(): void {
    this.view.m_list.scrollToBottom();
    this.onScroll();
  }

  /** A long press on another player's picture mentions him in the message that the player is writing. */
  private onHeadLongPress({ current }: { current: unknown }): void {
    const { id, senderName } = (current as UiObject).data as SChatInfo;
    if (isOwnGroup(this.shownChannel) && id !== GConst.MYID) this.entry.addMention(senderName, '@');
  }

  /** Shows how many unread messages in this channel mention the player, and updates the red dots of the tabs. */
  private showMentions(): void {
    const { view } = this;
    const model = ChatModel.ins();
    const count = model.mentionsOn(this.shownChannel).length;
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

/** Says why the player can't write in a channel. Returns '' if he can. */
function whyReadOnly(channel: number): string {
  if (channel === CHAT_CHANNEL_SYSTEM) return '系统消息，不能发言';
  const isCrossServer = channel === CHAT_CHANNEL_SPANBATTLE;
  return isCrossServer && !ServerGroups.ins().hasKuaFu ? '跨服组队后开放' : '';
}
