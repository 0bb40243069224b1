import { FactionEvent } from '../../core/events/FactionEvent';
import { GameGlobal } from '../../core/GameGlobal';
import { GConst } from '../../core/GConst';
import { GOperation } from '../../core/GOperation';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { ZelLang } from '../../core/texts/ZelLang';
import { BaseView } from '../../core/windows/BaseView';
import { WindowManager } from '../../core/windows/WindowManager';
import { type KeyInfo, Stage, TextBridge } from '../../engine';
import { UI_ChatPlayerAlert, UI_ChatTools, UI_ChatView } from '../../gen/Main';
import type { SItem } from '../../model/item/SItem';
import { RoleModel } from '../../model/role/RoleModel';
import { ServerGroups } from '../../model/war/ServerGroups';
import type { LinkInfo, UiObject } from '../../toolkit';
import { Chat } from './Chat';
import { ChatEvent } from './ChatEvent';
import type { ChatItemNode } from './ChatItemNode';
import { ChatModel } from './ChatModel';
import type { ChatPlayerAlert } from './ChatPlayerAlert';
import { ChatService } from './ChatService';
import { type ChatInput, type ChatTools, ToolPage } from './ChatTools';
import { followChatLink } from './chatLinks';
import { Draft } from './Draft';
import { NoticeStrip } from './NoticeStrip';
import { SChatInfo } from './SChatInfo';
import { SendRules } from './SendRules';

const ENTER = 13;
const PEOPLE_TAB = 4;
const Page = { open: 0, noGuild: 1, noTeam: 2 } as const;

const { CHAT_CHANNEL_ALL, CHAT_CHANNEL_FACTION, CHAT_CHANNEL_TEAM, CHAT_CHANNEL_WORLD } = Chat;
const { CHAT_CHANNEL_NORMAL, CHAT_CHANNEL_PEOPLE, CHAT_CHANNEL_SPANBATTLE, CHAT_CHANNEL_SYSTEM } = Chat;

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

/** Where the tools open: beside the tabs, over the input. */
const TOOLS = { x: 64, fromBottom: 455 };

/** A private line: a slash, a name of up to twelve letters, a space, and the words. */
const WHISPER = /^\/(\S{1,12})\s(.*)$/;
const COMPLETE_MARKER = /@ZEL.*?LEZ@/i;

