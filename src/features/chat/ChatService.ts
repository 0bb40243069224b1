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
import { tameTags } from './chatMarkup';
import { unheard } from './people';
import { SChatInfo } from './SChatInfo';

/** Each channel has a command of its own, from here on. */
const FIRST_COMMAND = 1749;
const SILENT_CHANNEL = 6;
const ANNOUNCE_MS = 200;

const LINES = [Commands.C1750, Commands.C1751, Commands.C1752, Commands.C1753, Commands.C1757];
const ERRORS = [
  Commands.C1758,
  Commands.C1759,
  Commands.C1760,
  Commands.C1761,
  Commands.C1762,
  Commands.C1915,
];
/** Whatever refused a line: its text is one of this command's. */
const ERROR_COMMAND = 1760;

/** Floating notices that are told whatever they hold, unless they speak of these. */
const CHEST = ['item10139', '开启稀有材料宝箱'];
const CHEST_SILENT = ['跨服服务器暂未开启', '暂无跨服BOSS', '无法参与跨服BOSS'];
const MONEY = [`${ItemConst.JIN_BI}`, `${ItemConst.YUAN_BAO}`];
const LEARNED = { type: 19, text: '恭喜您学会技能' };

/** Sends the player's lines and hears those of everybody. */
export class ChatService extends BaseService {
  constructor() {
    super();
    for (const command of LINES) this.regNetMsg(command, this.onLine);
    for (const command of ERRORS) this.regNetMsg(command, this.onError);
    this.regNetMsg(Commands.C1755, this.onSystem);
    this.regNetMsg(Commands.C1756, (_command, payload) => notices.marquee(payload.readUTFString()));
    this.regNetMsg(Commands.C1764, this.onGuildNotice);
    this.regNetMsg(Commands.C1765, this.onNotice);
    this.regNetMsg(Commands.C1766, this.onAnnouncement);
    this.regNetMsg(Commands.C1767, this.onCrossLine);
    this.regNetMsg(Commands.C1768, this.onRecruit);
    this.regNetMsg(Commands.C1790, (_command, payload) =>
      notices.broadcast(payload.readUint32(), payload.readUint32()),
    );
    roleHooks.leftGuild.add(() => this.leave(Chat.CHAT_CHANNEL_FACTION));
    this.observe(TeamEvent.QUITTHETEAM, () => this.leave(Chat.CHAT_CHANNEL_TEAM));
  }

  sendPublicChat(channel: number, text: string, extra = 0): void {
    if (channel === SILENT_CHANNEL) return;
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

  private leave(channel: number): void {
    ChatModel.ins().leave(channel);
    this.announce('', channel);
  }

  private store(line: SChatInfo, text = ''): void {
    ChatModel.ins().saveChatData(line);
    const { cmdID } = line;
    TimerManager.once(ANNOUNCE_MS, this, this.announce, [text, cmdID], false);
  }

  private announce(text: string, channel: number): void {
    this.notify(ChatEvent.UpdateChatData, text, channel);
  }

  private onLine(command: number, payload: GameByteArray): void {
    const line = SChatInfo.getInfo();
    const isPrivate = command === Commands.C1757;
    line.cmdID = command - FIRST_COMMAND;
    if (isPrivate) line.sendId = payload.readUint32();
    line.id = payload.readUint32();
    if (unheard.some((isUnheard) => isUnheard(line.id))) {
      line.recycle();
      return;
    }
    line.senderName = payload.readUTFString();
    line.job = payload.readByte();
    line.senderSex = payload.readByte();
    line.userType = payload.readByte();
    line.message = tameTags(payload.readUTFString());
    line.vip = payload.readByte();
    line.guildName = payload.readUTFString();
    line.guildPost = payload.readByte();
    line.senderLevel = payload.readUint16();
    // Whoever was patted stands at the end of a line without words.
    if (!isPrivate && payload.bytesAvailable > 0)
      Object.assign(line, { tickleId: payload.readUint32(), tickleName: payload.readUTFString() });
    if (isPrivate) {
      const [online, onlineTime] = [payload.readByte(), payload.readUint32()];
      this.notify(ChatEvent.PRIVATE_LINE, { line, online, onlineTime });
    }
    this.store(line);
  }

  /** Puts a text of the game's own into the system channel. */
  tellSystem(text: string): void {
    this.storeText(Chat.CHAT_CHANNEL_SYSTEM, text);
  }

  private onSystem(_command: number, payload: GameByteArray): void {
    this.tellSystem(payload.readUTFString());
  }

  private storeText(channel: number, message: string, more: Partial<SChatInfo> = {}): void {
    this.store(Object.assign(SChatInfo.getInfo(), { cmdID: channel, message }, more));
  }

  private onGuildNotice(_command: number, payload: GameByteArray): void {
    const message = tameTags(payload.readUTFString());
    if (!message) return;
    const line = { cmdID: Chat.CHAT_CHANNEL_FACTION, message, userType: 2, isGuildNotice: true };
    this.store(Object.assign(SChatInfo.getInfo(), line), message);
  }

  /** A text that floats over the game. */
  private onNotice(_command: number, payload: GameByteArray): void {
    const [type, text] = [payload.readByte(), payload.readUTFString()];
    const speaksOf = (words: readonly string[]) => words.some((word) => text.includes(word));
    if (speaksOf(CHEST)) {
      if (!speaksOf(CHEST_SILENT)) notices.message(text, type);
      return;
    }
    const isLearned = type === LEARNED.type && text.includes(LEARNED.text);
    const slots = isLearned ? QuickSlots.ins().getQuickListsInUI() : [];
    if (slots.some(({ data }) => data === 0)) return;
    if (!speaksOf(MONEY)) notices.message(text.replace('#@1', ''), type);
  }

  private onAnnouncement(_command: number, payload: GameByteArray): void {
    const text = payload.readUTFString();
    if (!text) return;
    this.tellSystem(text);
    notices.marquee(text);
  }

  private onCrossLine(_command: number, payload: GameByteArray): void {
    const [serverId, id, vip] = [payload.readUint32(), payload.readUint32(), payload.readUint32()];
    payload.readUint32();
    const senderName = payload.readUTFString();
    const message = tameTags(payload.readUTFString());
    this.storeText(Chat.CHAT_CHANNEL_SPANBATTLE, message, { serverId, id, vip, senderName });
  }

  private onRecruit(_command: number, payload: GameByteArray): void {
    const [channel, id] = [payload.readInt32(), payload.readInt32()];
    const senderName = payload.readUTFString();
    const [vip, team, type] = [payload.readInt32(), payload.readInt32(), payload.readInt32()];
    const goal = firstBy(ConfigData.ins().TeamCfg, { type })?.name ?? '';
    const name = escapeMarkup(senderName);
    const params = [name, goal, id, name, type, team];
    this.storeText(channel, Lang.get('team_recruit_tips', ...params), {
      id,
      senderName,
      vip,
    });
  }

  private onError(_command: number, payload: GameByteArray): void {
    const code = payload.readByte();
    this.notify(ChatEvent.GetChatError, code);
    this.showCmdError(ERROR_COMMAND, code);
  }
}
