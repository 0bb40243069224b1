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
import { escapeTags } from '../../toolkit';
import { ActivityModel } from './ActivityModel';
import { DAY_DATA, dayData } from './dayData';

/** Position of notices: in the middle of the screen. */
const MIDDLE = 10;
/** Milliseconds after which the server has answered all requests that follow a new day. */
const ANSWERED_MS = 1000;
/** Sub-command for data about the server's age. */
const SERVER = 59;
/** Sub-command for ranking lists. */
const RANKINGS = 45;
/** Name of the ranking list with the players who have recharged most. */
const SPONSORS = '7';

/** Receives the data that the server sends when the player logs in, and again when a new day begins. */
export class DayUpdateService extends BaseService {
  /** Whether the data of the login has arrived. */
  private hasBegun = false;

  constructor() {
    super();
    this.regNetMsg(Commands.C1308, this.onDay);
    this.regNetMsg(Commands.C1409, this.onNotice);
    this.regNetMsg(Commands.C2804, this.onTrial);
    M2666Server.ins().onReply(SERVER, 1, (text) => this.onServerAge(numberOf(text)));
  }

  private onServerAge(days: number): void {
    ActivityModel.ins().accurateServiceDay = days;
    this.notify(operationEvents.CHANGE_SERVER_DAY);
    this.notify(operationEvents.UPDATE_ACTIVITY_ICON);
  }

  private onDay(_command: number, payload: GameByteArray): void {
    const day = readFields(payload, DAY_DATA);
    GConst.MY_LOGIN_INFO.serverTime = day.serverTime;
    ActivityModel.ins().setTodayMonryNum(day.todayMoney);
    dayData.received.run(day);
    M2666Server.ins().ask(RANKINGS, 2, SPONSORS);
    dayData.begun.run();
    if (this.hasBegun) dayData.turned.run();
    this.hasBegun = true;
    this.notify(GameEvent.THE_DAY_UPDATE);
    this.notify(operationEvents.UPDATE_ACTIVITY_ICON);
    this.notify(CrossEvent.UPDATE_GUAJI_ACHIEVE);
    TimerManager.once(ANSWERED_MS, this, () => this.notify(operationEvents.UPDATE_ACTIVITY_ICON));
    this.notify(DailyRechargeEvent.GET_DAILY_RECHARGE_DATA);
    this.notify(operationEvents.ACTIVITY_RED_UPDATE);
  }

  /** Shows a notice. The server sends its number and three values for the placeholders of its text. */
  private onNotice(_command: number, payload: GameByteArray): void {
    const key = `tips_1409_${payload.readInt32()}`;
    // The values may be names that players have chosen, so tags are escaped. They may also be codes, for example of items.
    const words = [0, 1, 2].map(() => escapeTags(payload.readUTFString()));
    const text = Lang.get(key, ...words);
    if (text) notices.message(text, MIDDLE);
  }

  /** The player may use the paralysis card for free for a while. The message contains the end of this time. */
  private onTrial(_command: number, payload: GameByteArray): void {
    dayData.trialTold.run(payload.readInt32());
    this.notify(GameEvent.TIME_MABI);
  }
}
