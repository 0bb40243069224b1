import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { notices } from '../../core/notices';
import { RoleModel } from '../../model/role/RoleModel';
import { Chat } from './Chat';
import { getHeadTitle, makeLineText, regMessage, toMarkup, toVipColorName } from './chatMarkup';
import { isMentioned } from './playerText';
import type { SChatInfo } from './SChatInfo';

/** A condition for writing on a channel. */
interface ChatOpenRow {
  /** The channel. */
  chatId: number;
  /** What the player needs: a value of `Need`. */
  other: number;
  /** The level that the player needs, if `other` is `Need.level`. */
  openLevel: number;
  /** The text for a player who doesn't meet the condition. */
  failTip: string;
  /** Seconds that a player must wait between two lines. */
  intervalTime: number;
  /** The text for a player who must wait. It follows the number of seconds. */
  intervalTip: string;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    ChatOpen: Table<ChatOpenRow>;
  }
}

const Need = { level: 1, guild: 2, team: 3 } as const;

/** The list of all channels may have this many lines more than a single channel. */
const EXTRA_LINES = 4;
/** Number of the player's last texts that are kept. */
const MAX_HISTORY = 5;
/** The page of the player's last texts in the chat's tools. */
const HISTORY_PAGE = 1;
/** Row of `CommonParams` with the quick phrases of new players. */
const PHRASES = 81;
/** The bit in a map's `flags` for maps that lines can't link to. */
const NO_LINK = 1 << 6;
/** Some servers send texts of the system on this channel. */
const OTHER_SYSTEM_CHANNEL = 7;

/** Returns the text that tells the player why he may not write on a channel; '' if he meets this condition. */
export function chatRefusal({ other, openLevel, failTip }: ChatOpenRow): string {
  const { level, guildid, groupid } = RoleModel.ins().info;
  if (other === Need.level && openLevel > level) return `${openLevel}${failTip}`;
  const isMissing = (other === Need.guild && guildid <= 0) || (other === Need.team && groupid <= 0);
  return isMissing ? failTip : '';
}

/** The lines of all channels, the mentions of the own player, and the texts that he can use again. */
export class ChatModel extends BaseClass {
  /** The channel of the last open tab in the chat window. The main window shows the last lines of this channel. */
  showChatTab = Chat.CHAT_CHANNEL_ALL as number;
  /** The player who gets the private lines that are written in the chat window; id 0 for none. */
  _pmenuParam = { id: 0, name: '' };
  /** Whether the player has scrolled the lines of the chat window up. Then new lines don't move them. */
  isChatLocking = false;
  /** The lines that have arrived since the player has scrolled up. */
  newsAry: SChatInfo[] = [];
  /** When the player was silenced on the world channel, in milliseconds of the device's clock; 0 if he isn't. */
  lastCd = 0;
  /** Numbers of the unread mentions of the player on the guild's channel. */
  readonly guildAAry: number[] = [];
  /** Numbers of the unread mentions of the player on the team's channel. */
  readonly teamAAry: number[] = [];
  /** The last texts that the player has sent. */
  readonly oldLog: string[] = [];

  /** Number for the next mention on the guild's channel. */
  private guildAIT = 1;
  /** Number for the next mention on the team's channel. */
  private teamAIT = 1;
  /** The quick phrases. */
  private quickAry: string[] = [];
  /** The lines by channel. */
  private readonly pools = new Map<number, SChatInfo[]>();

  readonly regMessage = regMessage;
  readonly makeLineText = makeLineText;
  readonly getHeadTitle = getHeadTitle;
  readonly toVipColorName = toVipColorName;

  // Lines

  /** Stores a line, and turns its text into rich text. */
  saveChatData(line: SChatInfo): void {
    if (line.cmdID === OTHER_SYSTEM_CHANNEL) line.cmdID = Chat.CHAT_CHANNEL_SYSTEM;
    if (line.cmdID !== Chat.CHAT_CHANNEL_GM) {
      const isSystem = line.cmdID === Chat.CHAT_CHANNEL_SYSTEM;
      const isFromServer = isSystem || line.isGuildNotice;
      line.message = toMarkup(line.message, { isSystem, isFromServer });
    }
    this.addLine(Chat.CHAT_CHANNEL_ALL, line, Chat.MAX_INFO_HISTORY + EXTRA_LINES);
    if (this.isChatLocking) this.newsAry.push(line);
    else this.clearNewsAry();
    this.countMention(line);
    this.addLine(line.cmdID, line, Chat.MAX_INFO_HISTORY);
  }

  /** Adds a line to a channel. If it then has more than `maxLines`, the oldest lines are removed. */
  private addLine(channel: number, line: SChatInfo, maxLines: number): void {
    const lines = this.getChatList(channel);
    lines.push(line);
    if (lines.length > maxLines) lines.splice(0, lines.length - Chat.MAX_RETAIN);
  }

