import { GConst } from '../../core/GConst';
import { AnimaType } from '../../core/kinds';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import type { Scope } from '../../core/Scope';
import { Lang } from '../../core/texts/Lang';
import { ZelLang } from '../../core/texts/ZelLang';
import { type KeyInfo, Stage, TextBridge } from '../../engine';
import { UI_ChatPlayerAlert, UI_ChatTools, type UI_ChatView } from '../../gen/Main';
import type { SItem } from '../../model/item/SItem';
import { escapeMarkup } from '../../toolkit';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { Chat } from './Chat';
import { ChatEvent } from './ChatEvent';
import { ChatModel } from './ChatModel';
import type { ChatPlayerAlert } from './ChatPlayerAlert';
import { ChatService } from './ChatService';
import { appendText, type ChatInput, type ChatTools, ToolPage } from './ChatTools';
import { Draft } from './Draft';
import { isOwnGroup, nameLookups } from './people';
import { SChatInfo } from './SChatInfo';
import { SendRules } from './SendRules';

/** Key code of the Enter key. */
const ENTER = 13;

/** Position of the window with emojis and items, in pixels. */
const TOOLS = { x: 64, fromBottom: 455 };

/** A private message is typed as a slash, the receiver's name, a space and the text, for example "/Anna hello". */
const PRIVATE_LINE = /^\/(\S{1,12})\s(.*)$/;
/** Text with which the code of a shared item or place begins. */
const MARKER = '@ZEL';
const COMPLETE_MARKER = /@ZEL.*?LEZ@/i;
/** Matches a text that begins with exactly one dot. Such messages aren't checked for advertising. */
const SINGLE_DOT = /^\.(?!\.)/;

const { CHAT_CHANNEL_PEOPLE, CHAT_CHANNEL_SYSTEM, CHAT_CHANNEL_WORLD } = Chat;

/** The part of the chat window in which the player writes and sends messages. */
export class ChatEntry implements ChatInput {
  /** The channel whose messages the window shows; 0 for all channels. */
  private shownChannel = 0;
  /** The channel to which the player's messages are sent. */
  private sendChannel: number = CHAT_CHANNEL_WORLD;
  private readonly rules = new SendRules(() => this.showCountdown());
  /** The items and players that are named in the text that the player is writing. */
  private readonly draft = new Draft();
  private tools: ChatTools | null = null;
  /** The list in which the player chooses whom he mentions. */
  private people: ChatPlayerAlert | null = null;

  constructor(private readonly view: UI_ChatView) {
    view.m_typeCom.listen('change', this, () => this.setSendChannel(Number(view.m_typeCom.value)));
    view.m_sendBtn.onClick(this, () => this.submit());
    view.m_addBtn.onClick(this, this.toggleTools);
    view.m_inputText.listen('submit', this, this.onEnter);
    view.m_inputText.listen('input', this, this.onInput);
  }

  /** Starts to listen to the keyboard and the input field when the chat window opens. */
  open(scope: Scope): void {
    scope.listen(Stage.root, 'keydown', (key) => this.onKeyDown(key));
    scope.listen(Stage.root, 'visibility', () => this.onPageVisibility());
    this.rules.resume();
  }

  close(): void {
    this.rules.pause();
    this.tools?.close();
    this.people?.close();
    this.draft.clear();
    this.replace('');
  }

  /**
   * Sets the channel that the window shows. New messages are sent to it, too, or to the world channel if it is 0 (all
   * channels).
   */
  setShownChannel(channel: number): void {
    this.shownChannel = channel;
    this.setSendChannel(channel || CHAT_CHANNEL_WORLD);
  }

  /** Prepares the input field for a private message to a player. */
  startPrivateLine(id: number, name: string): void {
    ChatModel.ins()._pmenuParam = { id, name };
    this.replace(`/${name} `);
    this.view.m_inputText.focus();
  }

  /**
   * Adds an item to the message, so that other players can look at it. With `sendsAtOnce`, the message is also sent.
   */
  showItem(item: SItem, { sendsAtOnce }: { sendsAtOnce: boolean }): void {
    if (!this.rules.checkChatInterval(this.sendChannel, true)) return;
    this.insertItem(item);
    if (sendsAtOnce) this.submit();
  }

  /** Adds a player's name to the text as a mention. `mark` must be '@' if the text doesn't end with one yet. */
  addMention(name: string, mark = ''): void {
    const mention = this.draft.addPerson(name, this.view.m_inputText.text);
    if (mention) this.append(mark + mention);
  }

  /** Updates the list of players who can be mentioned, if the list is open. */
  refreshPeople(): void {
    if (this.people?.parent) this.people.refresh();
  }

  // The window with emojis and items calls the next methods.

  append(text: string): void {
    appendText(this.view.m_inputText, text);
  }

  replace(text: string): void {
    this.view.m_inputText.text = text;
  }

  insertItem(item: SItem): void {
    this.append(this.draft.addItem(item, this.view.m_inputText.text));
  }

  sendPlace(text: string): boolean {
    const isPrivate = this.sendChannel === CHAT_CHANNEL_PEOPLE;
    const { id } = ChatModel.ins()._pmenuParam;
    if (isPrivate && id <= 0) {
      notices.tip(ZelLang.getLang('syserr_private_chat'));
      return false;
    }
    if (!this.rules.checkChatInterval(this.sendChannel)) return false;
    if (isPrivate) ChatService.ins().sendPrivateChat(id, text);
    else ChatService.ins().sendPublicChat(this.sendChannel, text);
    return true;
  }

