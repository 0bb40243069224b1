import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { notices } from '../../core/notices';
import { RoleModel } from '../../model/role/RoleModel';
import { Chat } from './Chat';
import * as markup from './chatMarkup';
import type { SChatInfo } from './SChatInfo';

/** A condition for speaking on a channel. */
interface ChatOpenRow {
  chatId: number;
  /** 1 asks for the level, 2 for a guild, 3 for a team. */
  other: number;
  openLevel: number;
  failTip: string;
  /** Seconds between two lines. */
  intervalTime: number;
  intervalTip: string;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    ChatOpen: Table<ChatOpenRow>;
  }
}

const ALL_MORE = 4;
const OLD_TEXTS = 5;
/** Row of `CommonParams` with the first phrases. */
const PHRASES = 81;
/** Bit of a map's `flags` that keeps it out of links. */
const NO_LINK = 1 << 6;
const MISTAKEN_SYSTEM = 7;

/** Why the player may not speak on a channel; empty when it may. */
export function chatRefusal({ other, openLevel, failTip }: ChatOpenRow): string {
  const { level, guildid, groupid } = RoleModel.ins().info;
  if (other === 1 && openLevel > level) return `${openLevel}${failTip}`;
  const isLacking = (other === 2 && guildid <= 0) || (other === 3 && groupid <= 0);
  return isLacking ? failTip : '';
}

/** Keeps the lines of all channels, mentions of the player, and what it wrote itself. */
export class ChatModel extends BaseClass {
  /** The channel of the chat window's tab; the main window shows its last lines. */
  showChatTab = Chat.CHAT_CHANNEL_ALL as number;
  /** The player who gets the private lines that are written in the chat window; id 0 for nobody. */
  _pmenuParam = { id: 0, name: '' };
  /** The window's list has been scrolled away from its end. */
  isChatLocking = false;
  newsAry: SChatInfo[] = [];
  /** When the world channel was closed to the player; 0 for open. */
  lastCd = 0;
  readonly guildAAry: number[] = [];
  readonly teamAAry: number[] = [];
  readonly oldLog: string[] = [];

  private guildAIT = 1;
  private teamAIT = 1;
  private quickAry: string[] = [];
  private readonly pools = new Map<number, SChatInfo[]>();

  readonly regMessage = markup.regMessage;
  readonly makeLineText = markup.makeLineText;
  readonly getHeadTitle = markup.getHeadTitle;
  readonly toVipColorName = markup.toVipColorName;

  saveChatData(line: SChatInfo): void {
    if (line.cmdID === MISTAKEN_SYSTEM) line.cmdID = Chat.CHAT_CHANNEL_SYSTEM;
    if (line.cmdID !== Chat.CHAT_CHANNEL_GM) {
      const isSystem = line.cmdID === Chat.CHAT_CHANNEL_SYSTEM;
      line.message = markup.regMessage(line.message, isSystem, false, isSystem || line.isGuildNotice);
    }
    this.keep(Chat.CHAT_CHANNEL_ALL, line, Chat.MAX_INFO_HISTORY + ALL_MORE);
    if (this.isChatLocking) this.newsAry.push(line);
    else this.clearNewsAry();
    this.noteMention(line);
    this.keep(line.cmdID, line, Chat.MAX_INFO_HISTORY);
  }

  /** Whether the chat window shows the private channel, and the player writes to this person there. */
  isWhisperingWith(id: number): boolean {
    return this.showChatTab === Chat.CHAT_CHANNEL_PEOPLE && this._pmenuParam.id === id;
  }

  getChatList(channel: number): SChatInfo[] {
    let pool = this.pools.get(channel);
    if (!pool) this.pools.set(channel, (pool = []));
    return pool;
  }

  /** Who of this server has said something under that name, or has been told something. */
  findSpeaker(name: string): number | undefined {
    const lines = [...this.pools.values()].flat();
    return lines.findLast(({ id, senderName, serverId }) => id > 0 && senderName === name && serverId < 0)
      ?.id;
  }

  /** The player has left the guild or team of a channel: its notices and mentions of him have no meaning any more. */
  leave(channel: number): void {
    this.mentionsOn(channel).length = 0;
    for (const [key, lines] of this.pools)
      this.pools.set(
        key,
        lines.filter((line) => !line.isGuildNotice || line.cmdID !== channel),
      );
  }

  /** Unread mentions of the player, the oldest first. */
  mentionsOn(channel: number): number[] {
    if (channel === Chat.CHAT_CHANNEL_FACTION) return this.guildAAry;
    return channel === Chat.CHAT_CHANNEL_TEAM ? this.teamAAry : [];
  }

  getGuildChatAry(): SChatInfo[] {
    return this.getChatList(Chat.CHAT_CHANNEL_FACTION).filter(({ isGuildNotice }) => isGuildNotice);
  }

  clearNewsAry(): void {
    this.newsAry = [];
  }

  hasGuildTabRed(): boolean {
    return this.guildAAry.length > 0;
  }

  hasTeamTabRed(): boolean {
    return this.teamAAry.length > 0;
  }

  /** The key of the first condition that isn't met, or −1. */
  checkChannelOpen(channel: number, show = true): number {
    for (const [key, row] of Object.entries(ConfigData.ins().ChatOpen)) {
      const refusal = row.chatId === channel ? chatRefusal(row) : '';
      if (!refusal) continue;
      if (show) notices.tip(refusal);
      return Number(key);
    }
    return -1;
  }

  checkMapCanJump(scene: number): boolean {
    return !((ConfigData.ins().WorldMapInfo[scene]?.flags ?? 0) & NO_LINK);
  }

  // What the player writes

  /** Page 1 holds what was written last, any other the phrases. */
  getQuckMsg(page: number): readonly string[] {
    if (page === 1) return this.oldLog;
    this.initQuick();
    return this.quickAry;
  }

  saveOld(text: string): void {
    if (this.oldLog.length >= OLD_TEXTS) this.oldLog.shift();
    this.oldLog.push(text);
  }

  initQuick(): void {
    if (this.quickAry.length === 0)
      this.quickAry = (ConfigData.ins().CommonParams[PHRASES]?.Params2 ?? []).map(String);
  }

  saveEdit(text: string, old: string): void {
    this.initQuick();
    const at = this.quickAry.indexOf(old);
    if (at >= 0) this.quickAry[at] = text;
  }

  updateServerQuickAry(phrases: readonly string[]): void {
    this.quickAry = [...phrases];
  }

  private keep(channel: number, line: SChatInfo, most: number): void {
    const pool = this.getChatList(channel);
    pool.push(line);
    if (pool.length > most) pool.splice(0, pool.length - Chat.MAX_RETAIN);
  }

  private noteMention(line: SChatInfo): void {
    const { name } = RoleModel.ins().info;
    if (!name || !markup.isMentioned(name, line.message)) return;
    if (line.cmdID === Chat.CHAT_CHANNEL_FACTION) this.guildAAry.push((line.dIdx = this.guildAIT++));
    if (line.cmdID === Chat.CHAT_CHANNEL_TEAM) this.teamAAry.push((line.dIdx = this.teamAIT++));
  }
}
