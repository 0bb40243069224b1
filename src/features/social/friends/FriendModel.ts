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

/** Adds a player to a list or updates his record. If `add` is false, removes the player with this id. */
function updateList(list: FriendVo[], record: FriendVo | null, add: boolean, id: number): void {
  if (!add) removePlayer(list, id);
  else if (record) storePlayer(list, record);
}

function removePlayer(list: FriendVo[], id: number): void {
  const index = list.findIndex((player) => player.id === id);
  if (index >= 0) list.splice(index, 1);
}

/** Replaces the player's older record, or adds the new one at the end. */
function storePlayer(list: FriendVo[], record: FriendVo): void {
  const index = list.findIndex((player) => player.id === record.id);
  if (index >= 0) list[index] = record;
  else list.push(record);
}

/** Sorts a list in place: players who are online come first, and then those with the higher level. */
const sortPlayers = (list: FriendVo[]) =>
  list.sort((one, other) => other.online - one.online || other.level - one.level);

const countOnline = (list: readonly FriendVo[]) => list.filter(({ online }) => online === 1).length;

/**
 * Data about players that the own player knows: friends, enemies, blocked players, private chats, friend requests and
 * deaths. The last three are stored on the player's device, the others on the server.
 */
export class FriendModel extends BaseClass {
  readonly friendInfo: FriendVo[] = [];
  readonly blackNameInfo: FriendVo[] = [];
  readonly enemyInfo: FriendVo[] = [];
  /** How many friends are online. This number and the next two are counted by `updateOnline`. */
  friendOnline = 0;
  blackOnline = 0;
  enemyOnline = 0;
  /** Players whom the server recommends as friends. */
  recommendInfo: FriendVo[] = [];
  /** The result of the last search for players. */
  sousuoInfo: FriendVo[] = [];
  /** The own player's deaths, oldest first. */
  killInfo: KillPlayInfo[] = [];
  /** The private chats by the other player's id. */
  chatInfo: Record<number, FriendVo> = {};
  /** Friend requests that the own player hasn't seen yet: players who have added him to their friends. */
  addplayData: FriendVo[] = [];
  /** Whether a private chat has unread messages. */
  siliaogRed = false;
  /** Id of the character whose lists were read from the device; 0 for none. */
  private owner = 0;
  /** Runs when the player has entered the game and his lists were read from the device. */
  readonly restored = new Hook();
  /** Runs when the player opens a friend request. */
  readonly requestOpened = new Hook<[record: FriendVo]>();

  /** Reads the lists from the device when the main window opens, and shows the icon for friend requests. */
  init(): void {
    this.restore();
    if (this.addplayData.length > 0) this.showRequestIcon(true);
    this.restored.run();
    this.chatRed();
  }

  upFriend(record: FriendVo | null, add = true, id = 0): void {
    updateList(this.friendInfo, record, add, id);
    if (record) this.updateChat(record);
  }

  upBlack(record: FriendVo | null, add = true, id = 0): void {
    updateList(this.blackNameInfo, record, add, id);
    if (record) this.updateChat(record);
  }

  upEnemy(record: FriendVo | null, add = true, id = 0): void {
    updateList(this.enemyInfo, record, add, id);
    if (record) this.updateChat(record);
  }

  /** Shows the new data of a listed player also in the private chat with him. */
  private updateChat({ id, name, level, sex, job, faction, online, onlineTime }: FriendVo): void {
    const chat = this.chatInfo[id];
    if (!chat) return;
    chat.name = name;
    chat.level = level;
    chat.sex = sex;
    chat.job = job;
    chat.faction = faction;
    chat.online = online;
    chat.onlineTime = onlineTime;
  }

  /** The records of a player as a friend, an enemy and a blocked player. */
  private listed(id: number): FriendVo[] {
    return [this.friendInfo, this.enemyInfo, this.blackNameInfo].flat().filter((player) => player.id === id);
  }

  /** Whether a player is a friend, an enemy or blocked. The server says only about these whether they are online. */
  isListed(id: number): boolean {
    return this.listed(id).length > 0;
  }