  private submit(): void {
    const { text } = this.view.m_inputText;
    if (!text) {
      notices.tip(Lang.get('chat_noTips'));
      return;
    }
    const privateLine = readPrivateLine(text);
    const isIncomplete = privateLine ? privateLine.words === '' : this.sendChannel === CHAT_CHANNEL_PEOPLE;
    if (isIncomplete) {
      notices.tip(ZelLang.getLang('syserr_private_chat'));
      return;
    }
    if (privateLine && !this.chooseReceiver(privateLine.receiver)) return;
    if (!this.rules.checkChatInterval(this.sendChannel)) return;
    const line = this.draft.finish(privateLine?.words ?? text);
    this.replace('');
    this.draft.clear();
    if (privateLine) ChatService.ins().sendPrivateChat(ChatModel.ins()._pmenuParam.id, line);
    else this.sendPublicLine(line, text);
  }

  /**
   * Makes a player the receiver of private messages. If there is no player with this name, shows a notice and returns
   * false. The message must not be sent then, because others could read it.
   */
  private chooseReceiver(name: string): boolean {
    if (name === ChatModel.ins()._pmenuParam.name) return true;
    for (const findPlayer of [findSpeaker, ...nameLookups, findPlayerOnMap]) {
      const id = findPlayer(name) ?? 0;
      if (id <= 0 || id === GConst.MYID) continue;
      ChatModel.ins()._pmenuParam = { id, name };
      return true;
    }
    notices.tip(`找不到名叫“${escapeMarkup(name)}”的玩家`);
    return false;
  }

  /**
   * Sends a message to the present channel. `typedText` is what the player has typed, before items and mentions
   * became links.
   */
  private sendPublicLine(line: string, typedText: string): void {
    const channel = this.sendChannel;
    const mayAdvertise =
      channel === CHAT_CHANNEL_WORLD && !COMPLETE_MARKER.test(line) && !SINGLE_DOT.test(line);
    const refusal = mayAdvertise ? this.rules.silenceAdvertiser(line) : '';
    if (refusal) {
      this.addOwnNotice(refusal);
      return;
    }
    ChatService.ins().sendPublicChat(channel, line);
    // Don't store texts with items for later use: the text has only their names, and the draft no longer knows the
    // items.
    if (!line.includes(MARKER)) ChatModel.ins().saveOld(typedText);
  }

  /** Adds a system message that only the own player sees. */
  private addOwnNotice(message: string): void {
    const line = Object.assign(SChatInfo.getInfo(), { cmdID: CHAT_CHANNEL_SYSTEM, message });
    ChatModel.ins().getChatList(this.shownChannel).push(line);
    Observer.ins().notify(ChatEvent.UpdateChatData, ['', this.shownChannel]);
  }

  private setSendChannel(channel: number): void {
    this.sendChannel = channel;
    this.showCountdown();
  }

  /** Shows on the button how many seconds are left until the player can send the next message. */
  private showCountdown(): void {
    const seconds = this.rules.chatIntervalTimes.get(this.sendChannel) ?? 0;
    this.view.m_sendBtn.title = seconds > 0 ? `发送(${seconds})` : '发送';
  }

  /** Handles the Enter key in the input field: sends the message, and takes the focus from the field. */
  private onEnter(): void {
    const input = this.view.m_inputText;
    if (input.text) this.submit();
    input.blur();
  }

  /** Handles the Enter key outside of the input field: gives the focus to the field. */
  private onKeyDown({ keyCode }: KeyInfo): void {
    if (keyCode === ENTER && !TextBridge.active) this.view.m_inputText.focus();
  }

  /** Gives the focus back to the input field when the player returns to this browser tab. */
  private onPageVisibility(): void {
    if (!Stage.hidden) this.view.m_inputText.focus();
  }

  /** If the player types "@" in the chat of his guild or team, shows a list of players whom he can mention. */
  private onInput(): void {
    const input = this.view.m_inputText;
    if (!isOwnGroup(this.shownChannel) || !input.text.endsWith('@')) return;
    input.blur();
    this.people ??= UI_ChatPlayerAlert.createInstance();
    const onChosen = (name: string) => {
      this.addMention(name);
      input.focus();
    };
    this.people?.open(this.shownChannel, this.view.toStage(0, 0).x, onChosen);
  }

  private toggleTools(): void {
    if (!this.tools) {
      this.tools = UI_ChatTools.createInstance();
      this.tools?.initPanel(this);
    }
    const { x } = this.view.toStage(TOOLS.x, 0);
    this.tools?.toggle(this.view.m_addBtn, ToolPage.faces, x, this.view.height - TOOLS.fromBottom);
  }
}

/** Returns the id of a player who has written in the chat. */
const findSpeaker = (name: string) => ChatModel.ins().findSpeaker(name);

/** Returns the id of a player who is on the same map, near the own player. */
const findPlayerOnMap = (name: string) =>
  BaseSceneManager.assets.getObjsByType(AnimaType.Player).find(({ info }) => info?.name === name)?.id;

/** Divides a private message into the receiver's name and the words for him. Returns null for other messages. */
function readPrivateLine(text: string): { receiver: string; words: string } | null {
  // The name of a player who was chosen in a menu may be long or contain spaces.
  const { name } = ChatModel.ins()._pmenuParam;
  const start = `/${name} `;
  if (name && text.startsWith(start)) return { receiver: name, words: text.slice(start.length) };
  const [, receiver, words] = PRIVATE_LINE.exec(text) ?? [];
  return receiver === undefined ? null : { receiver, words };
}
