import { ConfigData, type Table } from '../../../core/ConfigData';
import { GameEvent } from '../../../core/events/GameEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { TaskEvent } from '../../../core/events/TaskEvent';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { RoleModel } from '../../../model/role/RoleModel';
import { TurnModel } from '../../../model/role/TurnModel';
import { AssistSettingManager } from '../../../model/settings/AssistSettingManager';
import { SettingDataEvent } from '../../../model/settings/SettingDataEvent';
import { BaseService } from '../../../net/BaseService';
import { M2666Server } from '../../../net/M2666Server';

/** A function of the game that opens when the player has reached a certain level. */
export interface SystemOpenRow {
  /** From 1, without gaps. */
  id: number;
  /** Key of its opening rule in the table `SystemOpenBtnInfo`. */
  keyId: number;
  openLevel: number;
  /** The reincarnation level that it needs; 0 for none. */
  openReincarnation: number;
  /** Name of its picture. */
  icon: string | number;
  /** The gift that the player can claim when the function has opened. */
  reward: readonly (readonly [itemId: number, count: number])[];
  /** The function's windows. */
  openWin: readonly (readonly [window: number, tab?: number])[];
  /** How the announcement looks: the page of its layout, counted from 1. */
  flyType: number;
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    SystemOpen: Table<SystemOpenRow>;
  }
}

const CHANNEL = 16;
enum Sub {
  Claim = 1,
  State = 2,
}

/** Key of the function "reincarnation". */
const REINCARNATION = 136;

/** Announces each function of the game once when it opens, and claims the gifts that come with the functions. */
export class SystemService extends BaseService {
  /** Ids of the announced functions, joined with commas. They are stored with the player's settings. */
  systemFunOpen = '';

  private rows: readonly number[] = [];
  /** For each function, 1 if its gift was claimed. Empty until the server has sent the list. */
  private claimed: readonly number[] = [];
  /** Ids of open functions that aren't announced yet. */
  private waiting: number[] = [];
  /** Ids of the announced functions. */
  private announced: number[] = [];
  /** Whether the player's settings have arrived. Before that, nobody knows what was announced. */
  private hasSettings = false;
  /** Whether the window of the support gift has opened. */
  private isGiftOpen = false;

  constructor() {
    super();
    const bus = Observer.ins();
    bus.register(M2666Server.SYSTEMS_OPENED, this, this.onState);
    bus.register(SettingDataEvent.ALL_DATA_BACK, this, this.onSettings);
    for (const event of [TaskEvent.TASK_UPDATE, GameEvent.THE_DAY_UPDATE, GameEvent.PLAYER_TURN_LEVEL_UP])
      bus.register(event, this, this.findOpened);
    bus.register(operationEvents.PLAYER_LEVEL_UP, this, this.findOpened);
  }

  /** Ids of all functions, in the order of their table. */
  get list(): readonly number[] {
    return this.rows;
  }

  /** Reads the list of functions, and asks the server which gifts were claimed. */
  init(text = ''): void {
    if (this.rows.length === 0) this.rows = Object.values(ConfigData.ins().SystemOpen).map(({ id }) => id);
    M2666Server.ins().ask(CHANNEL, Sub.State, text);
  }

  /** Claims the gift of a function. Returns false when the same request still waits for its answer. */
  claim(id: number): boolean {
    return M2666Server.ins().askOnce(CHANNEL, Sub.Claim, id);
  }

  /** Whether the gift of a function was claimed. */
  isGet(id: number): boolean {
    return (this.claimed[id - 1] ?? 0) !== 0;
  }

  /** Returns the list index of the first gift that the player can claim; -1 if there is none. */
  getHasGetIndex(): number {
    const { level, zslevel } = RoleModel.ins().info;
    return this.indexOf(
      ({ id, openLevel, openReincarnation }) =>
        !this.isGet(id) && level >= openLevel && zslevel >= openReincarnation,
    );
  }

  /** Returns the list index of the first gift that wasn't claimed; 0 if all were. */
  getShowIndex(): number {
    const index = this.indexOf(({ id }) => !this.isGet(id));
    return Math.max(index, 0);
  }

  /** Remembers that a function was announced. */
  updateAlertVO(id: number): void {
    if (!this.announced.includes(id)) this.announced.push(id);
    this.waiting = this.waiting.filter((waitingId) => waitingId !== id);
    this.systemFunOpen = this.announced.join();
    AssistSettingManager.ins().onSava();
  }

  /** Returns the list index of the first function that `test` accepts; -1 if there is none. */
  private indexOf(test: (row: SystemOpenRow) => boolean): number {
    const row = Object.values(ConfigData.ins().SystemOpen).find(test);
    return row ? row.id - 1 : -1;
  }

  private onState({ ary }: { ary: number[] }): void {
    this.claimed = ary;
    Observer.ins().notify(operationEvents.MODEOPEN);
  }

  /** Looks for functions that have opened, and announces them. */
  private findOpened(): void {
    const rules = ViewOpenManager.ins();
    for (const { id, keyId } of Object.values(ConfigData.ins().SystemOpen)) {
      const rule = rules.getOpenDataByOnlyId(keyId)?.info;
      if (!rule || this.waiting.includes(id) || !rules.checkOpenByInfo(rule)) continue;
      // This rule holds before the player's level is high enough to reincarnate. Announce nothing until then.
      if (keyId === REINCARNATION && TurnModel.ins().getOneTurnOpenDisLevel(1) > 0) return;
      this.waiting.push(id);
    }
    this.announce();
    // The first check that finds the window open raises an event, which others listen to.
    this.isGiftOpen ||= rules.isOpenByWinId(GConst.WINDOW_MODULE_SUPPORTGIFT);
  }

  private announce(): void {
    if (GConst.MYID === 0 || !this.hasSettings) return;
    for (const id of this.waiting)
      if (!this.announced.includes(id) && !notices.isFunctionWaiting(id)) notices.newFunction(id);
  }

  private onSettings(): void {
    if (this.systemFunOpen)
      this.announced = this.systemFunOpen.split(',').map(Number).filter(Number.isInteger);
    this.hasSettings = true;
    this.announce();
  }
}