  /** The lines of a channel, the oldest first. */
  getChatList(channel: number): SChatInfo[] {
    const lines = this.pools.get(channel) ?? [];
    this.pools.set(channel, lines);
    return lines;
  }

  /** The notices of the guild. */
  getGuildChatAry(): SChatInfo[] {
    return this.getChatList(Chat.CHAT_CHANNEL_FACTION).filter(({ isGuildNotice }) => isGuildNotice);
  }

  clearNewsAry(): void {
    this.newsAry = [];
  }

  /** Whether the chat window shows the private channel, and the player writes to this person there. */
  isWhisperingWith(id: number): boolean {
    return this.showChatTab === Chat.CHAT_CHANNEL_PEOPLE && this._pmenuParam.id === id;
  }

  /**
   * Finds a player of this server by his name, among those who have written a line or received a private one. Returns
   * his id.
   */
  findSpeaker(name: string): number | undefined {
    const lines = [...this.pools.values()].flat();
    const isWanted = ({ id, senderName, serverId }: SChatInfo) =>
      id > 0 && senderName === name && serverId < 0;
    return lines.findLast(isWanted)?.id;
  }

  /** Removes the notices and mentions of the guild or team that the player has left. `channel` is its channel. */
  forgetGroup(channel: number): void {
    this.mentionsOn(channel).length = 0;
    const staysKnown = (line: SChatInfo) => !line.isGuildNotice || line.cmdID !== channel;
    for (const [key, lines] of this.pools) this.pools.set(key, lines.filter(staysKnown));
  }

  // Mentions of the player

  /** Numbers of the unread mentions on a channel, the oldest first. */
  mentionsOn(channel: number): number[] {
    if (channel === Chat.CHAT_CHANNEL_FACTION) return this.guildAAry;
    return channel === Chat.CHAT_CHANNEL_TEAM ? this.teamAAry : [];
  }

  hasGuildTabRed(): boolean {
    return this.guildAAry.length > 0;
  }

  hasTeamTabRed(): boolean {
    return this.teamAAry.length > 0;
  }

  /** If a line of the guild or team mentions the player, gives it a number and remembers the mention as unread. */
  private countMention(line: SChatInfo): void {
    const { name } = RoleModel.ins().info;
    if (!name || !isMentioned(name, line.message)) return;
    if (line.cmdID === Chat.CHAT_CHANNEL_FACTION) {
      line.dIdx = this.guildAIT++;
      this.guildAAry.push(line.dIdx);
    }
    if (line.cmdID === Chat.CHAT_CHANNEL_TEAM) {
      line.dIdx = this.teamAIT++;
      this.teamAAry.push(line.dIdx);
    }
  }

  // Rules

  /**
   * Checks whether the player may write on a channel. Returns −1 if he may, otherwise the key of the first condition
   * that he doesn't meet. With `show`, a notice tells him why.
   */
  checkChannelOpen(channel: number, show = true): number {
    for (const [key, row] of Object.entries(ConfigData.ins().ChatOpen)) {
      const refusal = row.chatId === channel ? chatRefusal(row) : '';
      if (!refusal) continue;
      if (show) notices.tip(refusal);
      return Number(key);
    }
    return -1;
  }

  /** Whether lines can link to places on a map. */
  checkMapCanJump(scene: number): boolean {
    const flags = ConfigData.ins().WorldMapInfo[scene]?.flags ?? 0;
    return (flags & NO_LINK) === 0;
  }

  // Texts that the player can use again

  /** The texts on a page of the chat's tools: the last texts of the player on page 1, the quick phrases on others. */
  getQuckMsg(page: number): readonly string[] {
    if (page === HISTORY_PAGE) return this.oldLog;
    this.initQuick();
    return this.quickAry;
  }

  /** Remembers a text that the player has sent. */
  saveOld(text: string): void {
    if (this.oldLog.length >= MAX_HISTORY) this.oldLog.shift();
    this.oldLog.push(text);
  }

  /** Takes the quick phrases from the table if there are none yet. */
  initQuick(): void {
    if (this.quickAry.length > 0) return;
    this.quickAry = (ConfigData.ins().CommonParams[PHRASES]?.Params2 ?? []).map(String);
  }

  /** Replaces a quick phrase. */
  saveEdit(text: string, old: string): void {
    this.initQuick();
    const index = this.quickAry.indexOf(old);
    if (index >= 0) this.quickAry[index] = text;
  }

  /** Replaces all quick phrases. */
  updateServerQuickAry(phrases: readonly string[]): void {
    this.quickAry = [...phrases];
  }
}
