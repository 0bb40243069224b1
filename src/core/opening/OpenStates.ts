import { BaseClass } from '../BaseClass';
import { ConfigData, type Table } from '../ConfigData';
import { GameEvent } from '../events/GameEvent';
import { GConst } from '../GConst';
import { Logger } from '../Logger';
import { notices } from '../notices';
import { Observer } from '../Observer';
import { serverDate } from '../serverDate';
import { openFacts } from './openFacts';
import { needText, type SystemOpenBtnRow, testRow, turnText } from './openRules';

/** A row, and whether it has ever been found open: then it stays so. */
interface OpenEntry {
  readonly info: SystemOpenBtnRow;
  open: boolean;
}

const ICON = 1;
const NEVER_LISTED = 666;
const HIDDEN_ICON = 202;
const FURNACE_TABS = [1, 2, 3, 4];
const TURN_AND_DAY = 15;
/** Row of `CommonParams` with the days from which the demon gods are open. */
const YAO_DAYS = 32;
/** Row of `KuaFuNotice` that says when their servers are first joined. */
const YAO_NOTICE = 4;
const NO_DAY = 999;

/** Something that several servers play together. */
export interface KuaFuNoticeRow {
  /** Server day from which one of the weekdays counts. */
  openDay: number;
  startWeek: number[];
  /** Hours and minutes at which it begins and ends each time on such a day, between commas. */
  startTime: string;
  endTime: string;
  icon: string;
  sort: number;
  /** Turn that it asks for. */
  turnLv: number;
  /** Look of its monster. */
  mod: number;
}

declare module '../ConfigData' {
  interface ConfigTables {
    KuaFuNotice: Table<KuaFuNoticeRow>;
  }
}

/** The first server day, within a week, that falls on one of the weekdays; without any it has long been. */
export function getFirstOpenDay({
  openDay,
  startWeek,
}: Pick<KuaFuNoticeRow, 'openDay' | 'startWeek'>): number {
  const { openTime } = GConst.MY_LOGIN_INFO;
  for (let day = openDay; day <= openDay + 7; day++) {
    if (startWeek.includes(serverDate(openTime + (day - 1) * 86_400).weekday)) return day;
  }
  return 0;
}

/** Knows which windows, tabs and icons are open to the player. Made when the tables are there. */
export abstract class OpenStates extends BaseClass {
  private readonly _winOpenStateWinNO = new Map<string, OpenEntry>();
  private readonly _winOpenBySubIndex = new Map<string, OpenEntry>();
  private readonly _winOpenStateStyle = new Map<string, OpenEntry>();
  private readonly _winOpenStateId = new Map<string, OpenEntry>();
  private readonly _actionLists: OpenEntry[] = [];
  protected readonly _closeWinds: OpenEntry[] = [];

  constructor() {
    super();
    // Made too early it would leave every window open for the whole run.
    if (!ConfigData.isReady) throw new Error('the opening rules were asked for before the tables had come');
    for (const info of Object.values(ConfigData.ins().SystemOpenBtnInfo)) {
      const entry = { info, open: false };
      this._winOpenStateWinNO.set(`${info.mid}_${info.subType}`, entry);
      this._winOpenBySubIndex.set(`${info.mid}_${info.subType}_${info.pos}`, entry);
      this._winOpenStateStyle.set(`${info.style}`, entry);
      this._winOpenStateId.set(`${info.key}`, entry);
      if (info.type === ICON && info.subType === 0 && info.isShow !== NEVER_LISTED) {
        this._actionLists.push(entry);
      }
      if (info.closeWin === 1) this._closeWinds.push(entry);
    }
  }

  /** A window, its tab or, with a position, a sub-tab. What has no row is open. */
  isOpenByWinId(window: number, tab = 0, position = -1, tip = false): boolean {
    const key = `${window}_${tab}`;
    const entry =
      position >= 0 ? this._winOpenBySubIndex.get(`${key}_${position}`) : this._winOpenStateWinNO.get(key);
    if (entry) return this.checkOpenType(entry, tip);
    Logger.log(`不存在对应的功能开启配置：${key}`);
    return true;
  }

