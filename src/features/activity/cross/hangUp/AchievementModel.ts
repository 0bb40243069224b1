import { BaseClass } from '../../../../core/BaseClass';
import { ConfigData } from '../../../../core/ConfigData';
import { GConst } from '../../../../core/GConst';
import { numberOf, parseList, parseObject, rowsOf } from '../../../../core/parseJson';
import { serverNow } from '../../../../core/serverDate';
import type { Reward } from '../../../../model/item/SItem';
import { AchievementVO, AchieveState, HANG_UP_TIME, StyleType } from './AchievementVO';

/** `achievementType` of achievements that the player can reach on any day. All others start at 0 each day. */
const LIFETIME = 0;
/** `achievementType` of the daily achievements for days that have no special ones. */
const EVERY_DAY = 77_777;
/** The seconds that a player may spend on the maps for automatic fights each day. */
const SECONDS_PER_DAY = 10_800;
/** Number of achievements in the panel beside the map. */
const PANEL_ROWS = 3;

/** Achievements that count the same thing form a chain. The keys say what is counted: `type` of the achievements. */
type Chains = Map<number, AchievementVO[]>;

/** The player's achievements on the maps for automatic fights, and the time that he may still spend there today. */
export class AchievementModel extends BaseClass {
  /** Whether the server lets the player enter the maps today. */
  canEntryMap = false;
  /** Whether the window of the achievements is closed. While it is, its rows don't update their progress. */
  isClosed = false;
  /**
   * The server second from which the time on the present map is added to `fightTime`; 0 if the player isn't on one of
   * these maps.
   */
  entryMapTime = 0;
  /** The seconds that the player has spent on the maps today, without those since `entryMapTime`. */
  fightTime = 0;
  /** All chains, by the `achievementType` of their achievements. */
  achInfo = new Map<number, Chains>();
  /** The achievement that is shown for each chain of today. Completed chains are at the end. */
  showAchInfo: readonly AchievementVO[] = [];
  /** The achievements that the panel beside the map shows. */
  minInfo: readonly AchievementVO[] = [];

  /** Reads the server's data: the player's progress, and the rewards that he has claimed. */
  setAchievementData(text: string): void {
    const data = parseObject(text);
    if (!data) return;
    this.entryMapTime = this.isInGUAJIMap() ? serverNow() : 0;
    const lifetimeCounts = new Map(readPairs(data.type_param_data));
    const countsToday = new Map(readPairs(data.daily_type_param_data));
    const claimTimes = new Map(readPairs(data.reward_data));
    this.canEntryMap = Boolean(data.can_enter_map);
    this.fightTime = countsToday.get(HANG_UP_TIME) ?? 0;
    this.achInfo = new Map();
    for (const row of Object.values(ConfigData.ins().KuaFuAFKAchievement)) {
      const counts = row.achievementType === LIFETIME ? lifetimeCounts : countsToday;
      const achievement = AchievementVO.of(row);
      setProgress(achievement, counts.get(row.type) ?? 0, claimTimes.get(row.id));
      this.addToChain(achievement);
    }
    this.chooseHeads();
  }

  /** Whether a reward can be claimed. */
  hasRed(): boolean {
    const isClaimable = (one: AchievementVO) => this.stateOf(one) === AchieveState.claimable;
    return this.chainsOfToday().some((chain) => chain.some(isClaimable));
  }

  /** The first reward of the last achievement of a chain. */
  getLastAwardByAchievementTypeAndType(achievementType: number, type: number): Reward | undefined {
    const chain = this.chainOf(achievementType, type);
    return [...chain].sort((a, b) => b.subType - a.subType)[0]?.awardArr[0];
  }

  chainOf(achievementType: number, type: number): readonly AchievementVO[] {
    return this.achInfo.get(achievementType)?.get(type) ?? [];
  }

  isInGUAJIMap(): boolean {
    return GConst.SCENE_CROSS_GUAJI_ARR.includes(GConst.curSceneId);
  }

  /** The seconds that the player has spent on the present map since `entryMapTime`; 0 on other maps. */
  get secondsSinceCounts(): number {
    return this.entryMapTime > 0 && this.isInGUAJIMap() ? Math.max(serverNow() - this.entryMapTime, 0) : 0;
  }

