import { ConfigData } from '../../../core/ConfigData';
import { notices } from '../../../core/notices';
import { Scope } from '../../../core/Scope';
import { Lang } from '../../../core/texts/Lang';
import { type UI_ChatItem, UI_ChatList } from '../../../gen/Email';
import { UI_ChatTools } from '../../../gen/Main';
import type { SItem } from '../../../model/item/SItem';
import type { UiObject } from '../../../toolkit';
import { Chat } from '../../chat/Chat';
import { ChatService } from '../../chat/ChatService';
import { type ChatInput, type ChatTools, ToolPage } from '../../chat/ChatTools';
import { Draft } from '../../chat/Draft';
import { SendRules } from '../../chat/SendRules';
import { showChatLine } from './chatLine';
import { FriendEvent } from './FriendEvent';
import { FriendModel } from './FriendModel';
import type { FriendVo } from './FriendVo';

/** Row of `ChatOpen` for private lines. */
const PRIVATE = 4;
const TOOLS_AT = { x: 560, y: 260 };
/** From so many lines on the last ones have to be scrolled to. */
const SCROLLS = 2;

/** The private chat with one player. */
export class ChatList extends UI_ChatList implements ChatInput {
  /** Whose chat it is; 0 for nobody's. */
  declare data: number;
  /** Whose chat is on the screen now; −1 while none is. */
  shownId = -1;
  private chat: FriendVo | null = null;
  /** Whom the text in the input is for, and what was begun for others. */
  private writtenTo = 0;
  private draft = new Draft();
  private readonly begun = new Map<number, { text: string; draft: Draft }>();
  private tools: ChatTools | null = null;
  private readonly scope = new Scope(this);
  private readonly rules = new SendRules(() => this.showCountdown());

  show(): void {
    this.scope.release();
    this.shownId = this.data;
    const chat = FriendModel.ins().chatInfo[this.data];
    this.m_c1.selectedIndex = chat ? 1 : 0;
    if (!chat) {
      this.chat = null;
      return;
    }
    this.writeTo(this.data);
    this.scope.on(FriendEvent.GET_CHAT_INFO, (entry) => {
      if (entry.id === this.shownId) this.take(entry);
    });
    this.take(chat);
  }

  hide(): void {
    this.scope.release();
    this.tools?.close();
    this.shownId = -1;
  }

  override dispose(): void {
    this.scope.release();
    this.rules.pause();
    this.tools?.dispose();
    super.dispose();
  }

  // The input, as the tools fill it

  append(text: string): void {
    const { m_input: input } = this;
    if (input.maxLength === 0 || input.text.length + text.length <= input.maxLength) input.text += text;
  }

  replace(text: string): void {
    this.m_input.text = text;
  }

  insertItem(item: SItem): void {
    this.append(this.draft.addItem(item, this.m_input.text));
  }

  sendPlace(text: string): boolean {
    if (!this.chat || !this.mayTalk() || !this.takeTurn()) return false;
    ChatService.ins().sendPrivateChat(this.chat.id, text);
    this.m_input.text = '';
    return true;
  }

  protected override onConstruct(): void {
    this.data = 0;
    this.m_list.renderOwner = this;
    this.m_list.itemRenderer = this.showLine;
    this.m_add.onClick(this, this.toggleTools);
    this.m_sendBtn.onClick(this, this.send);
    this.m_input.listen('submit', this, this.send);
  }

  private writeTo(id: number): void {
    if (id === this.writtenTo) return;
    this.begun.set(this.writtenTo, { text: this.m_input.text, draft: this.draft });
    const { text, draft } = this.begun.get(id) ?? { text: '', draft: new Draft() };
    this.m_input.text = text;
    this.draft = draft;
    this.writtenTo = id;
  }

  /** Whoever sees the lines has read them. */
  private take(chat: FriendVo): void {
    this.chat = chat;
    chat.unlook = 0;
    FriendModel.ins().addChat(chat);
    const length = chat.msgList?.length ?? 0;
    this.m_list.numItems = length;
    if (length > SCROLLS) this.m_list.scrollToBottom();
  }

  private showLine(index: number, cell: UiObject): void {
    const line = this.chat?.msgList?.[index];
    if (this.chat && line) showChatLine(cell as UI_ChatItem, line, this.chat);
  }

  // Sending

  private get channel(): number {
    return ConfigData.ins().ChatOpen[PRIVATE]?.chatId ?? Chat.CHAT_CHANNEL_PEOPLE;
  }

  private mayTalk(): boolean {
    const isBlocked = FriendModel.ins().hasBlack(this.shownId);
    if (isBlocked) notices.tip('移除黑名单才能私聊');
    return !isBlocked;
  }

  /** One line at a time: the next has to wait a while, whoever it is for. */
  private takeTurn(): boolean {
    return this.rules.checkChatInterval(this.channel);
  }

  private send(): void {
    if (!this.chat || !this.mayTalk()) return;
    const { text } = this.m_input;
    if (!text) {
      notices.tip(Lang.get('chat_noTips'));
      return;
    }
    if (!this.takeTurn()) return;
    const line = this.draft.finish(text);
    if (line.trim()) {
      ChatService.ins().sendPrivateChat(this.chat.id, line);
      this.m_input.text = '';
    } else notices.tip('聊天内容不能为空');
    this.draft.clear();
  }

  private showCountdown(): void {
    const left = this.rules.chatIntervalTimes.get(this.channel) ?? 0;
    this.m_sendBtn.title = left > 0 ? `发送(${left})` : '发送';
  }

  private toggleTools(): void {
    if (!this.tools) {
      this.tools = UI_ChatTools.createInstance() as ChatTools | null;
      this.tools?.initPanel(this);
    }
    this.tools?.toggle(this.m_add, ToolPage.items, TOOLS_AT.x, TOOLS_AT.y);
  }
}