/** The window of the chat: lines by channel, and the input with all that can be put into a line. */
export class ChatWin extends BaseView<UI_ChatView> implements ChatInput {
  private sendChannel: number = CHAT_CHANNEL_WORLD;
  private shownChannel: number = CHAT_CHANNEL_ALL;
  private lines: readonly SChatInfo[] = [];
  private guildNotices: readonly SChatInfo[] = [];
  private _pmenuParam = { id: 0, name: '' };
  private readonly rules = new SendRules(() => this.showCountdown());
  private tools: ChatTools | null = null;
  private picker: ChatPlayerAlert | null = null;
  private readonly draft = new Draft();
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
    view.m_list.renderOwner = view.m_noti.m_list.renderOwner = this;
    view.m_list.itemRenderer = this.showLine;
    view.m_noti.m_list.itemRenderer = this.showNotice;
    view.m_list.listen('scroll', this, this.onScroll);
    view.m_typeCom.listen('change', this, this.onTarget);
    view.m_tab.listen('change', this, this.onTab);
    view.m_btnClose.onClick(this, this.hide);
    view.m_sendBtn.onClick(this, () => this.submit());
    view.m_addBtn.onClick(this, this.toggleTools);
    view.m_goBtn.onClick(this, this.openOther);
    view.m_tips.onClick(this, this.showNewest);
    view.m_atTip.onClick(this, this.showMention);
    view.m_inputText.listen('submit', this, this.onEnter);
    view.m_inputText.listen('input', this, this.onTyped);
    this.top = view.m_list.y;
    this.strip = new NoticeStrip(view.m_noti, () => this.changeList(() => this.placeList()));
  }

  override onShown(): void {
    const { view, scope } = this;
    scope.on(ChatEvent.UpdateChatData, this.showLines);
    scope.on(FactionEvent.GET_FACTIONINFO, () => {
      if (this.shownChannel === CHAT_CHANNEL_FACTION) this.onTab();
    });
    scope.on(FactionEvent.GET_FACTIONPLAY, () => {
      if (this.picker?.parent) this.picker.refresh();
    });
    scope.listen<KeyInfo>(Stage.root, 'keydown', this.onKey);
    scope.listen(Stage.root, 'visibility', this.onPageSeen);
    this.strip.reset();
    const isGrouped = ServerGroups.ins.hasKuaFu;
    const targets = isGrouped ? [...TARGETS, CROSS_TARGET] : TARGETS;
    view.m_typeCom.items = targets.map(([label]) => label);
    view.m_typeCom.values = targets.map(([, channel]) => channel);
    view.m_tab6.visible = isGrouped;
    this.rules.resume();
    this.onResize();
    this.onTab();
    this.takeData();
  }

  override onReopened(): void {
    this.takeData();
  }

  override onHide(): void {
    this.rules.pause();
    this.tools?.close();
    this.picker?.close();
    this.draft.clear();
    this.leaveChannel();
    this.view.m_tab.selectedIndex = 0;
    this.view.m_inputText.text = '';
  }

  override onResize(): void {
    this.setXY(0, 0);
    this.view.height = Stage.height;
  }

  // The input

  append(text: string): void {
    const { m_inputText: input } = this.view;
    if (input.maxLength === 0 || input.text.length + text.length <= input.maxLength) input.text += text;
  }

  replace(text: string): void {
    this.view.m_inputText.text = text;
  }

  insertItem(item: SItem): void {
    this.append(this.draft.addItem(item, this.view.m_inputText.text));
  }

  sendPlace(text: string): boolean {
    const isPrivate = this.sendChannel === CHAT_CHANNEL_PEOPLE;
    const { id } = this._pmenuParam;
    if (isPrivate && id <= 0) {
      GOperation.showErrorMsg(ZelLang.getLang('syserr_private_chat'));
      return false;
    }
    if (!this.rules.checkChatInterval(this.sendChannel)) return false;
    if (isPrivate) ChatService.ins().sendPrivateChat(id, text);
    else ChatService.ins().sendPublicChat(this.sendChannel, text);
    return true;
  }

  /** Another window may open this one to whisper to somebody or to show an item. */
  private takeData(): void {
    const [kind, what, more] = (this.data as unknown[] | null) ?? [];
    this.data = null;
    if (kind === GOperation.CHAT_EVENT_PRIVATECHAT) {
      this._pmenuParam = { id: Number(what), name: `${more}` };
      this.view.m_tab.selectedIndex = PEOPLE_TAB;
      this.replace(`/${more} `);
      this.view.m_inputText.focus();
    } else if (kind === GOperation.CHAT_EVENT_EQUIP && this.rules.checkChatInterval(this.sendChannel, true)) {
      this.insertItem(what as SItem);
      if (more !== undefined) this.submit();
    }
  }

  /** Sends what is there, and leaves the input. */
  private onEnter(): void {
    const { m_inputText: input } = this.view;
    if (input.text) this.submit();
    input.blur();
  }

  private submit(): void {
    const text = this.view.m_inputText.text;
    if (!text) {
      GOperation.showErrorMsg(GameGlobal.ins.getLang('chat_noTips'));
      return;
    }
    const whisper = WHISPER.exec(text);
    if (whisper ? !this.isForTarget(whisper) : this.sendChannel === CHAT_CHANNEL_PEOPLE) {
      GOperation.showErrorMsg(ZelLang.getLang('syserr_private_chat'));
      return;
    }
    if (!this.rules.checkChatInterval(this.sendChannel)) return;
    this.replace('');
    const line = this.draft.finish(text);
    if (whisper) ChatService.ins().sendPrivateChat(this._pmenuParam.id, WHISPER.exec(line)?.[2] ?? '');
    else if (!this.sendPublic(line)) return;
    this.draft.clear();
  }

  /** What is meant for one player must not be read by others. */
  private isForTarget([, name, words]: readonly string[]): boolean {
    return this._pmenuParam.id > 0 && name === this._pmenuParam.name && words !== '';
  }

  private sendPublic(text: string): boolean {
    const isTested =
      this.sendChannel === CHAT_CHANNEL_WORLD && !COMPLETE_MARKER.test(text) && !/^\.(?!\.)/.test(text);
    const refusal = isTested ? this.rules.refuseInWorld(text) : '';
    if (refusal) {
      const line = Object.assign(SChatInfo.getInfo(), { cmdID: CHAT_CHANNEL_SYSTEM, message: refusal });
      ChatModel.ins().getChatList(this.shownChannel).push(line);
      this.showLines();
      return false;
    }
    ChatService.ins().sendPublicChat(this.sendChannel, text);
    return true;
  }

  private showCountdown(): void {
    const left = this.rules.chatIntervalTimes.get(this.sendChannel) ?? 0;
    this.view.m_sendBtn.title = left > 0 ? `发送(${left})` : '发送';
  }

  private onKey({ keyCode }: KeyInfo): void {
    if (keyCode === ENTER && !TextBridge.active) this.view.m_inputText.focus();
  }

  private onPageSeen(): void {
    if (!document.hidden) this.view.m_inputText.focus();
  }

  private toggleTools(): void {
    if (!this.tools) {
      this.tools = UI_ChatTools.createInstance() as ChatTools | null;
      this.tools?.initPanel(this);
    }
    this.tools?.toggle(this.view.m_addBtn, ToolPage.faces, TOOLS.x, this.view.height - TOOLS.fromBottom);
  }

  // Channels

  private onTarget(): void {
    this.sendChannel = Number(this.view.m_typeCom.value);
    this.showCountdown();
  }

  private onTab(): void {
    const { view } = this;
    const channel = Number(view.m_tab.selectedPage);
    const { guildid, groupid } = RoleModel.ins().info;
    if (channel !== this.shownChannel) this.leaveChannel();
    ChatModel.ins().showChatTab = this.shownChannel = channel;
    if (channel === CHAT_CHANNEL_ALL) view.m_typeCom.selectedIndex = 0;
    this.sendChannel = channel || CHAT_CHANNEL_WORLD;
    let page: number = Page.open;
    if (channel === CHAT_CHANNEL_FACTION && guildid <= 0) page = Page.noGuild;
    if (channel === CHAT_CHANNEL_TEAM && groupid <= 0) page = Page.noTeam;
    view.m_c1.selectedIndex = page;
    const isGrouped = ServerGroups.ins.hasKuaFu;
    const closed = channel === CHAT_CHANNEL_SPANBATTLE && isGrouped ? undefined : CLOSED[channel];
    view.m_sendCon.visible = closed === undefined;
    view.m_tabTxt.visible = closed !== undefined;
    view.m_tabTxt.text = closed ?? '';
    this.showCountdown();
    this.showLines();
  }

  /** The next channel shows from its newest line on. */
  private leaveChannel(): void {
    const model = ChatModel.ins();
    model.isChatLocking = false;
    model.clearNewsAry();
  }

  private openOther(): void {
    if (this.view.m_c1.selectedIndex === Page.noGuild) {
      ViewOpenManager.ins.openWindow(GConst.WINDOW_MODULE_FACTION);
      return;
    }
    ViewOpenManager.ins.openWindow(GConst.WINDOW_MODULE_TEAM);
    WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_CHAT);
  }

  // Lines

  private showLines(): void {
    const { view, shownChannel } = this;
    const model = ChatModel.ins();
    const hidesNotices = shownChannel === CHAT_CHANNEL_ALL || shownChannel === CHAT_CHANNEL_FACTION;
    this.lines = model.getChatList(shownChannel).filter((line) => !hidesNotices || !line.isGuildNotice);
    this.guildNotices = shownChannel === CHAT_CHANNEL_SYSTEM ? [] : model.getGuildChatAry();
    view.m_noti.visible = this.guildNotices.length > 0;
    view.m_noti.m_list.numItems = this.guildNotices.length;
    view.m_noti.m_list.scrollToBottom();
    this.changeList(() => {
      this.placeList();
      view.m_list.numItems = this.lines.length;
    });

    const unread = model.newsAry.filter((line) => this.lines.includes(line)).length;
    view.m_tips.visible = model.isChatLocking && unread > 0;
    view.m_tips.title = GameGlobal.ins.getLang('chat_weidu', unread);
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

  private showLine(index: number, cell: UiObject): void {
    this.fillLine(cell as ChatItemNode, this.lines[index]);
  }

  private showNotice(index: number, cell: UiObject): void {
    this.fillLine(cell as ChatItemNode, this.guildNotices[index]);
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
    const isHere = this.shownChannel === CHAT_CHANNEL_FACTION || this.shownChannel === CHAT_CHANNEL_TEAM;
    if (isHere && id !== GConst.MYID) this.mention(senderName, '@');
  }

  /** Whoever types an "@" chooses whom it calls. */
  private onTyped(): void {
    const { m_inputText: input } = this.view;
    const { guildid, groupid } = RoleModel.ins().info;
    const { shownChannel: channel } = this;
    const hasPeople =
      (channel === CHAT_CHANNEL_FACTION && guildid > 0) || (channel === CHAT_CHANNEL_TEAM && groupid > 0);
    if (!hasPeople || !input.text.endsWith('@')) return;
    input.blur();
    this.picker ??= UI_ChatPlayerAlert.createInstance() as ChatPlayerAlert | null;
    this.picker?.open(channel, this.x, (name) => {
      this.mention(name);
      input.focus();
    });
  }

  private mention(name: string, mark = ''): void {
    if (this.view.m_inputText.text.includes(`@${name}`)) return;
    this.append(`${mark}${name} `);
    this.draft.addPerson(name);
  }

  /** Mentions of the player on the channel that shows, the oldest first. */
  private get mentions(): number[] {
    const { guildAAry, teamAAry } = ChatModel.ins();
    if (this.view.m_c1.selectedIndex !== Page.open) return [];
    if (this.shownChannel === CHAT_CHANNEL_FACTION) return guildAAry;
    return this.shownChannel === CHAT_CHANNEL_TEAM ? teamAAry : [];
  }

  private showMentions(): void {
    const { view } = this;
    const model = ChatModel.ins();
    const { length } = this.mentions;
    view.m_atTip.visible = length > 0;
    view.m_atTip.title = GameGlobal.ins.getLang('chat_aite', length);
    view.m_tab2.m_isred.selectedIndex = model.hasGuildTabRed() ? 1 : 0;
    view.m_tab3.m_isred.selectedIndex = model.hasTeamTabRed() ? 1 : 0;
  }

  private showMention(): void {
    const mention = this.mentions.shift() ?? 0;
    const at = this.lines.findIndex(({ dIdx }) => dIdx === mention);
    if (at >= 0) this.view.m_list.scrollTo(at);
    else if (mention > 0) GOperation.showErrorMsg(GameGlobal.ins.getLang('chat_aite1'));
    this.showMentions();
  }
}