  /** Whether the progress of an achievement grows every second now, because it measures the time on the maps. */
  isCounting({ type }: AchievementVO): boolean {
    return type === HANG_UP_TIME && this.entryMapTime > 0 && this.isInGUAJIMap();
  }

  /**
   * The player's progress in an achievement, including the time that he has spent on the map since the server sent it.
   */
  countOf({ type, achieveNum }: AchievementVO): number {
    return Math.floor(achieveNum + (type === HANG_UP_TIME ? this.secondsSinceCounts : 0));
  }

  /**
   * The state of an achievement, one of `AchieveState`. The server doesn't report when the player's time on the maps is
   * long enough for one, so the client works that out.
   */
  stateOf(achievement: AchievementVO): number {
    const { achieveState, needNum } = achievement;
    if (achieveState !== AchieveState.open || !this.isCounting(achievement)) return achieveState;
    return this.countOf(achievement) >= needNum ? AchieveState.claimable : AchieveState.open;
  }

  /** The seconds that the player may still spend on the maps today. */
  get timeLeft(): number {
    return SECONDS_PER_DAY - this.fightTime - this.secondsSinceCounts;
  }

  private addToChain(achievement: AchievementVO): void {
    const { achievementType, type } = achievement;
    const chains: Chains = this.achInfo.get(achievementType) ?? new Map();
    this.achInfo.set(achievementType, chains);
    const chain = chains.get(type) ?? [];
    chains.set(type, chain);
    chain.push(achievement);
  }

  /** The lifetime chains, and the daily chains of today. */
  private chainsOfToday(): AchievementVO[][] {
    const today = GConst.MY_LOGIN_INFO.getServerDay();
    const lifetime = this.achInfo.get(LIFETIME);
    const daily = this.achInfo.get(today) ?? this.achInfo.get(EVERY_DAY);
    return [...(lifetime?.values() ?? []), ...(daily?.values() ?? [])];
  }

  /** Chooses the achievement that is shown for each chain: the next one, or the first one if all are claimed. */
  private chooseHeads(): void {
    const openHeads: AchievementVO[] = [];
    const completedHeads: AchievementVO[] = [];
    for (const chain of this.chainsOfToday()) {
      chain.sort(compareInChain);
      const isCompleted = isClaimed(chain[0]);
      // Claimed achievements are sorted backwards, so the first one of a completed chain is at the end.
      const head = isCompleted ? chain[chain.length - 1] : chain[0];
      head.styleType = StyleType.head;
      (isCompleted ? completedHeads : openHeads).push(head);
    }
    openHeads.sort((a, b) => b.sort - a.sort);
    completedHeads.sort((a, b) => b.sort - a.sort);
    this.showAchInfo = [...openHeads, ...completedHeads];
    this.minInfo = openHeads.slice(0, PANEL_ROWS);
  }
}

/** Reads a list of pairs from a JSON text. */
function readPairs(text: unknown): [key: number, value: number][] {
  if (typeof text !== 'string' || !text) return [];
  return rowsOf(parseList(text)).map(([key, value = 0]) => [key, value]);
}

/** Stores the player's progress in an achievement. `claimedAt` is undefined if he hasn't claimed the reward. */
function setProgress(achievement: AchievementVO, count: number, claimedAt: number | undefined): void {
  if (claimedAt !== undefined) {
    achievement.achieveState = AchieveState.claimed;
    achievement.achieveTime = numberOf(claimedAt);
  } else if (count > 0) {
    achievement.achieveNum = count;
    achievement.achieveState = count >= achievement.needNum ? AchieveState.claimable : AchieveState.open;
  }
}

const isClaimed = ({ achieveState }: AchievementVO): boolean => achieveState === AchieveState.claimed;

/** Sorts a chain: first the open achievements, beginning with the next one; then the claimed ones, the last one first. */
function compareInChain(a: AchievementVO, b: AchievementVO): number {
  if (isClaimed(a) !== isClaimed(b)) return isClaimed(a) ? 1 : -1;
  return isClaimed(a) ? b.subType - a.subType : a.subType - b.subType;
}
