import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { notices } from '../../core/notices';
import { RoleModel } from '../../model/role/RoleModel';
import { Chat } from './Chat';
import {
  getHeadTitle,
  type LineKind,
  makeLineText,
  regMessage,
  toMarkup,
  toVipColorName,
} from './chatMarkup';
import { isMentioned } from './playerText';
import type { SChatInfo } from './SChatInfo';

/** A row of the table with the rules for writing in each channel. */
interface ChatOpenRow {
  /** The channel to which the rule applies. */
  chatId: number;
  /** What the player must have to write, for example a level or a guild. See `Need`. */
  other: number;
  /** The level that the player must have, if `other` is `Need.level`. */
  openLevel: number;
  /** The notice for players who aren't allowed to write. */
  failTip: string;
  /** Seconds that a player must wait between two messages. */
  intervalTime: number;
  /** The notice for players who must wait. The number of seconds stands before it. */
  intervalTip: string;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    ChatOpen: Table<ChatOpenRow>;
  }
}

const Need = { level: 1, guild: 2, team: 3 } as const;

/** The list with the messages of all channels may be longer than a single channel by this number. */
const EXTRA_LINES = 4;
/** How many of the player's last texts are stored. */
const MAX_HISTORY = 5;
/** The page with the player's last texts, in the window with emojis and items. */
const HISTORY_PAGE = 1;
/** Row of `CommonParams` with the ready-made phrases that new players have. */
const PHRASES = 81;
/** Bit in a map's `flags`. If it is set, chat messages can't contain links to places on the map. */
const NO_LINK = 1 << 6;
/** Some servers send system messages on this channel. */
const OTHER_SYSTEM_CHANNEL = 7;

/** Whether a player or the server has written a message. */
function kindOf({ cmdID, isGuildNotice }: SChatInfo): LineKind {
  if (cmdID === Chat.CHAT_CHANNEL_SYSTEM) return 'system';
  return isGuildNotice ? 'guildNotice' : 'player';
}

/** Says why the player isn't allowed to write in a channel. Returns '' if this rule allows it. */
export function chatRefusal({ other, openLevel, failTip }: ChatOpenRow): string {
  const { level, guildid, groupid } = RoleModel.ins().info;
  if (other === Need.level && openLevel > level) return `${openLevel}${failTip}`;
  const isMissing = (other === Need.guild && guildid <= 0) || (other === Need.team && groupid <= 0);
  return isMissing ? failTip : '';
}

/** Stores the chat messages, the unread mentions of the own player, and the texts that he can use again. */
export class ChatModel extends BaseClass {
  /** The channel that the chat window showed last. The main window shows the latest messages of this channel. */
  showChatTab = Chat.CHAT_CHANNEL_ALL as number;
  /** The player to whom private messages in the chat window are sent; id 0 for none. */
  _pmenuParam = { id: 0, name: '' };
  /** Whether the player has scrolled up to read older messages. New messages don't move the list then. */
  isChatLocking = false;
  /** The messages that have arrived while the player was reading older ones. */
  newsAry: SChatInfo[] = [];
  /**
   * When the player was last blocked from the world channel because of advertising, in milliseconds since 1970; 0 if
   * he isn't blocked.
   */
  lastCd = 0;
  /** Numbers of the messages in the guild's channel that mention the player, and that he hasn't read yet. */
  readonly guildAAry: number[] = [];
  /** Numbers of the messages in the team's channel that mention the player, and that he hasn't read yet. */
  readonly teamAAry: number[] = [];
  /** The last texts that the player has sent, oldest first. */
  readonly oldLog: string[] = [];

  /** The number that the next mention in the guild's channel gets. */
  private guildAIT = 1;
  /** The number that the next mention in the team's channel gets. */
  private teamAIT = 1;
  /** Ready-made phrases, which the player can change. */
  private quickAry: string[] = [];
  /** The messages of each channel. */
  private readonly pools = new Map<number, SChatInfo[]>();

  readonly regMessage = regMessage;
  readonly makeLineText = makeLineText;
  readonly getHeadTitle = getHeadTitle;
  readonly toVipColorName = toVipColorName;

