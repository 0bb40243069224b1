import { BaseClass } from '../../../core/BaseClass';
import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { numberOf, objectsOf, parseObject } from '../../../core/parseJson';
import type { Reward } from '../../../model/item/SItem';
import { floors, type HeroTowerRow } from './realmFloors';

/** The player's progress on a floor. */
enum FloorState {
  locked = 0,
  current = 1,
  cleared = 2,
}

/** Whether the player can claim the additional reward of a floor. The values are the pages of its cell. */
export enum StageState {
  claimable = 0,
  /** The floor isn't cleared yet. */
  ahead = 1,
  claimed = 2,
}

/** A floor with an additional reward, and the player's progress there. */
export interface HeroLayerVo {
  /** Number of the floor. */
  layers: number;
  name: string;
  /** The additional reward. */
  isStageReward: readonly Reward[];
  state: FloorState;
  /** Whether the player can claim the reward. */
  hasStageReward: StageState;
}

/** A place in the ranking. */
export interface RankRow {
  rank: number;
  /** Id of the player who has this place. */
  id: number;
  /** The highest floor that the player has cleared. */
  num: number;
  playername: string;
  /** Name of the player's guild; empty for none. */
  guild: string;
}

/** Value of `xsReward` for a milestone. */
const MILESTONE = 2;
/** The last milestone. When the player has cleared it, the progress bar counts the floors up to the highest one. */
const LAST_MILESTONE = 50;
/** The companions earn income when the player has cleared this many floors. */
const FLOORS_FOR_INCOME = 10;
const MINUTE = 60;
const HOUR = 3600;
/** The player gets income for at most this many seconds. */
const MAX_INCOME_SECONDS = 24 * HOUR - 1;
/** Rows of `CommonParams` with the items that give experience: the id and the experience. The best item comes first. */
const EXPERIENCE_ITEMS = [67, 68, 69];
/** Row of `CommonParams` with the hours after which a red dot reminds the player of his income. */
const REMINDER_HOURS = 85;

/** The secret realm of the companions: the player's progress on its floors, and the income from it. */
export class MiJingTowerModel extends BaseClass {
  /**
   * `floor` is the next floor that the player has to clear. `flag` has the floors whose additional reward he has
   * claimed. Null until the server has sent them.
   */
  curLayers: { floor: number; flag: readonly number[] } | null = null;
  /** The floor on which the player is, even if he has cleared it; 0 if the server hasn't sent it yet. */
  curGq = 0;
  /** Server second at which the time for the present floor is over. */
  resideTime = 0;
  /** Number of monsters that are left on the present floor. */
  residueNum = 0;
  /** The rewards for the floor that the player has just cleared. */
  onMapDropItem: readonly Reward[] = [];
  /** The players who have cleared the highest floors, from the first place on. */
  rankInfo: readonly RankRow[] = [];
  /** The server's code for the reason why the player has lost the last floor; 0 for none. */
  InitNum = 0;
  /** Server second since which the player hasn't claimed his income; 0 if the server hasn't sent it yet. */
  private incomeSince = 0;

  /** The next floor that the player has to clear; 0 if the server hasn't sent it yet. */
  get onCurlayers(): number {
    return this.curLayers?.floor ?? 0;
  }

  /** Sets the next floor. The list of claimed rewards stays; it may also arrive later. */
  set onCurlayers(floor: number) {
    this.curLayers = { flag: [], ...this.curLayers, floor };
  }

  /** Number of the highest floor. */
  get lastIndex(): number {
    return Object.keys(ConfigData.ins().HeroTower).length - 1;
  }

  /** Whether the player has cleared all floors. */
  get isAllPass(): boolean {
    return this.onCurlayers > this.lastIndex;
  }

  /** The highest floor that the player has cleared; 0 for none. */
  get clearedFloor(): number {
    return Math.max(this.onCurlayers - 1, 0);
  }

  /** Seconds for which the player can claim income. */
  get hangTime(): number {
    if (this.incomeSince === 0 || !this.hasIncome) return 0;
    return Math.min(GConst.MY_LOGIN_INFO.serverTime - this.incomeSince, MAX_INCOME_SECONDS);
  }

  set hangTime(seconds: number) {
    this.incomeSince = GConst.MY_LOGIN_INFO.serverTime - seconds;
  }

  /** Reads the player's progress from the server's JSON text. Returns false if the text is broken. */
  readFloors(text: string): boolean {
    const record = parseObject(text);
    if (!record) return false;
    const flag = Array.isArray(record.flag) ? record.flag.map(numberOf) : [];
    this.curLayers = { floor: numberOf(record.floor), flag };
    return true;
  }

