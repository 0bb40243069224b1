import { CrossEvent } from '../../core/events/CrossEvent';
import { DailyRechargeEvent } from '../../core/events/DailyRechargeEvent';
import { GameEvent } from '../../core/events/GameEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { numberOf } from '../../core/parseJson';
import { TimerManager } from '../../core/TimerManager';
import { Lang } from '../../core/texts/Lang';
import { BaseService } from '../../net/BaseService';
import { Commands } from '../../net/Commands';
import { readFields } from '../../net/fields';
import type { GameByteArray } from '../../net/GameByteArray';
import { M2666Server } from '../../net/M2666Server';
import { escapeMarkup } from '../../toolkit';
import { ActivityModel } from './ActivityModel';
import { DAY_DATA, dayData } from './dayData';

/** Messages that float in the middle. */
const MIDDLE = 10;
/** What follows from a new day has been answered by then. */
const ANSWERED_MS = 1000;
const SERVER = 59;
const RANKINGS = 45;

/** Hears when a day begins, and how old the server is. */
export class DayUpdateService extends BaseService {
  private hasBegun = false;

  constructor() {
    super();
    this.regNetMsg(Commands.C1308, this.onDay);
    this.regNetMsg(Commands.C1409, this.onNotice);
    this.regNetMsg(Commands.C2804, this.onTrial);
    M2666Server.ins().onReply(SERVER, 1, (text) => {
      ActivityModel.ins().accurateServiceDay = numberOf(text);
      this.notify(operationEvents.CHANGE_SERVER_DAY);
      this.notify(operationEvents.UPDATE_ACTIVITY_ICON);
    });
  }

  private onDay(_command: number, payload: GameByteArray): void {
    const day = readFields(payload, DAY_DATA);
    GConst.MY_LOGIN_INFO.serverTime = day.serverTime;
    ActivityModel.ins().setTodayMonryNum(day.todayMoney);
    dayData.received.run(day);
    M2666Server.ins().ask(RANKINGS, 2, '7');
    dayData.begun.run();
    // The first one belongs to the login.
    if (this.hasBegun) dayData.turned.run();
    this.hasBegun = true;
    this.notify(GameEvent.THE_DAY_UPDATE);
    this.notify(operationEvents.UPDATE_ACTIVITY_ICON);
    this.notify(CrossEvent.UPDATE_GUAJI_ACHIEVE);
    TimerManager.once(ANSWERED_MS, this, () => this.notify(operationEvents.UPDATE_ACTIVITY_ICON));
    this.notify(DailyRechargeEvent.GET_DAILY_RECHARGE_DATA);
    this.notify(operationEvents.ACTIVITY_RED_UPDATE);
  }

  private onNotice(_command: number, payload: GameByteArray): void {
    const key = `tips_1409_${payload.readInt32()}`;
    // They may be names that players have chosen.
    const words = [0, 1, 2].map(() => escapeMarkup(payload.readUTFString()));
    const text = Lang.get(key, ...words);
    if (text) notices.message(text, MIDDLE);
  }

  private onTrial(_command: number, payload: GameByteArray): void {
    dayData.trialTold.run(payload.readInt32());
    this.notify(GameEvent.TIME_MABI);
  }
}
