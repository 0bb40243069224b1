import { ConfigData } from '../../core/ConfigData';
import { ItemConst } from '../../core/constants/ItemConst';
import { firstBy } from '../../core/lookups';
import { notices } from '../../core/notices';
import { TimerManager } from '../../core/TimerManager';
import { Lang } from '../../core/texts/Lang';
import { roleHooks } from '../../model/role/roleHooks';
import { QuickSlots } from '../../model/skill/QuickSlots';
import { TeamEvent } from '../../model/team/TeamEvent';
import { BaseService } from '../../net/BaseService';
import { Commands } from '../../net/Commands';
import type { GameByteArray } from '../../net/GameByteArray';
import { escapeMarkup } from '../../toolkit';
import { Chat } from './Chat';
import { ChatEvent } from './ChatEvent';
import { ChatModel } from './ChatModel';
import { muteRules } from './people';
import { escapePlayerText } from './playerText';
import { SChatInfo } from './SChatInfo';

/** The command that sends a message is this number plus the number of the channel. */
const FIRST_COMMAND = 1749;
/** Messages in this channel are never sent. */
const UNUSED_CHANNEL = 6;
/** Milliseconds between the arrival of a message and the event that announces it. */
const ANNOUNCE_MS = 200;

/** Commands with which the server sends a player's message. */
const LINES = [Commands.C1750, Commands.C1751, Commands.C1752, Commands.C1753, Commands.C1757];
/** Commands with which the server refuses a message. */
const ERRORS = [
  Commands.C1758,
  Commands.C1759,
  Commands.C1760,
  Commands.C1761,
  Commands.C1762,
  Commands.C1915,
];
/** The error texts of all these commands are stored under this command. */
const ERROR_COMMAND = 1760;

/** A notice that contains one of these words is about a treasure chest. */
const CHEST_WORDS = ['item10139', '开启稀有材料宝箱'];
/** Notices about the treasure chest that contain one of these words are hidden. */
const HIDDEN_CHEST_WORDS = ['跨服服务器暂未开启', '暂无跨服BOSS', '无法参与跨服BOSS'];
/** Notices that contain the item ids of gold or ingots are hidden. */
const MONEY_IDS = [`${ItemConst.JIN_BI}`, `${ItemConst.YUAN_BAO}`];
/** The type and the beginning of the notice that the player has learned a skill. */
const NEW_SKILL = { type: 19, text: '恭喜您学会技能' };

const hasAny = (text: string, words: readonly string[]) => words.some((word) => text.includes(word));

/** Sends the player's messages, and stores the messages and notices that the server sends. */
export class ChatService extends BaseService {
  constructor() {
    super();
    for (const command of LINES) this.regNetMsg(command, this.onLine);
    for (const command of ERRORS) this.regNetMsg(command, this.onError);
    this.regNetMsg(Commands.C1755, this.onSystemLine);
    this.regNetMsg(Commands.C1756, this.onMarquee);
    this.regNetMsg(Commands.C1764, this.onGuildNotice);
    this.regNetMsg(Commands.C1765, this.onNotice);
    this.regNetMsg(Commands.C1766, this.onAnnouncement);
    this.regNetMsg(Commands.C1767, this.onCrossServerLine);
    this.regNetMsg(Commands.C1768, this.onTeamInvitation);
    this.regNetMsg(Commands.C1790, this.onBroadcast);
    roleHooks.leftGuild.add(() => this.forgetGroup(Chat.CHAT_CHANNEL_FACTION));
    this.observe(TeamEvent.QUITTHETEAM, () => this.forgetGroup(Chat.CHAT_CHANNEL_TEAM));
  }

  /**
   * Sends a message to a channel. For a pat (a friendly tap on another player), the text is empty and `extra` is that
   * player's id.
   */
  sendPublicChat(channel: number, text: string, extra = 0): void {
    if (channel === UNUSED_CHANNEL) return;
    const bytes = this.getBytes().writeUTFString(text);
    if (extra !== 0) bytes.writeInt32(extra);
    this.sendToServer(FIRST_COMMAND + channel, bytes);
  }

  sendPrivateChat(target: number, text: string): void {
    this.sendToServer(Commands.C1757, this.getBytes().writeUint32(target).writeUTFString(text));
  }

  /** Reports a player. */
  sendLaren(role: number): void {
    this.sendToServer(Commands.C1220, this.getBytes().writeUint32(role));
  }

  /** Adds a message to the system channel. Only the own player sees it. */
  addSystemLine(text: string): void {
    this.storeText(Chat.CHAT_CHANNEL_SYSTEM, text);
  }

  /**
   * Deletes the notices and mentions of a guild or team after the player has left it. `channel` is the guild's or the
   * team's channel.
   */
  private forgetGroup(channel: number): void {
    ChatModel.ins().forgetGroup(channel);
    this.announce('', channel);
  }

