import { BaseClass } from '../../../core/BaseClass';
import { GConst } from '../../../core/GConst';
import { Hook } from '../../../core/Hook';
import { Observer } from '../../../core/Observer';
import { MessageKind, pendingMessages } from '../../../core/pendingMessages';
import { TimerManager } from '../../../core/TimerManager';
import type { PrivateLine } from '../../chat/ChatEvent';
import { ChatModel } from '../../chat/ChatModel';
import { FriendEvent } from './FriendEvent';
import { FriendVo } from './FriendVo';
import type { KillPlayInfo } from './KillPlayInfo';
import { socialStore } from './socialStore';

/** Puts a record in the place of the player's older one, or at the end; without `add` takes him off. */
function merge(list: FriendVo[], record: FriendVo | null, add: boolean, id: number): void {
  if (!add) {
    const at = list.findIndex((one) => one.id === id);
    if (at >= 0) list.splice(at, 1);
    return;
  }
  if (!record) return;
  let isKnown = false;
  for (const [i, one] of list.entries()) {
    if (one.id !== record.id) continue;
    list[i] = record;
    isKnown = true;
  }
  if (!isKnown) list.push(record);
}

/** Who is there stands before who isn't, and then the higher level. */
const sorted = (list: FriendVo[]) =>
  list.sort((one, other) => other.online - one.online || other.level - one.level);

const countOnline = (list: readonly FriendVo[]) => list.filter(({ online }) => online === 1).length;

/** Other players as the own role knows them: its lists on the server, and what only this device keeps. */
export class FriendModel extends BaseClass {
  readonly friendInfo: FriendVo[] = [];
  readonly blackNameInfo: FriendVo[] = [];
  readonly enemyInfo: FriendVo[] = [];
  friendOnline = 0;
  blackOnline = 0;
  enemyOnline = 0;
  recommendInfo: FriendVo[] = [];
  sousuoInfo: FriendVo[] = [];
  killInfo: KillPlayInfo[] = [];
  /** Private chats by the other player's id. */
  chatInfo: Record<number, FriendVo> = {};
  /** Players who have added the own role, whom it hasn't been told of yet. */
  addplayData: FriendVo[] = [];
  /** A private chat has lines that weren't seen. */
  siliaogRed = false;
  /** Whose records these are. */
  private owner = 0;
  /** What this device keeps is there; the player is told who has added the own role. */
  readonly restored = new Hook();
  readonly requestTold = new Hook<[record: FriendVo]>();

  /** Once the game scene is there: brings back what this device keeps. */
  init(): void {
    this.restore();
    if (this.addplayData.length > 0) this.showRequestIcon(true);
    this.restored.run();
    this.chatRed();
  }

  upFriend(record: FriendVo | null, add = true, id = 0): void {
    merge(this.friendInfo, record, add, id);
  }

  upBlack(record: FriendVo | null, add = true, id = 0): void {
    merge(this.blackNameInfo, record, add, id);
  }

  upEnemy(record: FriendVo | null, add = true, id = 0): void {
    merge(this.enemyInfo, record, add, id);
  }

  hasFriend(id: number): boolean {
    return this.friendInfo.some((one) => one.id === id);
  }

  /** Friends, enemies, and who has been whispered with. */
  findByName(name: string): number | undefined {
    const known = [...this.friendInfo, ...this.enemyInfo, ...Object.values(this.chatInfo)];
    return known.find((one) => one.name === name)?.id;
  }

  hasBlack(id: number): boolean {
    return this.blackNameInfo.some((one) => one.id === id);
  }

  get friendTotal(): number {
    return this.friendInfo.length;
  }

  get blockTotal(): number {
    return this.blackNameInfo.length;
  }

  get enemyTotal(): number {
    return this.enemyInfo.length;
  }

  getFriendList(): FriendVo[] {
    return sorted(this.friendInfo);
  }

  getBlockList(): FriendVo[] {
    return sorted(this.blackNameInfo);
  }

  getEnemyList(): FriendVo[] {
    return sorted(this.enemyInfo);
  }

  updateOnline(): void {
    this.friendOnline = countOnline(this.friendInfo);
    this.blackOnline = countOnline(this.blackNameInfo);
    this.enemyOnline = countOnline(this.enemyInfo);
  }

  addKill(kill: KillPlayInfo): void {
    this.restore();
    this.killInfo.push(kill);
    socialStore.saveKills(this.killInfo);
  }

  // Private chats

  /** Files a line into the chat with its player. */
  keepLine({ line, online, onlineTime }: PrivateLine): void {
    this.restore();
    const { id, job, message } = line;
    const chat =
      this.chatInfo[id] ?? Object.assign(new FriendVo(), { id, job, sex: line.senderSex, msgList: [] });
    Object.assign(chat, { name: line.senderName, level: line.senderLevel, faction: line.guildName });
    Object.assign(chat, { online, onlineTime, lastchstTime: GConst.MY_LOGIN_INFO.serverTime });
    chat.msgList ??= [];
    const isme = line.sendId === GConst.MYID;
    chat.msgList.push({ id, message, isme });
    if (!isme) chat.unlook++;
    this.addChat(chat);
    Observer.ins().notify(FriendEvent.GET_CHAT_INFO, chat);
    // If this chat is open, its window has just marked the line as read.
    const isRead = chat.unlook === 0 || ChatModel.ins().isWhisperingWith(id);
    if (isme) pendingMessages.remove(MessageKind.Whisper, id);
    else if (!isRead) pendingMessages.add(MessageKind.Whisper, id, chat.name);
  }

  addChat(chat: FriendVo): void {
    this.chatInfo[chat.id] = chat;
    if (chat.unlook === 0) pendingMessages.remove(MessageKind.Whisper, chat.id);
    this.keepChats();
  }

  removeChat(id: number): void {
    delete this.chatInfo[id];
    pendingMessages.remove(MessageKind.Whisper, id);
    this.keepChats();
    Observer.ins().notify(FriendEvent.GET_CHAT_LIST_INFO);
  }

  chatRed(): boolean {
    this.siliaogRed = Object.values(this.chatInfo).some(({ unlook }) => unlook > 0);
    return this.siliaogRed;
  }

  // Players who have added the own role

  addPlayArr(record: FriendVo): void {
    this.restore();
    this.addplayData.push(record);
    socialStore.saveRequests(this.addplayData);
    this.showRequestIcon(true);
  }

  /** Tells of the first of them; the icon stays as long as there are more. */
  openAddPlayTip(): void {
    const record = this.addplayData.shift();
    if (record) {
      this.requestTold.run(record);
      socialStore.saveRequests(this.addplayData);
    }
    if (this.addplayData.length === 0) this.showRequestIcon(false);
  }

  /** Reads what is kept before the first change: that may come earlier than the game scene. */
  private restore(): void {
    if (this.owner === GConst.MYID) return;
    this.owner = GConst.MYID;
    this.killInfo = socialStore.readKills();
    this.chatInfo = socialStore.readChats();
    this.addplayData = socialStore.readRequests();
  }

  private showRequestIcon(isShown: boolean): void {
    pendingMessages.setWaiting(isShown, MessageKind.Friend);
  }

  private keepChats(): void {
    // All chats are written at once: many lines that come together are one change.
    TimerManager.frameOnce(1, this, this.saveChats);
    this.chatRed();
    Observer.ins().notify(FriendEvent.GET_CHAT_LIST_RED);
  }

  private saveChats(): void {
    socialStore.saveChats(this.chatInfo);
  }
}
