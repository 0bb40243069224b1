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

/** A row of the opening rules. */
interface OpenEntry {
  readonly info: SystemOpenBtnRow;
  /** Whether the player has fulfilled the row's conditions before. The row then stays open. */
  open: boolean;
}

/** `type` of rows with an activity icon. */
const ICON = 1;
/** `isShow` of rows that never have an activity icon. */
const NEVER_LISTED = 666;
/** `sysType` of rows whose activity icon is hidden. */
const HIDDEN_ICON = 202;
const FURNACE_TABS = [1, 2, 3, 4];
/** `openType` of rows that need a reincarnation level and a day. */
const TURN_AND_DAY = 15;
/** Row of the table `CommonParams` with the days from which the demon gods are open. */
const YAO_DAYS = 32;
/** Row of the table `KuaFuNotice` with the times of the demon gods. */
const YAO_NOTICE = 4;
/** If the tables give no day, the text that says why a window is closed names this one. */
const NO_DAY = 999;
const SECONDS_PER_DAY = 86_400;

/** An activity that several servers share. */
export interface KuaFuNoticeRow {
  /** The activity takes place from this day on, counted from the opening of the server. */
  openDay: number;
  /** The weekdays of the activity. 0 is Sunday. */
  startWeek: number[];
  /** Hours and minutes at which the activity begins, separated by commas: "12,0,20,0" for 12:00 and 20:00. */
  startTime: string;
  /** Hours and minutes at which the activity ends, separated by commas, in the order of `startTime`. */
  endTime: string;
  icon: string;
  sort: number;
  /** The reincarnation level that players need. */
  turnLv: number;
  /** The picture of the activity's monster. */
  mod: number;
}

declare module '../ConfigData' {
  interface ConfigTables {
    KuaFuNotice: Table<KuaFuNoticeRow>;
  }
}

/**
 * Returns the day on which an activity takes place for the first time, counted from the opening of the server. Returns
 * 0 if the activity has no weekdays.
 */
export function getFirstOpenDay({
  openDay,
  startWeek,
}: Pick<KuaFuNoticeRow, 'openDay' | 'startWeek'>): number {
  const { openTime } = GConst.MY_LOGIN_INFO;
  for (let day = openDay; day <= openDay + 7; day++) {
    if (startWeek.includes(serverDate(openTime + (day - 1) * SECONDS_PER_DAY).weekday)) return day;
  }
  return 0;
}

/**
 * Says which windows, tabs and icons the player may open. All methods that call `checkOpenType` also write: when a row
 * of the opening rules is found open for the first time, they store and announce it. If `tip` is true, they also tell
 * the player why a row isn't open.
 */
export abstract class OpenStates extends BaseClass {
  /** The rows of the opening rules, by window and tab: "8_1". */
  private readonly _winOpenStateWinNO = new Map<string, OpenEntry>();
  /** The rows of the opening rules, by window, tab and inner tab: "8_1_5". */
  private readonly _winOpenBySubIndex = new Map<string, OpenEntry>();
  /** The rows of the opening rules, by their column `style`. */
  private readonly _winOpenStateStyle = new Map<string, OpenEntry>();
  /** The rows of the opening rules, by their column `key`. */
  private readonly _winOpenStateId = new Map<string, OpenEntry>();
  /** The rows that have an activity icon. */
  private readonly _actionLists: OpenEntry[] = [];
  /** The rows whose window closes when the player changes maps. */
  protected readonly _closeWinds: OpenEntry[] = [];

  constructor() {
    super();
    // Without the tables every window would count as open until the page is reloaded.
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

  /**
   * Whether the player may open a window or its `tab`, or with a `position` a tab inside this tab. A window without a
   * row in the opening rules is open.
   */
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

  /**
   * Whether a row of the opening rules is open. If it is open for the first time, this is stored, but not announced.
   */
  checkOpenByKey(key: number): boolean {
    const entry = this.getOpenDataByOnlyId(key);
    return entry !== undefined && this.checkOpenType(entry, false, false);
  }

  /** Whether the conditions of a row are met now. Nothing is stored or announced. */
  checkOpenByInfo(info: SystemOpenBtnRow): boolean {
    return this.checkOpenType({ info, open: false }, false, false);
  }

  /**
   * Whether a row is open. If it is open for the first time, this is stored, and `FUNC_HAS_OPEN` is announced unless
   * `announce` is false.
   */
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

  /** Returns the rows whose activity icon is shown. If the icon bar is `folded`, it shows fewer icons. */
  getActIconList(folded = false): SystemOpenBtnRow[] {
    const icons: SystemOpenBtnRow[] = [];
    for (const entry of this._actionLists) {
      const { hshow, mid, subType, sysType } = entry.info;
      if (folded && hshow === 0) continue;
      const isDemonGod = mid === GConst.WINDOW_MODULE_CROSS_YAO;
      const isOpen = isDemonGod ? this.theYaoShenOpen(mid, subType) : this.checkOpenType(entry);
      if (isOpen && (isDemonGod || sysType !== HIDDEN_ICON)) icons.push(entry.info);
    }
    return icons;
  }

  /**
   * Whether the player may open the window of the demon gods. Besides its row in the opening rules, two other tables
   * say on which days it is open.
   */
  theYaoShenOpen(window: number, tab: number, tip = false): boolean {
    const row = this.getOpenData(window, tab);
    if (!row) return false;
    const [turn, first] = row.needValue;
    if (row.openType === TURN_AND_DAY && openFacts.zslevel() < turn) {
      if (tip) notices.tip(turnText(row, turn));
      return false;
    }
    const today = GConst.MY_LOGIN_INFO.getServerDay();
    // The window is open as soon as one of these days has come.
    const days = this.getYaoDays();
    const notice = ConfigData.ins().KuaFuNotice[YAO_NOTICE];
    if (today >= first && notice) days.push(getFirstOpenDay(notice));
    if (days.some((day) => today >= day)) return true;
    if (tip) notices.tip(needText(row, '需要开服第', Math.min(NO_DAY, ...days), '天'));
    return false;
  }

  /**
   * Returns for each tab of the furnace its position, and 1 if it is open or 0 if it isn't. Tabs without a row are left
   * out.
   */
  onFurnaceOpen(): Record<number, [position: number, open: 0 | 1][]> {
    const tabs: Record<number, [number, 0 | 1][]> = {};
    for (const tab of FURNACE_TABS) {
      const entry = this._winOpenStateWinNO.get(`${GConst.WINDOW_MODULE_SHENLU}_${tab}`);
      if (entry) tabs[tab] = [[entry.info.pos, this.checkOpenType(entry) ? 1 : 0]];
    }
    return tabs;
  }

  /**
   * Returns the days from which the demon gods are open. The table has three numbers for each; the first is the day.
   */
  private getYaoDays(): number[] {
    const numbers = ConfigData.ins().CommonParams[YAO_DAYS]?.Params ?? [];
    if (numbers.length % 3 === 0) return numbers.filter((_value, i) => i % 3 === 0);
    Logger.error('妖神的特殊开启配置有误，请检查！！！！！！！');
    return [];
  }
}
