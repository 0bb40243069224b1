import { BaseClass } from '../../../core/BaseClass';
import { ConfigData, type Table } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { numberOf, objectsOf, parseObject, rowsOf } from '../../../core/parseJson';
import type { Reward } from '../../../model/item/SItem';
import { RoleModel } from '../../../model/role/RoleModel';

/** The copy for a band of levels. */
interface ExpFuBenRow {
  id: number;
  level: readonly [lowest: number, highest: number];
  showIcon: readonly Reward[];
}

/** A box for so many points of the day's liveness. */
export interface ActivityExpRow {
  id: number;
  value: number;
  award: readonly Reward[];
}

/** What gives points each day. */
export interface ActivityHYRow {
  id: number;
  name: string;
  /** What it asks for, in words. */
  level: string;
  eachActivity: number;
  /** How often it counts in a day. */
  time: number;
  /** 1 when it counts only so often. */
  timeLimit: number;
  /** 1 when points come only with the last time; the points of the whole in those that belong together. */
  settlement: number;
  /** Hours in which it can be done, as numbers hhmmss; none for the whole day. */
  open: readonly (readonly [start: number, end: number])[];
  describe: string;
  reward: readonly Reward[];
  /** The link that leads to it. */
  jump: string;
  openDay: number;
  openWeek: readonly number[];
  sort: number;
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    ExpFuBen: Table<ExpFuBenRow>;
    ActivityExp: Table<ActivityExpRow>;
    ActivityHY: Table<ActivityHYRow>;
  }
}

interface LivelyTask {
  id: number;
  num: number;
}

interface LivelyData {
  /** Today's points. */
  current: number;
  /** A bit for each box that was taken. */
  drawflag: number;
  tasks: readonly LivelyTask[];
}

const byId = <Row extends { id: number }>(table: Table<Row>): Row[] =>
  Object.values(table).sort((a, b) => a.id - b.id);

/** How it stands with the copy of experience, with the energy for it, and with the day's liveness. */
export class ExperAllMode extends BaseClass {
  livelyData: LivelyData | null = null;
  /** Seconds that the player may still spend in the copy. */
  energy = 0;
  /** The second at which it is spent, once the player is in the copy. */
  endTime = 0;
  monsterNum = 0;
  /** Experience gained there, as the server writes it. */
  monsterExp = '';
  killNum = 0;
  useTime = 0;
  dropItem: readonly Reward[] = [];
  private isEnergyNew = false;

  get livelyArr(): readonly ActivityExpRow[] {
    return byId(ConfigData.ins().ActivityExp);
  }

  /** Boxes that can be taken now. */
  get livelyAwardNum(): number {
    return this.livelyArr.filter((box) => this.isBoxReady(box)).length;
  }

  isBoxTaken(id: number): boolean {
    return (((this.livelyData?.drawflag ?? 0) >>> (id - 1)) & 1) === 1;
  }

  /** The day's points have opened it, and it isn't taken yet. */
  isBoxReady({ id, value }: ActivityExpRow): boolean {
    return this.livelyData !== null && value <= this.livelyData.current && !this.isBoxTaken(id);
  }

  /** The copy for the player's level; of several the later one. */
  getExpInfoById(): ExpFuBenRow | undefined {
    const { level } = RoleModel.ins().info;
    return byId(ConfigData.ins().ExpFuBen).findLast(
      ({ level: [lowest, highest] }) => lowest <= level && level <= highest,
    );
  }

  /** Takes the day's record as the server writes it; one that can't be read changes nothing. */
  initActiveData(text: string): boolean {
    const record = parseObject(text);
    if (!record) return false;
    this.livelyData = {
      current: numberOf(record.current),
      drawflag: numberOf(record.drawflag),
      tasks: objectsOf(record.tasks).map(({ id, num }) => ({ id: numberOf(id), num: numberOf(num) })),
    };
    return true;
  }

  hasMustToDoRed(): boolean {
    return this.livelyAwardNum > 0;
  }

  hasEnergyRed(): boolean {
    return this.isEnergyNew;
  }

  getDataByLiveId(id: number): LivelyTask | undefined {
    return this.livelyData?.tasks.find((task) => task.id === id);
  }

  getActiveCfg(id: number): ActivityHYRow | undefined {
    return ConfigData.ins().ActivityHY[id];
  }

  setEnergy(seconds: number): void {
    this.energy = seconds;
    this.endTime = GConst.MY_LOGIN_INFO.serverTime + seconds;
    if (seconds > 0) this.isEnergyNew = true;
  }

  /** The player has used what it could be reminded of. */
  clearEnergyRed(): void {
    this.isEnergyNew = false;
  }

  takeDrops(text: string): void {
    this.dropItem = rowsOf(parseObject(text)?.item).map(([id, count = 1]) => [id, count]);
  }

  clear(): void {
    this.monsterNum = this.killNum = this.useTime = 0;
    this.monsterExp = '';
    this.dropItem = [];
  }
}
