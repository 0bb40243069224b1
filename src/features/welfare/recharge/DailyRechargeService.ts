import { DailyRechargeEvent } from '../../../core/events/DailyRechargeEvent';
import { KaiFuEvent } from '../../../core/events/KaiFuEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { ActivityModel } from '../../../model/day/ActivityModel';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';
import { DailyRechargeModel } from './DailyRechargeModel';
import { TimeLimitRechargeModel } from './TimeLimitRechargeModel';

/** Takes the rewards for recharging today, and on many days. */
export class DailyRechargeService extends BaseService {
  private readonly claims = this.question<number>(Commands.C2569, 'oncePerSubject');

  constructor() {
    super();
    this.regOnce(Commands.C2801);
    this.regNetMsg(Commands.C2568, this.onState);
    this.regNetMsg(Commands.C2569, (_command, payload) => this.onClaimed(payload.readByte() !== 0));
    this.regNetMsg(Commands.C2513, (_command, payload) => {
      TimeLimitRechargeModel.ins().setTime(payload.readInt32());
      this.notify(operationEvents.UPDATE_ACTIVITY_ICON);
    });
    this.regNetMsg(Commands.C2801, () => this.askForRewards());
  }

  askForRewards(): void {
    this.sendToServer(Commands.C2568);
  }

  /** Takes a reward of today. */
  claimToday(id: number): void {
    this.sendToServer(this.claims, this.getBytes().writeInt32(id), id);
  }

  /** Takes a reward for many days. */
  claimForDays(id: number): void {
    this.sendToServer(Commands.C2801, this.getBytes().writeInt32(id));
  }

  private onState(_command: number, payload: GameByteArray): void {
    const read = () => (payload.bytesAvailable >= 4 ? payload.readInt32() : 0);
    const model = DailyRechargeModel.ins();
    model.setFlag(read());
    ActivityModel.ins().setTodayMonryNum(read());
    model.setDays(read(), read());
    this.tell();
  }

  private onClaimed(isGiven: boolean): void {
    const id = this.claims.answeredSubject;
    if (!isGiven) return;
    if (id === undefined) {
      // Unasked, it doesn't say which.
      this.askForRewards();
      return;
    }
    DailyRechargeModel.ins().markTaken(id);
    this.notify(DailyRechargeEvent.SHOW_ANI, id);
    this.tell();
  }

  private tell(): void {
    this.notify(DailyRechargeEvent.GET_DAILY_RECHARGE_DATA);
    this.notify(KaiFuEvent.UP_DAY_RECHARGE_INFO);
    this.notify(KaiFuEvent.KAI_FU_RED);
    this.notify(operationEvents.ACTIVITY_RED_UPDATE);
  }
}
