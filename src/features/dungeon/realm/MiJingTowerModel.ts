import { BaseClass } from '../../../core/BaseClass';
import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { numberOf, objectsOf, parseObject } from '../../../core/parseJson';
import type { Reward } from '../../../model/item/SItem';
import { floors, type HeroTowerRow } from './towerTables';

enum FloorState {
  locked = 0,
  current = 1,
  cleared = 2,
}

/** Whether the reward of a stage can be taken; the numbers are pages of its cell. */
export enum StageState {
  claimable = 0,
  ahead = 1,
  taken = 2,
}

/** How it stands with a floor. */
export interface HeroLayerVo {
  layers: number;
  name: string;
  isStageReward: readonly Reward[];
  state: FloorState;
  hasStageReward: StageState;
}

export interface RankRow {
  rank: number;
  id: number;
  /** The floor that was reached. */
  num: number;
  playername: string;
  guild: string;
}

const MILESTONE = 2;
/** Behind the last milestone the player goes for this floor, or for the highest that there is. */
const LAST_MILESTONE = 50;
/** Income gathers for whoever has cleared so many floors. */
const HANGS_FROM = 10;
const MINUTE = 60;
const HOUR = 3600;
/** What waits longer than a day isn't counted. */
const LONGEST = 24 * HOUR - 1;
/** Rows of `CommonParams`: things that give experience, the greatest first; hours after which income is announced. */
const EXPERIENCE = [67, 68, 69];
const ANNOUNCED = 85;

/** The secret realm of the companions: floors, their rewards, and what comes in meanwhile. */
export class MiJingTowerModel extends BaseClass {
  /** The next floor to challenge, and whose stage rewards were taken; none before the server has told. */
  curLayers: { floor: number; flag: readonly number[] } | null = null;
  /** The floor where the player is, also once it is cleared; 0 before the server has told. */
  curGq = 0;
  /** The second at which that floor is over, and its monsters. */
  resideTime = 0;
  residueNum = 0;
  /** What the floor just cleared has left. */
  onMapDropItem: readonly Reward[] = [];
  rankInfo: readonly RankRow[] = [];
  /** Why the last floor was lost, as the server says. */
  InitNum = 0;
  /** Since when income gathers. */
  private hangSince = 0;

  get onCurlayers(): number {
    return this.curLayers?.floor ?? 0;
  }

  /** Who goes on to a floor has cleared those below it; the rewards that were taken may be told later. */
  set onCurlayers(floor: number) {
    this.curLayers = { flag: [], ...this.curLayers, floor };
  }

  get lastIndex(): number {
    return Object.keys(ConfigData.ins().HeroTower).length - 1;
  }

  get isAllPass(): boolean {
    return this.onCurlayers > this.lastIndex;
  }

  /** The highest cleared floor; 0 for none. */
  get clearedFloor(): number {
    return Math.max(this.onCurlayers - 1, 0);
  }

  /** Seconds for which income has gathered. */
  get hangTime(): number {
    return this.hangSince && this.isHanging
      ? Math.min(GConst.MY_LOGIN_INFO.serverTime - this.hangSince, LONGEST)
      : 0;
  }

  set hangTime(seconds: number) {
    this.hangSince = GConst.MY_LOGIN_INFO.serverTime - seconds;
  }

  takeFloors(text: string): boolean {
    const record = parseObject(text);
    if (!record) return false;
    const flag = Array.isArray(record.flag) ? record.flag.map(numberOf) : [];
    this.curLayers = { floor: numberOf(record.floor), flag };
    return true;
  }

  takeRanks(text: string): void {
    this.rankInfo = objectsOf(parseObject(text)?.list).map(({ rank, id, num, playername, guild }) => ({
      ...{ rank: numberOf(rank), id: numberOf(id), num: numberOf(num) },
      ...{ playername: String(playername ?? ''), guild: String(guild ?? '') },
    }));
  }

  getOtherShowLayers(floor: number): HeroTowerRow | undefined {
    return ConfigData.ins().HeroTower[floor];
  }

