import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { firstBy } from '../../core/lookups';
import { serverDate } from '../../core/serverDate';
import type { Cell } from '../../grid/AStar';
import { ZelMapUtil } from '../../grid/ZelMapUtil';
import type { Reward } from '../item/SItem';

/** What the player shall do on the loot map each day. */
interface PkTaskRow {
  id: number;
  name: string;
  /** Monsters and boxes that count. */
  modeIds: readonly number[];
  times: number;
  reward: readonly Reward[];
  model: number;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    PkTask: Table<PkTaskRow>;
  }
}

/** Something on the map to take or to fight. */
export interface SPKCollectBox {
  uid: number;
  entry: number;
  x: number;
  y: number;
}

/** Something that is gone and comes back at a second of the server. */
export interface SPKRefreshBox {
  id: number;
  times: number;
  x: number;
  y: number;
}

/** A task that isn't done yet, and the kind of things on the map that it asks for. */
export interface PKLootTaskVo {
  id: number;
  type: number;
  title: string;
  text: string;
}

const HOURS = 83;
/** Monsters fall so many cells from where they come back. */
const STRAYS = 3;
/** Which kind of things each task asks for. */
const KINDS: Readonly<Record<number, number>> = { 1: 3, 2: 1, 3: 4 };
const DIGS = 1;
const green = (text: string) => `<font color='#5cac54'>${text}</font>`;

/** The map on which players fight for boxes: what is there, and what the player has done today. */
export class PKLootModel extends BaseClass {
  readonly mapBox = new Map<number, SPKCollectBox>();
  readonly refreshData = new Map<number, SPKRefreshBox>();
  /** What the last news have counted, by keys of their own. */
  boxMapAry: ReadonlyMap<number, number> = new Map();
  /** How many of each kind live. */
  private readonly living = new Map<number, number>();
  /** How often each task was done today. */
  private readonly done = new Map<number, number>();

  get tasks(): readonly PkTaskRow[] {
    return Object.values(ConfigData.ins().PkTask);
  }

  /** The hours of the day at which it is open, as hour × 100 + minute. */
  get hours(): readonly number[] {
    return (ConfigData.ins().CommonParams[HOURS]?.Params ?? []).map(Number);
  }

  get isPKLootTiming(): boolean {
    const [start, end] = this.hours;
    const { hours, minutes } = serverDate();
    const now = hours * 100 + minutes;
    return start !== undefined && now >= start && now <= end;
  }

  get lootMapAry(): readonly { type: number; name: string; num: number }[] {
    const kinds = new Map<number, string>();
    for (const { clientType, name } of Object.values(ConfigData.ins().PkActivity))
      if (!kinds.has(clientType)) kinds.set(clientType, name);
    return [...kinds].map(([type, name]) => ({ type, name, num: this.living.get(type) ?? 0 }));
  }

  resetLootDary(): void {
    for (const state of [this.mapBox, this.refreshData, this.living, this.done]) state.clear();
  }

  setMyLootData(monster: number, count: number): void {
    const task = this.tasks.find(({ modeIds }) => modeIds.includes(monster));
    if (task) this.done.set(task.id, (this.done.get(task.id) ?? 0) + count);
  }

  setLootMap(monster: number, count: number): void {
    const type = this.kindOf(monster);
    if (type !== undefined) this.living.set(type, (this.living.get(type) ?? 0) + count);
  }

  /** Something comes up, or is back. */
  appear(box: SPKCollectBox): void {
    if (!this.mapBox.has(box.uid)) this.setLootMap(box.entry, 1);
    this.mapBox.set(box.uid, box);
    const alike = [...this.refreshData.values()].filter(({ id }) => entryOf(id) === box.entry);
    const back = near(alike, box);
    if (back) this.refreshData.delete(back.id);
  }

  /** What comes back later isn't there now. */
  vanish(record: SPKRefreshBox): void {
    this.refreshData.set(record.id, record);
    const entry = entryOf(record.id);
    const alike = [...this.mapBox.values()].filter((box) => entry === undefined || box.entry === entry);
    const gone = near(alike, record);
    if (!gone) return;
    this.mapBox.delete(gone.uid);
    this.setLootMap(gone.entry, -1);
  }

  getHasTimes(task: number): number {
    const times = ConfigData.ins().PkTask[task]?.times ?? 0;
    return Math.max(times - (this.done.get(task) ?? 0), 0);
  }

  getPkLootRed(): boolean {
    return this.isPKLootTiming && this.tasks.some(({ id }) => this.getHasTimes(id) > 0);
  }

  /** The nearest that is there; of several, the one with the smallest number. */
  getNearbyByType(type: number, cell: Cell): SPKCollectBox | undefined {
    const boxes = [...this.mapBox.values()].filter(({ entry }) => this.kindOf(entry) === type);
    return nearest(
      boxes.sort((one, other) => one.uid - other.uid),
      cell,
    );
  }

  /** Where such a thing comes up, if none is there now. */
  getNearbyByType1(type: number, cell: Cell): Cell | undefined {
    const rows = Object.values(ConfigData.ins().PkActivity).filter(({ clientType }) => clientType === type);
    return nearest(rows, cell);
  }

  get actTaskList(): readonly PKLootTaskVo[] {
    return this.tasks
      .filter(({ id }) => this.getHasTimes(id) > 0)
      .map(({ id, name, times }) => ({
        id,
        type: KINDS[id] ?? 0,
        title: green(`[任务]${name}`),
        text: `${id === DIGS ? '收集' : '击杀'}${green(name)} ${times - this.getHasTimes(id)}/${times}`,
      }));
  }

  private kindOf(monsterId: number): number | undefined {
    return firstBy(ConfigData.ins().PkActivity, { monsterId })?.clientType;
  }
}

/** What comes up at a place of the table. */
const entryOf = (id: number): number | undefined => ConfigData.ins().PkActivity[id]?.monsterId;

/** The nearest that may have strayed from there. */
function near<Place extends Cell>(places: readonly Place[], cell: Cell): Place | undefined {
  const place = nearest(places, cell);
  return place && ZelMapUtil.getDistance(place, cell) <= STRAYS ? place : undefined;
}

function nearest<Place extends Cell>(places: readonly Place[], cell: Cell): Place | undefined {
  let best: Place | undefined;
  for (const place of places)
    if (!best || ZelMapUtil.getDistance(place, cell) < ZelMapUtil.getDistance(best, cell)) best = place;
  return best;
}