  /** Reads the ranking from the server's JSON text. */
  readRanks(text: string): void {
    this.rankInfo = objectsOf(parseObject(text)?.list).map(({ rank, id, num, playername, guild }) => ({
      rank: numberOf(rank),
      id: numberOf(id),
      num: numberOf(num),
      playername: String(playername ?? ''),
      guild: String(guild ?? ''),
    }));
  }

  getOtherShowLayers(floor: number): HeroTowerRow | undefined {
    return ConfigData.ins().HeroTower[floor];
  }

  /** The next floor that the player has to clear, or the highest one when he has cleared all. */
  getShowLayers(): HeroTowerRow | undefined {
    return this.curLayers ? this.getOtherShowLayers(Math.min(this.onCurlayers, this.lastIndex)) : undefined;
  }

  /** The floors with an additional reward: first those whose reward can be claimed, at the end the claimed ones. */
  getAllStageReaward(): HeroLayerVo[] {
    if (!this.curLayers) return [];
    const rows = groupedFloors().filter(({ stageReward }) => stageReward?.length > 0);
    return rows.map((row) => this.describeFloor(row)).sort((a, b) => a.hasStageReward - b.hasStageReward);
  }

  /** The two milestones between which the player is. */
  getProNum(): [start: number, end: number] {
    const milestones = floors().filter(({ xsReward }) => xsReward === MILESTONE);
    const { onCurlayers: current, lastIndex } = this;
    const last = current > LAST_MILESTONE ? lastIndex : Math.min(LAST_MILESTONE, lastIndex);
    const start = milestones.findLast(({ floor }) => floor < current)?.floor ?? 0;
    const end = milestones.find(({ floor }) => floor >= current)?.floor ?? last;
    return [start, end];
  }

  /** Whether the player can claim an additional reward. */
  isRed(): boolean {
    return this.getAllStageReaward()[0]?.hasStageReward === StageState.claimable;
  }

  /** Whether the player has so much income that a red dot reminds him to claim it. */
  hangHasRed(): boolean {
    const hours = ConfigData.ins().CommonParams[REMINDER_HOURS]?.Params?.[0];
    return hours !== undefined && this.hasIncome && this.hangTime >= HOUR * hours;
  }

  /** Whether the player has cleared enough floors for an income. */
  get hasIncome(): boolean {
    return this.clearedFloor >= FLOORS_FOR_INCOME;
  }

  /** The income of a minute, with an item that stands for experience. All numbers are 0 for a player without income. */
  getIncomeRates(): Reward[] {
    const row = this.getOtherShowLayers(this.clearedFloor);
    const rates: Reward[] = row ? [...row.hangReward, [row.itemId, row.hangReward2]] : [];
    return this.hasIncome ? rates : rates.map(([id]) => [id, 0]);
  }

  /** The income that the player can claim now. */
  getIncome(): Reward[] {
    const minutes = Math.floor(this.hangTime / MINUTE);
    if (minutes === 0 || !this.hasIncome) return [];
    const rates = this.getOtherShowLayers(this.clearedFloor)?.hangReward ?? [];
    const items = rates.map(([id, count]): Reward => [id, count * minutes]);
    return [...items, ...this.isExpType()];
  }

  /** Returns the experience that the player can claim, as items that give experience. Small remainders are left out. */
  isExpType(): Reward[] {
    const rate = this.getOtherShowLayers(this.clearedFloor)?.hangReward2 ?? 0;
    let experienceLeft = Math.floor(this.hangTime / MINUTE) * rate;
    const rewards: Reward[] = [];
    for (const row of EXPERIENCE_ITEMS) {
      const [item, experience] = ConfigData.ins().CommonParams[row]?.Params ?? [];
      if (!item || !experience) continue;
      const count = Math.floor(experienceLeft / experience);
      experienceLeft %= experience;
      if (count > 0) rewards.push([item, count]);
    }
    return rewards;
  }

  private describeFloor({ floor, name, stageReward }: HeroTowerRow): HeroLayerVo {
    const state = this.stateOf(floor);
    const isClaimed = this.curLayers?.flag.includes(floor);
    let hasStageReward = StageState.ahead;
    if (state === FloorState.cleared) hasStageReward = isClaimed ? StageState.claimed : StageState.claimable;
    return { layers: floor, name, isStageReward: stageReward, state, hasStageReward };
  }

  private stateOf(floor: number): FloorState {
    if (floor === this.onCurlayers) return FloorState.current;
    return floor < this.onCurlayers ? FloorState.cleared : FloorState.locked;
  }
}

/** All floors, sorted by the part of the realm. The first character of a floor's name says to which part it belongs. */
function groupedFloors(): HeroTowerRow[] {
  const groups = new Map<string, HeroTowerRow[]>();
  for (const row of floors()) {
    const group = groups.get(row.name[0]);
    if (group) group.push(row);
    else groups.set(row.name[0], [row]);
  }
  return [...groups.values()].flat();
}