  /** Stores a message, and converts its text for the screen. */
  saveChatData(line: SChatInfo): void {
    if (line.cmdID === OTHER_SYSTEM_CHANNEL) line.cmdID = Chat.CHAT_CHANNEL_SYSTEM;
    if (line.cmdID !== Chat.CHAT_CHANNEL_GM) line.message = toMarkup(line.message, kindOf(line));
    this.addLine(Chat.CHAT_CHANNEL_ALL, line, Chat.MAX_INFO_HISTORY + EXTRA_LINES);
    if (this.isChatLocking) this.newsAry.push(line);
    else this.clearNewsAry();
    this.countMention(line);
    this.addLine(line.cmdID, line, Chat.MAX_INFO_HISTORY);
  }

  /**
   * Adds a message to a channel. If the channel has more than `maxLines` messages then, the oldest ones are deleted.
   */
  private addLine(channel: number, line: SChatInfo, maxLines: number): void {
    const lines = this.getChatList(channel);
    lines.push(line);
    if (lines.length > maxLines) lines.splice(0, lines.length - Chat.MAX_RETAIN);
  }

  /** The messages of a channel, oldest first. */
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

  /** Whether the chat window is open for private messages to this player. */
  isWhisperingWith(id: number): boolean {
    return this.showChatTab === Chat.CHAT_CHANNEL_PEOPLE && this._pmenuParam.id === id;
  }

  /** Finds the id of a player by his name, among the players of this server who have written or received a message. */
  findSpeaker(name: string): number | undefined {
    const lines = [...this.pools.values()].flat();
    const isWanted = ({ id, senderName, serverId }: SChatInfo) =>
      id > 0 && senderName === name && serverId < 0;
    return lines.findLast(isWanted)?.id;
  }

  /**
   * Deletes the notices and mentions of a guild or team after the player has left it. `channel` is the guild's or the
   * team's channel.
   */
  forgetGroup(channel: number): void {
    this.mentionsOn(channel).length = 0;
    const staysKnown = (line: SChatInfo) => !line.isGuildNotice || line.cmdID !== channel;
    for (const [key, lines] of this.pools) this.pools.set(key, lines.filter(staysKnown));
  }

  /** Numbers of the unread messages in a channel that mention the player, oldest first. */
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

  /** If a message of the guild or team mentions the player, gives it a number and stores that as unread. */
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

  /**
   * Whether the player may write in a channel. Returns −1 if he may. Otherwise returns the key of the rule that
   * forbids it, and shows a notice if `show` is true.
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

  /** Whether chat messages can contain links to places on this map. */
  checkMapCanJump(scene: number): boolean {
    const flags = ConfigData.ins().WorldMapInfo[scene]?.flags ?? 0;
    return (flags & NO_LINK) === 0;
  }

  /**
   * Texts that the player can use again: on page 1 the last ones that he has sent, on other pages ready-made phrases.
   */
  getQuckMsg(page: number): readonly string[] {
    if (page === HISTORY_PAGE) return this.oldLog;
    this.initQuick();
    return this.quickAry;
  }

  /** Stores a text that the player has sent, so that he can use it again. */
  saveOld(text: string): void {
    if (this.oldLog.length >= MAX_HISTORY) this.oldLog.shift();
    this.oldLog.push(text);
  }

  /** If there are no ready-made phrases yet, reads them from the table. */
  initQuick(): void {
    if (this.quickAry.length > 0) return;
    this.quickAry = (ConfigData.ins().CommonParams[PHRASES]?.Params2 ?? []).map(String);
  }

  /** Replaces one of the ready-made phrases with the player's own text. */
  saveEdit(text: string, old: string): void {
    this.initQuick();
    const index = this.quickAry.indexOf(old);
    if (index >= 0) this.quickAry[index] = text;
  }

  /** Replaces all ready-made phrases with those that the server has stored for the player. */
  updateServerQuickAry(phrases: readonly string[]): void {
    this.quickAry = [...phrases];
  }
}