  hasFriend(id: number): boolean {
    return this.friendInfo.some((player) => player.id === id);
  }

  /** Returns the id of a friend, an enemy or a partner in a private chat by his name. */
  findByName(name: string): number | undefined {
    const players = [...this.friendInfo, ...this.enemyInfo, ...Object.values(this.chatInfo)];
    return players.find((player) => player.name === name)?.id;
  }

  /** Whether the own player has blocked this player. */
  hasBlack(id: number): boolean {
    return this.blackNameInfo.some((player) => player.id === id);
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
    return sortPlayers(this.friendInfo);
  }

  getBlockList(): FriendVo[] {
    return sortPlayers(this.blackNameInfo);
  }

  getEnemyList(): FriendVo[] {
    return sortPlayers(this.enemyInfo);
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

  /** Adds a message to the private chat with a player. The first message starts the chat. */
  keepLine({ line, online, onlineTime }: PrivateLine): void {
    this.restore();
    const { id, job, message } = line;
    const chat =
      this.chatInfo[id] ?? Object.assign(new FriendVo(), { id, job, sex: line.senderSex, msgList: [] });
    chat.name = line.senderName;
    chat.level = line.senderLevel;
    chat.faction = line.guildName;
    chat.online = online;
    chat.onlineTime = onlineTime;
    chat.lastchstTime = GConst.MY_LOGIN_INFO.serverTime;
    for (const player of this.listed(id)) {
      player.level = line.senderLevel;
      player.online = online;
      player.onlineTime = onlineTime;
    }
    chat.msgList ??= [];
    const isme = line.sendId === GConst.MYID;
    chat.msgList.push({ id, message, isme });
    if (!isme) chat.unlook++;
    this.addChat(chat);
    Observer.ins().notify(FriendEvent.GET_CHAT_INFO, chat);
    this.updateMessageIcon(chat, isme);
  }

  /**
   * Shows the icon for unread messages when another player has written. Removes it when the own player has answered.
   */
  private updateMessageIcon(chat: FriendVo, isOwnMessage: boolean): void {
    // The message is already read if the chat with this player is open.
    const isRead = chat.unlook === 0 || ChatModel.ins().isWhisperingWith(chat.id);
    if (isOwnMessage) pendingMessages.remove(MessageKind.Whisper, chat.id);
    else if (!isRead) pendingMessages.add(MessageKind.Whisper, chat.id, chat.name);
  }

  /** Stores a new private chat, or a chat that has changed. */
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

  /** Updates `siliaogRed`, which says whether a chat has unread messages, and returns it. */
  chatRed(): boolean {
    this.siliaogRed = Object.values(this.chatInfo).some(({ unlook }) => unlook > 0);
    return this.siliaogRed;
  }

  /** Stores a friend request until the player opens it. */
  addPlayArr(record: FriendVo): void {
    this.restore();
    this.addplayData.push(record);
    socialStore.saveRequests(this.addplayData);
    this.showRequestIcon(true);
  }

  /** Forgets the friend requests of a player, because he is a friend now. */
  forgetRequests(id: number): void {
    this.restore();
    this.addplayData = this.addplayData.filter((request) => request.id !== id);
    socialStore.saveRequests(this.addplayData);
    if (this.addplayData.length === 0) this.showRequestIcon(false);
  }

  /** Opens the oldest friend request. The icon stays visible while there are more requests. */
  openAddPlayTip(): void {
    const record = this.addplayData.shift();
    if (record) {
      this.requestOpened.run(record);
      socialStore.saveRequests(this.addplayData);
    }
    if (this.addplayData.length === 0) this.showRequestIcon(false);
  }

  /**
   * Reads the lists of the player's character from the device, once. Every method that changes a list calls this
   * first. Otherwise a message that arrives early would overwrite the stored list.
   */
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
    // Many messages may arrive in one frame, so the chats are saved only once, in the next frame.
    TimerManager.frameOnce(1, this, this.saveChats);
    this.chatRed();
    Observer.ins().notify(FriendEvent.GET_CHAT_LIST_RED);
  }

  private saveChats(): void {
    socialStore.saveChats(this.chatInfo);
  }
}
