import { ConfigData } from '../../core/ConfigData';
import { GOperation } from '../../core/GOperation';
import { TimerManager } from '../../core/TimerManager';
import { Utils } from '../../core/Utils';
import { ZelLang } from '../../core/ZelLang';
import { RoleModel } from '../../model/role/RoleModel';
import { ChatFilter } from './ChatFilter';
import { chatRefusal } from './ChatModel';

const SECOND = 1000;

/** Where and how often the player may speak. */
export class SendRules {
  readonly CD_GAP = 600_000;
  /** Seconds before each channel takes another line. */
  readonly chatIntervalTimes = new Map<number, number>();
  private readonly filter = new ChatFilter();
  /** When the world channel was closed to the player; 0 for open. */
  private lastCd = 0;

  /** `onTick` hears each second that passes while a channel is closed. */
  constructor(private readonly onTick: () => void) {}

  /** Tells why nothing can be said now. A line that goes out closes the channel for a while. */
  checkChatInterval(channel: number, testsOnly = false): boolean {
    let isAllowed = false;
    for (const row of Object.values(ConfigData.ins.ChatOpen)) {
      if (row.chatId !== channel) continue;
      const left = this.chatIntervalTimes.get(channel) ?? 0;
      const refusal = chatRefusal(row) || (left > 0 ? `${left}${row.intervalTip}` : '');
      if (refusal) {
        GOperation.showErrorMsg(refusal);
        continue;
      }
      isAllowed = true;
      if (testsOnly) continue;
      this.chatIntervalTimes.set(channel, row.intervalTime);
      this.resume();
    }
    return isAllowed;
  }

  resume(): void {
    if ([...this.chatIntervalTimes.values()].some((left) => left > 0))
      TimerManager.loop(SECOND, this, this.tick, [], false);
  }

  pause(): void {
    TimerManager.clear(this, this.tick);
  }

  /** Who advertises on the world channel is silenced there. @returns what to tell the player, if anything. */
  refuseInWorld(text: string): string {
    const now = Utils.getTimerms();
    const gone = now - this.lastCd;
    if (this.lastCd > 0 && gone < this.CD_GAP)
      return ZelLang.getLang('chat_cd_rest', GOperation.getFormatTime((this.CD_GAP - gone) / SECOND));
    this.lastCd = 0;
    if (RoleModel.ins().info.viplevel > 0 || !this.filter.isRuvoMessage(text, true)) return '';
    this.lastCd = now;
    return ZelLang.getLang('chat_cd', this.CD_GAP / 60_000);
  }

  private tick(): void {
    for (const [channel, left] of this.chatIntervalTimes)
      this.chatIntervalTimes.set(channel, Math.max(left - 1, 0));
    if (![...this.chatIntervalTimes.values()].some((left) => left > 0)) this.pause();
    this.onTick();
  }
}
