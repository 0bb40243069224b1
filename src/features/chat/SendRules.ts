import { ConfigData } from '../../core/ConfigData';
import { notices } from '../../core/notices';
import { TimerManager } from '../../core/TimerManager';
import { filledUnitsText } from '../../core/texts/times';
import { ZelLang } from '../../core/texts/ZelLang';
import { RoleModel } from '../../model/role/RoleModel';
import { ChatFilter } from './ChatFilter';
import { ChatModel, chatRefusal } from './ChatModel';

const SECOND_MS = 1000;
const MINUTE_MS = 60_000;

/** Decides whether the player may send a message now. After each message, he must wait some seconds. */
export class SendRules {
  /** After an advertisement, the player can't write in the world channel for this time, in milliseconds. */
  readonly CD_GAP = 600_000;
  /** For each channel, the seconds until the player may send the next message. */
  readonly chatIntervalTimes = new Map<number, number>();
  private readonly filter = new ChatFilter();
  private isCounting = false;

  /** `onTick` is called after each sent message, and then once a second until the player may write again. */
  constructor(private readonly onTick: () => void) {}

  /**
   * Whether the player may send a message to a channel now. If the channel has several rows in the table, one of them
   * must allow it. If none does, a notice says why. If he may send it, this also starts the waiting time for his next
   * message, unless `testsOnly` is true.
   */
  checkChatInterval(channel: number, testsOnly = false): boolean {
    const rows = Object.values(ConfigData.ins().ChatOpen).filter(({ chatId }) => chatId === channel);
    if (rows.length === 0) return false;
    const allowing = rows.find((row) => chatRefusal(row) === '');
    if (!allowing) {
      notices.tip(chatRefusal(rows[0]));
      return false;
    }
    const secondsLeft = this.chatIntervalTimes.get(channel) ?? 0;
    if (secondsLeft > 0) {
      notices.tip(`${secondsLeft}${allowing.intervalTip}`);
      return false;
    }
    if (!testsOnly) this.startInterval(channel, allowing.intervalTime);
    return true;
  }

  private startInterval(channel: number, seconds: number): void {
    this.chatIntervalTimes.set(channel, seconds);
    this.onTick();
    this.resume();
  }

  /** Continues the waiting times after `pause` has stopped them. */
  resume(): void {
    if (this.isCounting || !this.hasCountdown) return;
    this.isCounting = true;
    TimerManager.loop(SECOND_MS, this, this.tick);
  }

  pause(): void {
    this.isCounting = false;
    TimerManager.clear(this, this.tick);
  }

  /**
   * If a message for the world channel is an advertisement, blocks the player there for some minutes. Returns a text
   * that says so, also for later messages during this time. Returns '' if the message may be sent.
   */
  silenceAdvertiser(text: string): string {
    const model = ChatModel.ins();
    const now = Date.now();
    const silencedFor = now - model.lastCd;
    if (model.lastCd > 0 && silencedFor < this.CD_GAP)
      return ZelLang.getLang('chat_cd_rest', filledUnitsText((this.CD_GAP - silencedFor) / SECOND_MS));
    model.lastCd = 0;
    const isVip = RoleModel.ins().info.viplevel > 0;
    if (isVip || !this.filter.isRuvoMessage(text, true)) return '';
    model.lastCd = now;
    return ZelLang.getLang('chat_cd', this.CD_GAP / MINUTE_MS);
  }

  private get hasCountdown(): boolean {
    return [...this.chatIntervalTimes.values()].some((seconds) => seconds > 0);
  }

  private tick(turns = 1): void {
    for (const [channel, seconds] of this.chatIntervalTimes)
      this.chatIntervalTimes.set(channel, Math.max(seconds - turns, 0));
    if (!this.hasCountdown) this.pause();
    this.onTick();
  }
}
