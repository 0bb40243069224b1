import { BaseClass } from '../../../core/BaseClass';
import { hasBit } from '../../../core/bits';
import { ConfigData, type Table } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { numberOf, objectsOf, parseObject, rowsOf } from '../../../core/parseJson';
import type { Reward } from '../../../model/item/SItem';
import { RoleModel } from '../../../model/role/RoleModel';

/** An experience dungeon. Each one is for players of certain levels. */
interface ExpFuBenRow {
  id: number;
  level: readonly [lowest: number, highest: number];
  /** The rewards that the window shows. */
  showIcon: readonly Reward[];
}

/** A box with rewards for daily activity. */
export interface ActivityExpRow {
  id: number;
  /** Points that the player needs for the box. */
  value: number;
  award: readonly Reward[];
}

/** An activity that gives the player points each day. */
export interface ActivityHYRow {
  id: number;
  name: string;
  /** The level that the player needs, as a text. */
  level: string;
  /** Points that the player gets each time he does the activity. */
  eachActivity: number;
  /** How often a day the activity gives points. */
  time: number;
  /** 1 if the activity can be done only `time` times a day. */
  timeLimit: number;
  /**
   * 1 if the player gets the points only after the last time. Activities that belong together have the sum of their
   * points here.
   */
  settlement: number;
  /** The hours in which the activity is open, as numbers hhmmss. Empty if it is open all day. */
  open: readonly (readonly [start: number, end: number])[];
  describe: string;
  reward: readonly Reward[];
  /** The text link that takes the player to the activity. */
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

/** The player's progress today in one activity. */
interface LivelyTask {
  /** Id of the row in `ActivityHY`. */
  id: number;
  /** How often the player has done the activity today. */
  num: number;
}

/** The player's daily activity. */
interface LivelyData {
  /** Today's points. */
  current: number;
  /** The boxes that the player has claimed: bit 0 stands for the box with the id 1. */
  drawflag: number;
  tasks: readonly LivelyTask[];
}

const byId = <Row extends { id: number }>(table: Table<Row>): Row[] =>
  Object.values(table).sort((a, b) => a.id - b.id);

/** The player's daily activity, his energy, and his last visit to the experience dungeon. */
export class ExperAllMode extends BaseClass {
  /** The player's points and boxes today; null until the server has sent them. */
  livelyData: LivelyData | null = null;
  /** Seconds that the player can still spend in the dungeon. */
  energy = 0;
  /** Server second at which the energy is used up if the player stays in the dungeon. */
  endTime = 0;
  /** Number of monsters that are left in the dungeon. */
  monsterNum = 0;
  /** The experience from the player's last visit to the dungeon: a number as a text. */
  monsterExp = '';
  /** Number of monsters that the player has killed in his last visit to the dungeon. */
  killNum = 0;
  /** Length of the player's last visit to the dungeon, in seconds. */
  useTime = 0;
  /** The items that the player has got in his last visit to the dungeon. */
  dropItem: readonly Reward[] = [];
  /** Whether the player has got energy and hasn't visited the dungeon since. */
  private isEnergyNew = false;

  get livelyArr(): readonly ActivityExpRow[] {
    return byId(ConfigData.ins().ActivityExp);
  }

  /** Number of boxes that the player can claim now. */
  get livelyAwardNum(): number {
    return this.livelyArr.filter((box) => this.isBoxReady(box)).length;
  }

  isBoxTaken(id: number): boolean {
    return hasBit(this.livelyData?.drawflag ?? 0, id - 1);
  }

  /** Whether the player can claim a box now. */
  isBoxReady({ id, value }: ActivityExpRow): boolean {
    return this.livelyData !== null && value <= this.livelyData.current && !this.isBoxTaken(id);
  }

  /** The dungeon for the player's level. If several fit, the last one counts. */
  getExpInfoById(): ExpFuBenRow | undefined {
    const { level } = RoleModel.ins().info;
    return byId(ConfigData.ins().ExpFuBen).findLast(
      ({ level: [lowest, highest] }) => lowest <= level && level <= highest,
    );
  }

  /** Reads the daily activity from the server's JSON text. Returns false, without a change, if the text is broken. */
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

  /** Whether the icon of daily activity has a red dot. */
  hasMustToDoRed(): boolean {
    return this.livelyAwardNum > 0;
  }

  /** Whether a red dot reminds the player that he has energy for the dungeon. */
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

  /** Removes the red dot, because the player has visited the dungeon. */
  clearEnergyRed(): void {
    this.isEnergyNew = false;
  }

  /** Reads the items of the last visit from the server's JSON text. */
  readDrops(text: string): void {
    this.dropItem = rowsOf(parseObject(text)?.item).map(([id, count = 1]) => [id, count]);
  }

  /** Forgets the last visit, because a new one begins. */
  clear(): void {
    this.monsterNum = 0;
    this.killNum = 0;
    this.useTime = 0;
    this.monsterExp = '';
    this.dropItem = [];
  }
}