  /**
   * Stores a message, and announces it a moment later. `text` is passed to the event, and only needed for notices of
   * the guild.
   */
  private store(line: SChatInfo, text = ''): void {
    ChatModel.ins().saveChatData(line);
    const { cmdID } = line;
    // With `false`, the timers of earlier messages continue.
    TimerManager.once(ANNOUNCE_MS, this, this.announce, [text, cmdID], false);
  }

  private storeText(channel: number, message: string, more: Partial<SChatInfo> = {}): void {
    this.store(Object.assign(SChatInfo.getInfo(), { cmdID: channel, message }, more));
  }

  private announce(text: string, channel: number): void {
    this.notify(ChatEvent.UpdateChatData, text, channel);
  }

  private onLine(command: number, payload: GameByteArray): void {
    const isPrivate = command === Commands.C1757;
    const line = SChatInfo.getInfo();
    line.cmdID = command - FIRST_COMMAND;
    if (isPrivate) line.sendId = payload.readUint32();
    line.id = payload.readUint32();
    if (muteRules.some((isMuted) => isMuted(line.id))) {
      line.recycle();
      return;
    }
    readWriter(line, payload);
    if (isPrivate) {
      const online = payload.readByte();
      const onlineTime = payload.readUint32();
      this.notify(ChatEvent.PRIVATE_LINE, { line, online, onlineTime });
    } else if (payload.bytesAvailable > 0) {
      // Only the message about a pat (a friendly tap on another player) has these two fields.
      line.tickleId = payload.readUint32();
      line.tickleName = payload.readUTFString();
    }
    this.store(line);
  }

  private onCrossServerLine(_command: number, payload: GameByteArray): void {
    const serverId = payload.readUint32();
    const id = payload.readUint32();
    const vip = payload.readUint32();
    // The client doesn't need this number.
    payload.readUint32();
    const senderName = payload.readUTFString();
    const message = escapePlayerText(payload.readUTFString());
    this.storeText(Chat.CHAT_CHANNEL_SPANBATTLE, message, { serverId, id, vip, senderName });
  }

  /** A player looks for members for his team. */
  private onTeamInvitation(_command: number, payload: GameByteArray): void {
    const channel = payload.readInt32();
    const id = payload.readInt32();
    const senderName = payload.readUTFString();
    const vip = payload.readInt32();
    const team = payload.readInt32();
    const type = payload.readInt32();
    const goal = firstBy(ConfigData.ins().TeamCfg, { type })?.name ?? '';
    const name = escapeMarkup(senderName);
    const message = Lang.get('team_recruit_tips', name, goal, id, name, type, team);
    this.storeText(channel, message, { id, senderName, vip });
  }

  private onError(_command: number, payload: GameByteArray): void {
    const code = payload.readByte();
    this.notify(ChatEvent.GetChatError, code);
    this.showCmdError(ERROR_COMMAND, code);
  }

  private onSystemLine(_command: number, payload: GameByteArray): void {
    this.addSystemLine(payload.readUTFString());
  }

  private onMarquee(_command: number, payload: GameByteArray): void {
    notices.marquee(payload.readUTFString());
  }

  private onGuildNotice(_command: number, payload: GameByteArray): void {
    const message = escapePlayerText(payload.readUTFString());
    if (!message) return;
    const line = { cmdID: Chat.CHAT_CHANNEL_FACTION, message, userType: 2, isGuildNotice: true };
    this.store(Object.assign(SChatInfo.getInfo(), line), message);
  }

  /** Shows a notice, unless it is one of the hidden kinds. */
  private onNotice(_command: number, payload: GameByteArray): void {
    const type = payload.readByte();
    const text = payload.readUTFString();
    if (hasAny(text, CHEST_WORDS)) {
      if (!hasAny(text, HIDDEN_CHEST_WORDS)) notices.message(text, type);
      return;
    }
    const isNewSkill = type === NEW_SKILL.type && text.includes(NEW_SKILL.text);
    if (isNewSkill && hasFreeSkillSlot()) return;
    if (!hasAny(text, MONEY_IDS)) notices.message(text.replace('#@1', ''), type);
  }

  private onAnnouncement(_command: number, payload: GameByteArray): void {
    const text = payload.readUTFString();
    if (!text) return;
    this.addSystemLine(text);
    notices.marquee(text);
  }

  /** Starts or stops a text that runs across the screen again and again. */
  private onBroadcast(_command: number, payload: GameByteArray): void {
    const entry = payload.readUint32();
    const action = payload.readUint32();
    notices.broadcast(entry, action);
  }
}

/** Reads the text of a message, and the data about its writer. */
function readWriter(line: SChatInfo, payload: GameByteArray): void {
  line.senderName = payload.readUTFString();
  line.job = payload.readByte();
  line.senderSex = payload.readByte();
  line.userType = payload.readByte();
  line.message = escapePlayerText(payload.readUTFString());
  line.vip = payload.readByte();
  line.guildName = payload.readUTFString();
  line.guildPost = payload.readByte();
  line.senderLevel = payload.readUint16();
}

/** Whether the skill bar has an empty slot. */
const hasFreeSkillSlot = () =>
  QuickSlots.ins()
    .getQuickListsInUI()
    .some(({ data }) => data === 0);
