import { ConfigData } from '../../core/ConfigData';
import { notices } from '../../core/notices';
import { TimerManager } from '../../core/TimerManager';
import { filledUnitsText } from '../../core/texts/times';
import { ZelLang } from '../../core/texts/ZelLang';
import { RoleModel } from '../../model/role/RoleModel';
import { ChatFilter } from './ChatFilter';
import { ChatModel, chatRefusal } from './ChatModel';

const SECOND = 1000;

/** Where and how often the player may speak. */
export class SendRules {
  readonly CD_GAP = 600_000;
  /** Seconds before each channel takes another line. */
  readonly chatIntervalTimes = new Map<number, number>();
  private readonly filter = new ChatFilter();
  private isCounting = false;

  /** `onTick` hears when a channel closes, and of each second until it is open again. */
  constructor(private readonly onTick: () => void) {}

  /** Tells why nothing can be said now. A line that goes out closes the channel for a while. */
  checkChatInterval(channel: number, testsOnly = false): boolean {
    const rows = Object.values(ConfigData.ins().ChatOpen).filter(({ chatId }) => chatId === channel);
    const left = this.chatIntervalTimes.get(channel) ?? 0;
    const refusal = rows
      .map((row) => chatRefusal(row) || (left > 0 ? `${left}${row.intervalTip}` : ''))
      .find((text) => text !== '');
    if (refusal) notices.tip(refusal);
    if (refusal || rows.length === 0) return false;
    if (testsOnly) return true;
    this.chatIntervalTimes.set(channel, Math.max(...rows.map(({ intervalTime }) => intervalTime)));
    this.onTick();
    this.resume();
    return true;
  }

  resume(): void {
    if (this.isCounting || !this.isWaiting) return;
    this.isCounting = true;
    TimerManager.loop(SECOND, this, this.tick);
  }

  pause(): void {
    this.isCounting = false;
    TimerManager.clear(this, this.tick);
  }

  /** Who advertises on the world channel is silenced there. @returns what to tell the player, if anything. */
  refuseInWorld(text: string): string {
    const model = ChatModel.ins();
    const now = Date.now();
    const gone = now - model.lastCd;
    if (model.lastCd > 0 && gone < this.CD_GAP)
      return ZelLang.getLang('chat_cd_rest', filledUnitsText((this.CD_GAP - gone) / SECOND));
    model.lastCd = 0;
    if (RoleModel.ins().info.viplevel > 0 || !this.filter.isRuvoMessage(text, true)) return '';
    model.lastCd = now;
    return ZelLang.getLang('chat_cd', this.CD_GAP / 60_000);
  }

  private get isWaiting(): boolean {
    return [...this.chatIntervalTimes.values()].some((left) => left > 0);
  }

  private tick(turns = 1): void {
    for (const [channel, left] of this.chatIntervalTimes)
      this.chatIntervalTimes.set(channel, Math.max(left - turns, 0));
    if (!this.isWaiting) this.pause();
    this.onTick();
  }
}
