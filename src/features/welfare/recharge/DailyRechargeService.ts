import { DailyRechargeEvent } from '../../../core/events/DailyRechargeEvent';
import { KaiFuEvent } from '../../../core/events/KaiFuEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { ActivityModel } from '../../../model/day/ActivityModel';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';
import { DailyRechargeModel } from './DailyRechargeModel';
import { TimeLimitRechargeModel } from './TimeLimitRechargeModel';

/** Sends the requests for the rewards that players get for their payments (recharges). */
export class DailyRechargeService extends BaseService {
  /**
   * Claims of today's rewards that the server hasn't answered yet. Each one is identified by the reward's id, because
   * the answer doesn't contain it.
   */
  private readonly claims = this.question<number>(Commands.C2569, 'oncePerSubject');

  constructor() {
    super();
    this.regOnce(Commands.C2801);
    this.regNetMsg(Commands.C2568, this.onRewards);
    this.regNetMsg(Commands.C2569, this.onClaimed);
    this.regNetMsg(Commands.C2513, this.onTimeLimitOffer);
    this.regNetMsg(Commands.C2801, () => this.askForRewards());
  }

  askForRewards(): void {
    this.sendToServer(Commands.C2568);
  }

  /** Claims one of today's rewards. */
  claimToday(id: number): void {
    this.sendToServer(this.claims, this.getBytes().writeInt32(id), id);
  }

  /** Claims a reward for the number of days on which the player has paid. */
  claimForDays(id: number): void {
    this.sendToServer(Commands.C2801, this.getBytes().writeInt32(id));
  }

  private onRewards(_command: number, payload: GameByteArray): void {
    // The server may leave out the last numbers. They count as 0.
    const read = () => (payload.bytesAvailable >= 4 ? payload.readInt32() : 0);
    const claimedToday = read();
    const moneyToday = read();
    const rechargeDays = read();
    const claimedForDays = read();
    const model = DailyRechargeModel.ins();
    model.setFlag(claimedToday);
    ActivityModel.ins().setTodayMonryNum(moneyToday);
    model.setDays(rechargeDays, claimedForDays);
    this.notifyChange();
  }

  private onClaimed(_command: number, payload: GameByteArray): void {
    const isGranted = payload.readByte() !== 0;
    const id = this.claims.answeredSubject;
    if (!isGranted) return;
    if (id === undefined) {
      // The request has expired, so it is unknown which reward was claimed. Ask for the state of all rewards.
      this.askForRewards();
      return;
    }
    DailyRechargeModel.ins().markClaimed(id);
    this.notify(DailyRechargeEvent.SHOW_ANI, id);
    this.notifyChange();
  }

  private onTimeLimitOffer(_command: number, payload: GameByteArray): void {
    TimeLimitRechargeModel.ins().setTime(payload.readInt32());
    this.notify(operationEvents.UPDATE_ACTIVITY_ICON);
  }

  private notifyChange(): void {
    this.notify(DailyRechargeEvent.GET_DAILY_RECHARGE_DATA);
    this.notify(KaiFuEvent.UP_DAY_RECHARGE_INFO);
    this.notify(KaiFuEvent.KAI_FU_RED);
    this.notify(operationEvents.ACTIVITY_RED_UPDATE);
  }
}
