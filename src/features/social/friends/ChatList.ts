import { ConfigData } from '../../../core/ConfigData';
import { notices } from '../../../core/notices';
import { Scope } from '../../../core/Scope';
import { Lang } from '../../../core/texts/Lang';
import { type UI_ChatItem, UI_ChatList } from '../../../gen/Email';
import { UI_ChatTools } from '../../../gen/Main';
import type { SItem } from '../../../model/item/SItem';
import { Chat } from '../../chat/Chat';
import { ChatService } from '../../chat/ChatService';
import { appendText, type ChatInput, type ChatTools, ToolPage } from '../../chat/ChatTools';
import { Draft } from '../../chat/Draft';
import { SendRules } from '../../chat/SendRules';
import { showChatLine } from './chatLine';
import { FriendEvent } from './FriendEvent';
import { FriendModel } from './FriendModel';
import type { FriendVo } from './FriendVo';

/** Row of the table `ChatOpen` with the rules for private messages. */
const PRIVATE_ROW = 4;
/** Position of the window with emojis and items, in pixels. */
const TOOLS_POSITION = { x: 560, y: 260 };
/** With more messages than this, the list may be longer than the panel, so it scrolls to the last message. */
const MESSAGES_IN_VIEW = 2;

/** The private chat with one player, and the field for a new message. */
export class ChatList extends UI_ChatList implements ChatInput {
  /** Id of the player whose chat opens when the panel is shown; 0 for none. */
  declare data: number;
  /** Id of the player whose chat is shown, or 0 if there is no chat; −1 while the panel is hidden. */
  shownId = -1;
  private chat: FriendVo | null = null;
  /** Id of the player to whom the text in the input field will be sent. */
  private receiver = 0;
  /** The items that were inserted into the text in the input field. */
  private draft = new Draft();
  /** Texts for other players that haven't been sent yet, by the player's id. */
  private readonly unsent = new Map<number, { text: string; draft: Draft }>();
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
    this.switchReceiver(this.data);
    this.scope.on(FriendEvent.GET_CHAT_INFO, (entry) => {
      if (entry.id === this.shownId) this.showMessages(entry);
    });
    this.showMessages(chat);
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

  // The window with emojis and items calls the next methods to change the text in the input field.

  append(text: string): void {
    appendText(this.m_input, text);
  }

  replace(text: string): void {
    this.m_input.text = text;
  }

  insertItem(item: SItem): void {
    this.append(this.draft.addItem(item, this.m_input.text));
  }

  sendPlace(text: string): boolean {
    if (!this.chat || this.refuseIfBlocked() || !this.startInterval()) return false;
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

  /** Stores the unsent text for the last player, and shows the unsent text for the player with this id. */
  private switchReceiver(id: number): void {
    if (id === this.receiver) return;
    this.unsent.set(this.receiver, { text: this.m_input.text, draft: this.draft });
    const { text, draft } = this.unsent.get(id) ?? { text: '', draft: new Draft() };
    this.m_input.text = text;
    this.draft = draft;
    this.receiver = id;
  }

  /** Shows the messages of a chat and marks them as read. */
  private showMessages(chat: FriendVo): void {
    this.chat = chat;
    chat.unlook = 0;
    FriendModel.ins().addChat(chat);
    const length = chat.msgList?.length ?? 0;
    this.m_list.numItems = length;
    if (length > MESSAGES_IN_VIEW) this.m_list.scrollToBottom();
  }

  private showLine(index: number, cell: UI_ChatItem): void {
    const line = this.chat?.msgList?.[index];
    if (this.chat && line) showChatLine(cell, line, this.chat);
  }

  private get channel(): number {
    return ConfigData.ins().ChatOpen[PRIVATE_ROW]?.chatId ?? Chat.CHAT_CHANNEL_PEOPLE;
  }

  /** If the player has blocked his chat partner, shows a notice that he can't write, and returns true. */
  private refuseIfBlocked(): boolean {
    const isBlocked = FriendModel.ins().hasBlack(this.shownId);
    if (isBlocked) notices.tip('移除黑名单才能私聊');
    return isBlocked;
  }

  /**
   * Starts the waiting time before the next private message. Returns false, with a notice, if the player can't write
   * now, for example because the last waiting time isn't over.
   */
  private startInterval(): boolean {
    return this.rules.checkChatInterval(this.channel);
  }

  private send(): void {
    if (!this.chat || this.refuseIfBlocked()) return;
    const { text } = this.m_input;
    if (!text) {
      notices.tip(Lang.get('chat_noTips'));
      return;
    }
    if (!this.startInterval()) return;
    const message = this.draft.finish(text);
    if (message.trim()) {
      ChatService.ins().sendPrivateChat(this.chat.id, message);
      this.m_input.text = '';
    } else notices.tip('聊天内容不能为空');
    this.draft.clear();
  }

  /** Shows on the button how many seconds are left before the next message can be sent. */
  private showCountdown(): void {
    const seconds = this.rules.chatIntervalTimes.get(this.channel) ?? 0;
    this.m_sendBtn.title = seconds > 0 ? `发送(${seconds})` : '发送';
  }

  private toggleTools(): void {
    if (!this.tools) {
      this.tools = UI_ChatTools.createInstance();
      this.tools?.initPanel(this);
    }
    this.tools?.toggle(this.m_add, ToolPage.items, TOOLS_POSITION.x, TOOLS_POSITION.y);
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_ChatList.URL]: ChatList;
  }
}