  isOpenByStyle(style: string | number, tip = false): boolean {
    const entry = this._winOpenStateStyle.get(`${style}`);
    if (!entry) notices.tip(`不存在对应的功能开启配置样式：${style}`);
    return entry !== undefined && this.checkOpenType(entry, tip);
  }

  isOpenByOnlyId(key: number, tip = false): boolean {
    const entry = this.getOpenDataByOnlyId(key);
    if (!entry) notices.tip(`不存在对应的功能开启配置ID：${key}`);
    return entry !== undefined && this.checkOpenType(entry, tip);
  }

  /** Looks without telling anybody. */
  checkOpenByKey(key: number): boolean {
    const entry = this.getOpenDataByOnlyId(key);
    return entry !== undefined && this.checkOpenType(entry, false, false);
  }

  /** The rule alone: nothing is remembered or told. */
  checkOpenByInfo(info: SystemOpenBtnRow): boolean {
    return this.checkOpenType({ info, open: false }, false, false);
  }

  checkOpenType(entry: OpenEntry, tip = false, announce = true): boolean {
    if (entry.open) return true;
    const { open, refusal } = testRow(entry.info);
    entry.open = open;
    if (open && announce) Observer.ins().notify(GameEvent.FUNC_HAS_OPEN, [entry.info]);
    if (!open && tip && refusal) notices.tip(refusal);
    return open;
  }

  getOpenData(window: number, tab = 0): SystemOpenBtnRow | undefined {
    return this._winOpenStateWinNO.get(`${window}_${tab}`)?.info;
  }

  getOpenDataByOnlyId(key: number): OpenEntry | undefined {
    return this._winOpenStateId.get(`${key}`);
  }

  getOpenNameByOnlyId(key: number): string {
    return this.getOpenDataByOnlyId(key)?.info.name ?? '';
  }

  /** The activity icons to show; a folded bar leaves some out. */
  getActIconList(folded = false): SystemOpenBtnRow[] {
    const isShown = (entry: OpenEntry) => {
      const { hshow, mid, subType, sysType } = entry.info;
      if (folded && hshow === 0) return false;
      if (mid === GConst.WINDOW_MODULE_CROSS_YAO) return this.theYaoShenOpen(mid, subType);
      return this.checkOpenType(entry) && sysType !== HIDDEN_ICON;
    };
    return this._actionLists.filter(isShown).map(({ info }) => info);
  }

  /** The way to the demon gods opens by days of its own, whatever its row says of them. */
  theYaoShenOpen(window: number, tab: number, tip = false): boolean {
    const row = this.getOpenData(window, tab);
    if (!row) return false;
    const [turn, first] = row.needValue;
    if (row.openType === TURN_AND_DAY && openFacts.zslevel() < turn) {
      if (tip) notices.tip(turnText(row, turn));
      return false;
    }
    const today = GConst.MY_LOGIN_INFO.getServerDay();
    const days = this.getYaoDays();
    const notice = ConfigData.ins().KuaFuNotice[YAO_NOTICE];
    if (today >= first && notice) days.push(getFirstOpenDay(notice));
    if (days.some((day) => today >= day)) return true;
    if (tip) notices.tip(needText(row, '需要开服第', Math.min(NO_DAY, ...days), '天'));
    return false;
  }

  /** For each furnace tab with a row, its position and whether it is open. */
  onFurnaceOpen(): Record<number, [position: number, open: 0 | 1][]> {
    const tabs: Record<number, [number, 0 | 1][]> = {};
    for (const tab of FURNACE_TABS) {
      const entry = this._winOpenStateWinNO.get(`${GConst.WINDOW_MODULE_SHENLU}_${tab}`);
      if (entry) tabs[tab] = [[entry.info.pos, this.checkOpenType(entry) ? 1 : 0]];
    }
    return tabs;
  }

  /** The table gives them in groups of three, the day first. */
  private getYaoDays(): number[] {
    const list = ConfigData.ins().CommonParams[YAO_DAYS]?.Params ?? [];
    if (list.length % 3 === 0) return list.filter((_value, i) => i % 3 === 0);
    Logger.error('妖神的特殊开启配置有误，请检查！！！！！！！');
    return [];
  }
}
