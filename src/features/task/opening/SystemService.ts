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

/** A function of the game that opens at some time. */
export interface SystemOpenRow {
  id: number;
  /** Key of its opening rule. */
  keyId: number;
  openLevel: number;
  /** The turn that it asks for; 0 for none. */
  openReincarnation: number;
  /** Name of its picture. */
  icon: string | number;
  reward: readonly (readonly [itemId: number, count: number])[];
  /** Windows that it opens, each with a tab. */
  openWin: readonly (readonly [window: number, tab?: number])[];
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

/** The rule of the first turn: while that is still ahead, nothing behind it is announced. */
const TURN_RULE = 136;

/** Knows which functions have opened, tells the player once of each, and keeps their rewards. */
export class SystemService extends BaseService {
  /** Announced functions, as they are stored with the role's settings. */
  systemFunOpen = '';

  private rows: readonly number[] = [];
  /** One for each function; empty until the server has told. */
  private claimed: readonly number[] = [];
  private waiting: number[] = [];
  private shown: number[] = [];
  private hasSettings = false;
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

  /** Ids of the functions, in the order of their table. */
  get list(): readonly number[] {
    return this.rows;
  }

  /** Asks which rewards have been claimed. */
  init(text = ''): void {
    if (this.rows.length === 0) this.rows = Object.values(ConfigData.ins().SystemOpen).map(({ id }) => id);
    M2666Server.ins().ask(CHANNEL, Sub.State, text);
  }

  /** @returns whether it was asked for. */
  claim(id: number): boolean {
    return M2666Server.ins().askOnce(CHANNEL, Sub.Claim, id);
  }

  isGet(id: number): boolean {
    return (this.claimed[id - 1] ?? 0) !== 0;
  }

  /** Place of the first reward that can be claimed; −1 for none. */
  getHasGetIndex(): number {
    const { level, zslevel } = RoleModel.ins().info;
    return this.placeOf(
      ({ id, openLevel, openReincarnation }) =>
        !this.isGet(id) && level >= openLevel && zslevel >= openReincarnation,
    );
  }

  /** Place of the first reward that hasn't been claimed; 0 when all have. */
  getShowIndex(): number {
    return Math.max(
      this.placeOf(({ id }) => !this.isGet(id)),
      0,
    );
  }

  /** The announcement of a function is on the screen. */
  updateAlertVO(id: number): void {
    if (!this.shown.includes(id)) this.shown.push(id);
    this.waiting = this.waiting.filter((one) => one !== id);
    this.systemFunOpen = this.shown.join();
    AssistSettingManager.ins().onSava();
  }

  private placeOf(test: (row: SystemOpenRow) => boolean): number {
    const row = Object.values(ConfigData.ins().SystemOpen).find(test);
    return row ? row.id - 1 : -1;
  }

  private onState({ ary }: { ary: number[] }): void {
    this.claimed = ary;
    Observer.ins().notify(operationEvents.MODEOPEN);
  }

  private findOpened(): void {
    const gate = ViewOpenManager.ins();
    for (const { id, keyId } of Object.values(ConfigData.ins().SystemOpen)) {
      const rule = gate.getOpenDataByOnlyId(keyId)?.info;
      if (!rule || this.waiting.includes(id) || !gate.checkOpenByInfo(rule)) continue;
      if (keyId === TURN_RULE && TurnModel.ins().getOneTurnOpenDisLevel(1) > 0) return;
      this.waiting.push(id);
    }
    this.announce();
    // Asking lets the gate tell the others, once, that it has opened.
    this.isGiftOpen ||= gate.isOpenByWinId(GConst.WINDOW_MODULE_SUPPORTGIFT);
  }

  private announce(): void {
    if (GConst.MYID === 0 || !this.hasSettings) return;
    for (const id of this.waiting)
      if (!this.shown.includes(id) && !notices.isFunctionWaiting(id)) notices.newFunction(id);
  }

  private onSettings(): void {
    if (this.systemFunOpen) this.shown = this.systemFunOpen.split(',').map(Number).filter(Number.isInteger);
    this.hasSettings = true;
    this.announce();
  }
}
