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
import { type ChatInput, type ChatTools, ToolPage } from './ChatTools';
import { Draft } from './Draft';
import { acquaintances, hasCompany } from './people';
import { SChatInfo } from './SChatInfo';
import { SendRules } from './SendRules';

const ENTER = 13;

/** Where the tools open: beside the tabs, over the input. */
const TOOLS = { x: 64, fromBottom: 455 };

/** A private line: a slash, a name of up to twelve letters, a space, and the words. */
const WHISPER = /^\/(\S{1,12})\s(.*)$/;
const MARKER = '@ZEL';
const COMPLETE_MARKER = /@ZEL.*?LEZ@/i;

const findSpeaker = (name: string) => ChatModel.ins().findSpeaker(name);
const findAround = (name: string) =>
  BaseSceneManager.assets.getObjsByType(AnimaType.Player).find(({ info }) => info?.name === name)?.id;

const { CHAT_CHANNEL_PEOPLE, CHAT_CHANNEL_SYSTEM, CHAT_CHANNEL_WORLD } = Chat;

/** The input of the chat window: what the player writes, all that can be put into it, and where it goes. */
export class ChatEntry implements ChatInput {
  private shownChannel = 0;
  private sendChannel: number = CHAT_CHANNEL_WORLD;
  private readonly rules = new SendRules(() => this.showCountdown());
  private readonly draft = new Draft();
  private tools: ChatTools | null = null;
  private picker: ChatPlayerAlert | null = null;

  constructor(private readonly view: UI_ChatView) {
    view.m_typeCom.listen('change', this, () => this.sendTo(Number(view.m_typeCom.value)));
    view.m_sendBtn.onClick(this, () => this.submit());
    view.m_addBtn.onClick(this, this.toggleTools);
    view.m_inputText.listen('submit', this, this.onEnter);
    view.m_inputText.listen('input', this, this.onTyped);
  }

  open(scope: Scope): void {
    scope.listen<KeyInfo>(Stage.root, 'keydown', ({ keyCode }) => {
      if (keyCode === ENTER && !TextBridge.active) this.view.m_inputText.focus();
    });
    scope.listen(Stage.root, 'visibility', () => {
      if (!Stage.hidden) this.view.m_inputText.focus();
    });
    this.rules.resume();
  }

  close(): void {
    this.rules.pause();
    this.tools?.close();
    this.picker?.close();
    this.draft.clear();
    this.replace('');
  }

  /** The window shows another channel; on the first tab lines go to the one that the player chooses. */
  turnTo(channel: number): void {
    this.shownChannel = channel;
    this.sendTo(channel || CHAT_CHANNEL_WORLD);
  }

  whisperTo(id: number, name: string): void {
    ChatModel.ins()._pmenuParam = { id, name };
    this.replace(`/${name} `);
    this.view.m_inputText.focus();
  }

  /** Shows an item to others: at once, or with what the player writes about it. */
  present(item: SItem, isAtOnce: boolean): void {
    if (!this.rules.checkChatInterval(this.sendChannel, true)) return;
    this.insertItem(item);
    if (isAtOnce) this.submit();
  }

  /** Puts a player's name into the line; where the "@" isn't there yet, with that. */
  mention(name: string, mark = ''): void {
    const call = this.draft.addPerson(name, this.view.m_inputText.text);
    if (call) this.append(mark + call);
  }

  refreshPeople(): void {
    if (this.picker?.parent) this.picker.refresh();
  }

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

  /** Sends what is there, and leaves the input. */
  private onEnter(): void {
    const { m_inputText: input } = this.view;
    if (input.text) this.submit();
    input.blur();
  }

  private submit(): void {
    const { text } = this.view.m_inputText;
    if (!text) {
      notices.tip(Lang.get('chat_noTips'));
      return;
    }
    const whisper = WHISPER.exec(text);
    if (whisper ? whisper[2] === '' : this.sendChannel === CHAT_CHANNEL_PEOPLE) {
      notices.tip(ZelLang.getLang('syserr_private_chat'));
      return;
    }
    if (whisper && !this.findTarget(whisper[1])) return;
    if (!this.rules.checkChatInterval(this.sendChannel)) return;
    const line = this.draft.finish(text);
    this.replace('');
    this.draft.clear();
    if (whisper)
      ChatService.ins().sendPrivateChat(ChatModel.ins()._pmenuParam.id, WHISPER.exec(line)?.[2] ?? '');
    else this.sendPublic(line, text);
  }

  /** What is meant for one player must not be read by others: says so when nobody is known by that name. */
  private findTarget(name: string): boolean {
    if (name === ChatModel.ins()._pmenuParam.name) return true;
    for (const find of [findSpeaker, ...acquaintances, findAround]) {
      const id = find(name) ?? 0;
      if (id <= 0 || id === GConst.MYID) continue;
      ChatModel.ins()._pmenuParam = { id, name };
      return true;
    }
    notices.tip(`找不到名叫“${escapeMarkup(name)}”的玩家`);
    return false;
  }

  /** What was typed can be taken again later, unless it showed things: those are gone from the draft by then. */
  private sendPublic(line: string, typed: string): void {
    const { sendChannel: channel } = this;
    const isTested = channel === CHAT_CHANNEL_WORLD && !COMPLETE_MARKER.test(line) && !/^\.(?!\.)/.test(line);
    const refusal = isTested ? this.rules.refuseInWorld(line) : '';
    if (refusal) {
      this.answer(refusal);
      return;
    }
    ChatService.ins().sendPublicChat(channel, line);
    if (!line.includes(MARKER)) ChatModel.ins().saveOld(typed);
  }

  /** Says something between the lines, where only the player sees it. */
  private answer(message: string): void {
    const line = Object.assign(SChatInfo.getInfo(), { cmdID: CHAT_CHANNEL_SYSTEM, message });
    ChatModel.ins().getChatList(this.shownChannel).push(line);
    Observer.ins().notify(ChatEvent.UpdateChatData, ['', this.shownChannel]);
  }

  private sendTo(channel: number): void {
    this.sendChannel = channel;
    this.showCountdown();
  }

  private showCountdown(): void {
    const left = this.rules.chatIntervalTimes.get(this.sendChannel) ?? 0;
    this.view.m_sendBtn.title = left > 0 ? `发送(${left})` : '发送';
  }

  private toggleTools(): void {
    if (!this.tools) {
      this.tools = UI_ChatTools.createInstance() as ChatTools | null;
      this.tools?.initPanel(this);
    }
    const { x } = this.view.toStage(TOOLS.x, 0);
    this.tools?.toggle(this.view.m_addBtn, ToolPage.faces, x, this.view.height - TOOLS.fromBottom);
  }

  /** Whoever types an "@" to his guild or team chooses whom it calls. */
  private onTyped(): void {
    const { m_inputText: input } = this.view;
    if (!hasCompany(this.shownChannel) || !input.text.endsWith('@')) return;
    input.blur();
    this.picker ??= UI_ChatPlayerAlert.createInstance() as ChatPlayerAlert | null;
    this.picker?.open(this.shownChannel, this.view.toStage(0, 0).x, (name) => {
      this.mention(name);
      input.focus();
    });
  }
}
