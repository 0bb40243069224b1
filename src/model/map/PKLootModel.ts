import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { firstBy } from '../../core/lookups';
import { serverDate } from '../../core/serverDate';
import type { Cell } from '../../grid/AStar';
import { ZelMapUtil } from '../../grid/ZelMapUtil';
import type { Reward } from '../item/SItem';

/** A daily task on the loot map. */
interface PkTaskRow {
  id: number;
  name: string;
  /** Ids of the creatures that count for the task. Chests are creatures, too. */
  modeIds: readonly number[];
  /** Number of creatures that the task asks for. */
  times: number;
  reward: readonly Reward[];
  model: number;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    PkTask: Table<PkTaskRow>;
  }
}

/** A chest or monster on the loot map. */
export interface SPKCollectBox {
  /** Id of the single chest or monster. */
  uid: number;
  /** Id of the creature in the tables. */
  entry: number;
  x: number;
  y: number;
}

/** A chest that was dug up, or a monster that was killed. It comes back later. */
export interface SPKRefreshBox {
  /** Id of the place where it comes back: a row of `PkActivity`. */
  id: number;
  /** Server second at which it comes back. */
  times: number;
  x: number;
  y: number;
}

/** A task that the player hasn't finished today. */
export interface PKLootTaskVo {
  id: number;
  /** Kind of the chests or monsters that the task asks for: a `clientType` of `PkActivity`. */
  type: number;
  title: string;
  text: string;
}

/** Row of `CommonParams` with the hours at which the loot map is open. */
const HOURS = 83;
/** Monsters die at most this many cells away from the place where they come back. */
const MONSTER_RANGE = 3;
/** The kind of chests or monsters that each task asks for, by the task's id. */
const KINDS: Readonly<Record<number, number>> = { 1: 3, 2: 1, 3: 4 };
/** Id of the task for which the player digs up chests. For all others he kills monsters. */
const DIGGING_TASK = 1;
const green = (text: string) => `<font color='#5cac54'>${text}</font>`;

/** The loot map: its chests and monsters, and the player's tasks there. */
export class PKLootModel extends BaseClass {
  /** The chests and monsters that are on the map now, by their ids. */
  readonly mapBox = new Map<number, SPKCollectBox>();
  /** The chests and monsters that are gone and will come back, by the ids of their places. */
  readonly refreshData = new Map<number, SPKRefreshBox>();
  /** The numbers of chests and monsters in the server's last message, by the ids of the creatures. */
  boxMapAry: ReadonlyMap<number, number> = new Map();
  /** Number of living chests and monsters of each kind. */
  private readonly living = new Map<number, number>();
  /** The player's progress in each task today, by the task's id. */
  private readonly done = new Map<number, number>();

  get tasks(): readonly PkTaskRow[] {
    return Object.values(ConfigData.ins().PkTask);
  }

  /** Times at which the loot map opens and closes, as hour × 100 + minute. */
  get hours(): readonly number[] {
    return (ConfigData.ins().CommonParams[HOURS]?.Params ?? []).map(Number);
  }

  /** Whether the loot map is open now. */
  get isPKLootTiming(): boolean {
    const [start, end] = this.hours;
    const { hours, minutes } = serverDate();
    const now = hours * 100 + minutes;
    return start !== undefined && now >= start && now <= end;
  }

  /** The kinds of chests and monsters, and how many of each are on the map. */
  get lootMapAry(): readonly { type: number; name: string; num: number }[] {
    const kinds = new Map<number, string>();
    for (const { clientType, name } of Object.values(ConfigData.ins().PkActivity)) {
      if (!kinds.has(clientType)) kinds.set(clientType, name);
    }
    return [...kinds].map(([type, name]) => ({ type, name, num: this.living.get(type) ?? 0 }));
  }

  /** Forgets everything, before the server sends the whole state of the map. */
  resetLootDary(): void {
    for (const state of [this.mapBox, this.refreshData, this.living, this.done]) state.clear();
  }

  /** Adds killed monsters or dug up chests to the player's progress in the task that asks for them. */
  setMyLootData(monster: number, count: number): void {
    const task = this.tasks.find(({ modeIds }) => modeIds.includes(monster));
    if (task) this.done.set(task.id, (this.done.get(task.id) ?? 0) + count);
  }

