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

/** A function of the game that the player can use from a certain level on. */
export interface SystemOpenRow {
  /** Ids begin with 1 and have no gaps. */
  id: number;
  /** Key of the row in `SystemOpenBtnInfo` that says when the function opens. */
  keyId: number;
  openLevel: number;
  /** The reincarnation level that the player must have; 0 for none. */
  openReincarnation: number;
  /** Name of the function's picture. */
  icon: string | number;
  /** The gift that the player can claim after the function has opened. */
  reward: readonly (readonly [itemId: number, count: number])[];
  /** The windows that belong to the function. */
  openWin: readonly (readonly [window: number, tab?: number])[];
  /** How the announcement looks. This is the page of its layout, counted from 1. */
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

/** Key of the function "reincarnation" in the table `SystemOpenBtnInfo`. */
const REINCARNATION = 136;

/** Announces functions of the game when they open for the player, and claims the gifts for them. */
export class SystemService extends BaseService {
  /**
   * Ids of the functions that were announced, joined with commas. The server stores this text with the player's
   * settings.
   */
  systemFunOpen = '';

  private rows: readonly number[] = [];
  /** For each function, 1 if the player has claimed its gift. Empty until the server has sent the list. */
  private claimed: readonly number[] = [];
  /** Ids of functions that are open but not announced yet. */
  private waiting: number[] = [];
  /** Ids of the functions that were announced. */
  private announced: number[] = [];
  /** Whether the player's settings have arrived. Until then, it is unknown which functions were announced. */
  private hasSettings = false;
  /** Whether the window with the gifts for the first payment is open for the player. */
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

  /** Ids of all functions in the order of the table. */
  get list(): readonly number[] {
    return this.rows;
  }

  /** Reads the functions from the table, and asks the server which gifts the player has claimed. */
  init(text = ''): void {
    if (this.rows.length === 0) this.rows = Object.values(ConfigData.ins().SystemOpen).map(({ id }) => id);
    M2666Server.ins().ask(CHANNEL, Sub.State, text);
  }

  /** Claims the gift of a function. Returns false if the same request was already sent and isn't answered yet. */
  claim(id: number): boolean {
    return M2666Server.ins().askOnce(CHANNEL, Sub.Claim, id);
  }

  /** Whether the player has claimed the gift of a function. */
  isGet(id: number): boolean {
    return (this.claimed[id - 1] ?? 0) !== 0;
  }

  /** Index of the first gift that the player can claim; -1 if there is none. */
  getHasGetIndex(): number {
    const { level, zslevel } = RoleModel.ins().info;
    return this.indexOf(
      ({ id, openLevel, openReincarnation }) =>
        !this.isGet(id) && level >= openLevel && zslevel >= openReincarnation,
    );
  }

  /** Index of the first gift that the player hasn't claimed; 0 if he has claimed all. */
  getShowIndex(): number {
    const index = this.indexOf(({ id }) => !this.isGet(id));
    return Math.max(index, 0);
  }

  /** Stores that a function was announced. */
  updateAlertVO(id: number): void {
    if (!this.announced.includes(id)) this.announced.push(id);
    this.waiting = this.waiting.filter((waitingId) => waitingId !== id);
    this.systemFunOpen = this.announced.join();
    AssistSettingManager.ins().onSava();
  }

  /** Index of the first function for which `test` returns true; -1 if there is none. */
  private indexOf(test: (row: SystemOpenRow) => boolean): number {
    const row = Object.values(ConfigData.ins().SystemOpen).find(test);
    return row ? row.id - 1 : -1;
  }

  private onState({ ary }: { ary: number[] }): void {
    this.claimed = ary;
    Observer.ins().notify(operationEvents.MODEOPEN);
  }

  /** Finds the functions that have opened for the player, and announces them. */
  private findOpened(): void {
    const rules = ViewOpenManager.ins();
    for (const { id, keyId } of Object.values(ConfigData.ins().SystemOpen)) {
      const rule = rules.getOpenDataByOnlyId(keyId)?.info;
      if (!rule || this.waiting.includes(id) || !rules.checkOpenByInfo(rule)) continue;
      // The rule for reincarnation already holds at a low level. Don't announce it before the player can really
      // reincarnate.
      if (keyId === REINCARNATION && TurnModel.ins().getOneTurnOpenDisLevel(1) > 0) return;
      this.waiting.push(id);
    }
    this.announce();
    // `isOpenByWinId` announces an event when this window opens for the player, so it must be called here.
    this.isGiftOpen ||= rules.isOpenByWinId(GConst.WINDOW_MODULE_SUPPORTGIFT);
  }

  private announce(): void {
    if (GConst.MYID === 0 || !this.hasSettings) return;
    for (const id of this.waiting) {
      if (!this.announced.includes(id) && !notices.isFunctionWaiting(id)) notices.newFunction(id);
    }
  }

  private onSettings(): void {
    if (this.systemFunOpen)
      this.announced = this.systemFunOpen.split(',').map(Number).filter(Number.isInteger);
    this.hasSettings = true;
    this.announce();
  }
}
