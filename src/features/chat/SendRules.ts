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

/** Decides whether the player may send a line now. He must wait some seconds after each line. */
export class SendRules {
  /** Milliseconds for which a player can't write on the world channel after an advertisement. */
  readonly CD_GAP = 600_000;
  /** Seconds until the player may send the next line, by channel. */
  readonly chatIntervalTimes = new Map<number, number>();
  private readonly filter = new ChatFilter();
  private isCounting = false;

  /** `onTick` is called after each line that is sent, and then every second until the player may write again. */
  constructor(private readonly onTick: () => void) {}

  /**
   * Returns whether the player may send a line on a channel. If not, a notice tells him why. If he may, the time until
   * his next line starts, unless `testsOnly` is set.
   */
  checkChatInterval(channel: number, testsOnly = false): boolean {
    const rows = Object.values(ConfigData.ins().ChatOpen).filter(({ chatId }) => chatId === channel);
    if (rows.length === 0) return false;
    const secondsLeft = this.chatIntervalTimes.get(channel) ?? 0;
    for (const row of rows) {
      const waitText = secondsLeft > 0 ? `${secondsLeft}${row.intervalTip}` : '';
      const refusal = chatRefusal(row) || waitText;
      if (!refusal) continue;
      notices.tip(refusal);
      return false;
    }
    if (!testsOnly) this.startInterval(channel, Math.max(...rows.map(({ intervalTime }) => intervalTime)));
    return true;
  }

  private startInterval(channel: number, seconds: number): void {
    this.chatIntervalTimes.set(channel, seconds);
    this.onTick();
    this.resume();
  }

  /** Continues the countdowns that `pause` has stopped. */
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
   * Checks a line for the world channel. If it is an advertisement, the player is silenced there for some minutes.
   * Returns the text that tells him so, also for each line that he tries to send during this time; '' if the line may be
   * sent.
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