  /** Changes how many chests or monsters of a kind are on the map. `count` is negative when they are gone. */
  setLootMap(monster: number, count: number): void {
    const type = this.kindOf(monster);
    if (type !== undefined) this.living.set(type, (this.living.get(type) ?? 0) + count);
  }

  /** A chest or monster has appeared, for the first time or again. */
  appear(box: SPKCollectBox): void {
    if (!this.mapBox.has(box.uid)) this.setLootMap(box.entry, 1);
    this.mapBox.set(box.uid, box);
    const sameKind = [...this.refreshData.values()].filter(({ id }) => entryOf(id) === box.entry);
    const returned = findInRange(sameKind, box);
    if (returned) this.refreshData.delete(returned.id);
  }

  /**
   * A chest or monster is gone, and will come back. The server says only where that is, so the nearest one is removed.
   */
  vanish(record: SPKRefreshBox): void {
    this.refreshData.set(record.id, record);
    const entry = entryOf(record.id);
    const sameKind = [...this.mapBox.values()].filter((box) => entry === undefined || box.entry === entry);
    const gone = findInRange(sameKind, record);
    if (!gone) return;
    this.mapBox.delete(gone.uid);
    this.setLootMap(gone.entry, -1);
  }

  /** How many chests or monsters the player still needs for a task. */
  getHasTimes(task: number): number {
    const times = ConfigData.ins().PkTask[task]?.times ?? 0;
    return Math.max(times - (this.done.get(task) ?? 0), 0);
  }

  /** Whether the map is open and the player has an unfinished task. */
  getPkLootRed(): boolean {
    return this.isPKLootTiming && this.tasks.some(({ id }) => this.getHasTimes(id) > 0);
  }

  /** The chest or monster of a kind that is nearest to a cell. Of equally near ones, that with the lowest id. */
  getNearbyByType(type: number, cell: Cell): SPKCollectBox | undefined {
    const boxes = [...this.mapBox.values()].filter(({ entry }) => this.kindOf(entry) === type);
    boxes.sort((a, b) => a.uid - b.uid);
    return findNearest(boxes, cell);
  }

  /** The nearest place where a chest or monster of a kind will come back. It is used when the map has none. */
  getNearbyByType1(type: number, cell: Cell): Cell | undefined {
    const rows = Object.values(ConfigData.ins().PkActivity).filter(({ clientType }) => clientType === type);
    return findNearest(rows, cell);
  }

  /** The tasks that the player hasn't finished today, with the texts of the side panel. */
  get actTaskList(): readonly PKLootTaskVo[] {
    return this.tasks
      .filter(({ id }) => this.getHasTimes(id) > 0)
      .map(({ id, name, times }) => ({
        id,
        type: KINDS[id] ?? 0,
        title: green(`[任务]${name}`),
        text: `${id === DIGGING_TASK ? '收集' : '击杀'}${green(name)} ${times - this.getHasTimes(id)}/${times}`,
      }));
  }

  /** Kind of a creature; `undefined` if it doesn't belong to the loot map. */
  private kindOf(monsterId: number): number | undefined {
    return firstBy(ConfigData.ins().PkActivity, { monsterId })?.clientType;
  }
}

/** Id of the creature that appears at a place of the table. */
const entryOf = (id: number): number | undefined => ConfigData.ins().PkActivity[id]?.monsterId;

/** The place that is nearest to a cell; `undefined` if a monster can't have walked so far. */
function findInRange<Place extends Cell>(places: readonly Place[], cell: Cell): Place | undefined {
  const place = findNearest(places, cell);
  return place && ZelMapUtil.getDistance(place, cell) <= MONSTER_RANGE ? place : undefined;
}

/** The place that is nearest to a cell. Of equally near places the first one. */
function findNearest<Place extends Cell>(places: readonly Place[], cell: Cell): Place | undefined {
  let nearest: Place | undefined;
  let least = Number.POSITIVE_INFINITY;
  for (const place of places) {
    const distance = ZelMapUtil.getDistance(place, cell);
    if (distance >= least) continue;
    nearest = place;
    least = distance;
  }
  return nearest;
}
