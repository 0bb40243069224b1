import { BaseClass } from '../../core/BaseClass';
import { bitsOf } from '../../core/bits';
import { ConfigData, type Table } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { serverDate, serverTimeAt } from '../../core/serverDate';
import { RoleModel } from '../role/RoleModel';
import { TaskTraceModel } from '../task/TaskTraceModel';

/** An activity around recharging or the shop, and the days on which it is held. */
export interface CommercialActivityRow {
  id: number;
  type: number;
  name: string;
  sort: number;
  /** A value of `TimeType`. */
  timeType: number;
  /** The first entry is the server day on which an activity of type `once` begins. */
  openTime: readonly number[];
  /** Number of days that an activity of type `once` lasts. */
  duration: number;
  /** Key of the game's feature that the player must have opened to take part. */
  funcOpen: number;
  /** First and last server day of each period of an activity of type `periods`. */
  treasureOpen: readonly (readonly [kind: number, first: number, last: number])[];
}

/** The gifts for one of the first three days after the player's first recharge. */
interface FirstRechargeRow {
  items: readonly (readonly [itemId: number, count: number, isBound: number, job: number])[];
  modelId: readonly number[];
  /** The companions that the window shows: ids of three pictures, a percentage, and the companion's id. */
  modelRight: readonly (readonly number[])[];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    CommercialActivity: Table<CommercialActivityRow>;
    FirstRecharge: Table<FirstRechargeRow>;
    /** Gifts for players who have recharged a certain amount. */
    SponsorGift: Table<{ index: number; limitRecharge: number }>;
  }
}

/** Seconds in a day. */
const DAY = 86_400;
/** Days after the first recharge for which there are gifts. */
const GIFT_DAYS = [1, 2, 3];
/** `RewardChargeState` when the player has claimed the gifts for all three days after the first recharge. */
const ALL_GIFTS = 0b111;
/** How an activity is scheduled: always held, held once, or held in several periods. */
const TimeType = { always: 0, once: 1, periods: 4 } as const;

/** The player's recharges and the gifts that he has claimed for them, and the activities that are held today. */
export class ActivityModel extends BaseClass {
  /** Ingots that the player has recharged in all; −1 until the server has sent the number. */
  money = -1;
  /** Ingots that the player has recharged today; −1 until the server has sent the number. */
  todayMoney = -1;
  /** One bit for each pack of ingots that the player has bought before. */
  firstFlag = 0;
  /** Number of the day since the first recharge: 1 on that day, 0 before it. */
  RewardChargeDay = 0;
  /** One bit for each claimed gift. The first three are the gifts for the days after the first recharge. */
  RewardChargeState = 0;
  /** `RewardChargeState` as a list; `undefined` until the server has sent it. */
  zanzhu: readonly boolean[] | undefined;
  /** Index of the picture in the pop-up that advertises the first recharge. */
  cIndex = 0;
  /** Age of the server in days; 0 until the server has sent it. */
  accurateServiceDay = 0;

  setMoneyNum(ingots: number): void {
    this.money = ingots;
  }

  setTodayMonryNum(ingots: number): void {
    this.todayMoney = ingots;
  }

  setFirstFlagNum(bits: number): void {
    this.firstFlag = bits;
  }

  /** Sets which gifts the player has claimed. */
  setZanZhu(bits: number): void {
    this.RewardChargeState = bits;
    this.zanzhu = bitsOf(bits, 32);
  }

  firstRechargeDone(): boolean {
    return this.RewardChargeDay > 0;
  }

  /** Whether any gift for the days after the first recharge isn't claimed yet. */
  updateSupportGift(): boolean {
    return this.RewardChargeState !== ALL_GIFTS;
  }

  isOpenSupportGift(): boolean {
    return ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_MODULE_SUPPORTGIFT) && this.updateSupportGift();
  }

  /** For each of the three days: whether its gift can be claimed now. */
  isRed(): boolean[];
  /** Whether the gift of any day can be claimed now. */
  isRed(any: true): boolean;
  isRed(any = false): boolean | boolean[] {
    const days = GIFT_DAYS.map((day) => {
      const isClaimed = ((this.RewardChargeState >>> (day - 1)) & 1) === 1;
      return this.RewardChargeDay >= day && !isClaimed;
    });
    return any ? days.includes(true) : days;
  }

  /** Whether the player has recharged enough for a gift that he hasn't claimed. */
  hasSupportGiftRed(): boolean {
    return this.hasOpenSupport(({ limitRecharge }) => this.money >= limitRecharge);
  }

  /** Whether there is a gift for which the player hasn't recharged enough yet. */
  isNoSupportGiftRecharge(): boolean {
    return this.hasOpenSupport(({ limitRecharge }) => this.money < limitRecharge);
  }

  /** The gifts of a day for the player's job. For day 0, the gifts of the first day. */
  getConfigCzData(day: number): FirstRechargeRow['items'] {
    const { job } = RoleModel.ins().info;
    return this.getConfigCzModelData(day || 1)?.items.filter((item) => item[3] === job) ?? [];
  }

  getConfigCzModelData(day: number): FirstRechargeRow | undefined {
    return ConfigData.ins().FirstRecharge[day];
  }

  /** Whether the main task is in one of these states. */
  checkCondition(states: readonly number[]): boolean {
    const model = TaskTraceModel.ins();
    const state = model.getTaskVoById(model.taskId)?.taskState;
    return Boolean(state) && states.includes(Number(state));
  }

  /** Server second at which an activity ends; −1 if it has no end or isn't held now. */
  getOutTime(id: number): number {
    const row = ConfigData.ins().CommercialActivity[id];
    if (!row || row.timeType === TimeType.always) return -1;
    const lastDay = this.getLastDay(row);
    if (lastDay === undefined) return -1;
    return serverTimeAt(serverDate(GConst.MY_LOGIN_INFO.openTime + DAY * lastDay));
  }

  /** The last server day of an activity; `undefined` between two periods. */
  private getLastDay(row: CommercialActivityRow): number | undefined {
    if (row.timeType !== TimeType.periods) return (row.openTime[0] ?? 1) - 1 + row.duration;
    const { openToday } = GConst.MY_LOGIN_INFO;
    const period = row.treasureOpen.findLast(([, first, last]) => first <= openToday && openToday <= last);
    return period?.[2];
  }

  /** Whether an activity is held now. Returns true for an activity that isn't in the tables. */
  getActivityOpen(id: number): boolean {
    const row = ConfigData.ins().CommercialActivity[id];
    if (!row) return true;
    if (!ViewOpenManager.ins().checkOpenByKey(row.funcOpen)) return false;
    if (row.timeType === TimeType.always) return true;
    if (row.timeType !== TimeType.once && row.timeType !== TimeType.periods) return false;
    const { openToday, serverTime } = GConst.MY_LOGIN_INFO;
    if (row.timeType === TimeType.once && openToday < (row.openTime[0] ?? 1)) return false;
    return this.getOutTime(id) > serverTime;
  }

  /**
   * Whether any gift that isn't claimed meets a condition. Returns false until the server has sent the player's data.
   */
  private hasOpenSupport(test: (row: { limitRecharge: number }) => boolean): boolean {
    const { money, zanzhu } = this;
    if (money === -1 || !zanzhu) return false;
    return Object.values(ConfigData.ins().SponsorGift).some((row) => test(row) && !zanzhu[row.index - 1]);
  }
}
