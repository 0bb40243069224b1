import { BaseClass } from '../../core/BaseClass';
import { bitsOf } from '../../core/bits';
import { ConfigData, type Table } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { serverDate, serverTimeAt } from '../../core/serverDate';
import { RoleModel } from '../role/RoleModel';
import { TaskTraceModel } from '../task/TaskTraceModel';

/** An activity of the shops, and the days on which it is held. */
export interface CommercialActivityRow {
  id: number;
  type: number;
  name: string;
  sort: number;
  /** 0 always, 1 for so many days from one on, 4 in the spans of `treasureOpen`. */
  timeType: number;
  openTime: readonly number[];
  duration: number;
  /** Opening of the function that it belongs to. */
  funcOpen: number;
  treasureOpen: readonly (readonly [kind: number, first: number, last: number])[];
}

/** What those who have recharged for the first time get on one of three days. */
interface FirstRechargeRow {
  items: readonly (readonly [itemId: number, count: number, isBound: number, job: number])[];
  modelId: readonly number[];
  /** What the window shows one after the other: three pictures, how many percent it brings, and a companion. */
  modelRight: readonly (readonly number[])[];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    CommercialActivity: Table<CommercialActivityRow>;
    FirstRecharge: Table<FirstRechargeRow>;
    /** Gifts of supporters, by what they have recharged. */
    SponsorGift: Table<{ index: number; limitRecharge: number }>;
  }
}

const DAY = 86_400;
const GIFT_DAYS = [1, 2, 3];
const ALL_GIFTS = 0b111;
const TimeType = { always: 0, once: 1, spans: 4 } as const;

/** What the player has recharged and was given for it, and which activities of the shops are held. */
export class ActivityModel extends BaseClass {
  /** Ingots recharged in all and today; −1 until the server has told it. */
  money = -1;
  todayMoney = -1;
  /** Offers that were taken for the first time, a bit for each. */
  firstFlag = 0;
  /** The day since the player has first recharged; 0 before. */
  RewardChargeDay = 0;
  /** Gifts of these days that were taken, a bit for each. */
  RewardChargeState = 0;
  zanzhu: readonly boolean[] | undefined;
  /** Which picture the push window shows. */
  cIndex = 0;
  /** Age of the server in days; 0 until it has told it. */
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

  setZanZhu(bits: number): void {
    this.RewardChargeState = bits;
    this.zanzhu = bitsOf(bits, 32);
  }

  firstRechargeDone(): boolean {
    return this.RewardChargeDay > 0;
  }

  /** The gifts of the first recharge aren't all taken. */
  updateSupportGift(): boolean {
    return this.RewardChargeState !== ALL_GIFTS;
  }

  isOpenSupportGift(): boolean {
    return ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_MODULE_SUPPORTGIFT) && this.updateSupportGift();
  }

  /** Which of the three days' gifts can be taken. */
  isRed(): boolean[];
  /** Whether one can. */
  isRed(any: true): boolean;
  isRed(any = false): boolean | boolean[] {
    const days = GIFT_DAYS.map(
      (day) => this.RewardChargeDay >= day && ((this.RewardChargeState >>> (day - 1)) & 1) === 0,
    );
    return any ? days.includes(true) : days;
  }

  hasSupportGiftRed(): boolean {
    return this.hasOpenSupport(({ limitRecharge }) => this.money >= limitRecharge);
  }

  isNoSupportGiftRecharge(): boolean {
    return this.hasOpenSupport(({ limitRecharge }) => this.money < limitRecharge);
  }

  /** What the own job gets on a day of the first recharge. */
  getConfigCzData(day: number): FirstRechargeRow['items'] {
    const { job } = RoleModel.ins().info;
    return this.getConfigCzModelData(day || 1)?.items.filter((item) => item[3] === job) ?? [];
  }

  getConfigCzModelData(day: number): FirstRechargeRow | undefined {
    return ConfigData.ins().FirstRecharge[day];
  }

  /** The main task stands at one of these. */
  checkCondition(states: readonly number[]): boolean {
    const model = TaskTraceModel.ins();
    const state = model.getTaskVoById(model.taskId)?.taskState;
    return Boolean(state) && states.includes(Number(state));
  }

  /** The second at which an activity ends; −1 when it has no end or isn't held. */
  getOutTime(id: number): number {
    const row = ConfigData.ins().CommercialActivity[id];
    if (!row || row.timeType === TimeType.always) return -1;
    const { openTime, openToday } = GConst.MY_LOGIN_INFO;
    let days = (row.openTime[0] ?? 1) - 1 + row.duration;
    if (row.timeType === TimeType.spans) {
      const span = row.treasureOpen.findLast(([, first, last]) => first <= openToday && openToday <= last);
      if (!span) return -1;
      days = span[2];
    }
    return serverTimeAt(serverDate(openTime + DAY * days));
  }

  getActivityOpen(id: number): boolean {
    const row = ConfigData.ins().CommercialActivity[id];
    if (!row) return true;
    if (!ViewOpenManager.ins().checkOpenByKey(row.funcOpen)) return false;
    const { openToday, serverTime } = GConst.MY_LOGIN_INFO;
    if (row.timeType === TimeType.always) return true;
    if (row.timeType === TimeType.once && openToday < (row.openTime[0] ?? 1)) return false;
    const isTimed = row.timeType === TimeType.once || row.timeType === TimeType.spans;
    return isTimed && this.getOutTime(id) > serverTime;
  }

  private hasOpenSupport(test: (row: { limitRecharge: number }) => boolean): boolean {
    const { money, zanzhu } = this;
    if (money === -1 || !zanzhu) return false;
    return Object.values(ConfigData.ins().SponsorGift).some((row) => test(row) && !zanzhu[row.index - 1]);
  }
}