  /** The floor to be challenged; when all are cleared, the highest. */
  getShowLayers(): HeroTowerRow | undefined {
    return this.curLayers ? this.getOtherShowLayers(Math.min(this.onCurlayers, this.lastIndex)) : undefined;
  }

  /** The floors with a stage reward: those that can be taken first, then those ahead. */
  getAllStageReaward(): HeroLayerVo[] {
    if (!this.curLayers) return [];
    const all = byGroups().filter(({ stageReward }) => stageReward.length > 0);
    return all.map((row) => this.layerOf(row)).sort((a, b) => a.hasStageReward - b.hasStageReward);
  }

  /** Where the player is between two milestones. */
  getProNum(): [start: number, end: number] {
    const marks = floors().filter(({ xsReward }) => xsReward === MILESTONE);
    const { onCurlayers: current, lastIndex } = this;
    const last = current > LAST_MILESTONE ? lastIndex : Math.min(LAST_MILESTONE, lastIndex);
    return [
      marks.findLast(({ floor }) => floor < current)?.floor ?? 0,
      marks.find(({ floor }) => floor >= current)?.floor ?? last,
    ];
  }

  /** A stage reward can be taken. */
  isRed(): boolean {
    return this.getAllStageReaward()[0]?.hasStageReward === StageState.claimable;
  }

  /** So much income has gathered that the player is told. */
  hangHasRed(): boolean {
    const hours = ConfigData.ins().CommonParams[ANNOUNCED]?.Params?.[0];
    return hours !== undefined && this.isHanging && this.hangTime >= HOUR * hours;
  }

  /** Income gathers. */
  get isHanging(): boolean {
    return this.clearedFloor >= HANGS_FROM;
  }

  /** What each minute brings: things, and experience as its own kind of thing; nothing of them yet for beginners. */
  getHangRates(): Reward[] {
    const row = this.getOtherShowLayers(this.clearedFloor);
    const rates: Reward[] = row ? [...row.hangReward, [row.itemId, row.hangReward2]] : [];
    return this.isHanging ? rates : rates.map(([id]) => [id, 0]);
  }

  /** The income so far. */
  getHangIncome(): Reward[] {
    const minutes = Math.floor(this.hangTime / MINUTE);
    const things = this.getOtherShowLayers(this.clearedFloor)?.hangReward ?? [];
    if (minutes === 0 || !this.isHanging) return [];
    return [...things.map(([id, count]): Reward => [id, count * minutes]), ...this.isExpType()];
  }

  /** The experience so far, as things that hold it; what doesn't fill the smallest isn't shown. */
  isExpType(): Reward[] {
    const rate = this.getOtherShowLayers(this.clearedFloor)?.hangReward2 ?? 0;
    let rest = Math.floor(this.hangTime / MINUTE) * rate;
    return EXPERIENCE.flatMap((row): Reward[] => {
      const [item, worth] = ConfigData.ins().CommonParams[row]?.Params ?? [];
      if (!item || !worth) return [];
      const count = Math.floor(rest / worth);
      rest %= worth;
      return count > 0 ? [[item, count]] : [];
    });
  }

  private layerOf({ floor, name, stageReward }: HeroTowerRow): HeroLayerVo {
    const { onCurlayers: current, curLayers } = this;
    const state =
      floor < current ? FloorState.cleared : floor === current ? FloorState.current : FloorState.locked;
    const isTaken = curLayers?.flag.includes(floor);
    const hasStageReward =
      state !== FloorState.cleared ? StageState.ahead : isTaken ? StageState.taken : StageState.claimable;
    return { layers: floor, name, isStageReward: stageReward, state, hasStageReward };
  }
}

/** The floors by the sign with which their names begin, which is the part of the realm where they lie. */
function byGroups(): HeroTowerRow[] {
  const groups = new Map<string, HeroTowerRow[]>();
  for (const row of floors()) {
    const group = groups.get(row.name[0]);
    if (group) group.push(row);
    else groups.set(row.name[0], [row]);
  }
  return [...groups.values()].flat();
}
