import { BaseClass } from '../../../../core/BaseClass';
import { ConfigData } from '../../../../core/ConfigData';
import { GConst } from '../../../../core/GConst';
import { numberOf, parseList, parseObject, rowsOf } from '../../../../core/parseJson';
import { serverNow } from '../../../../core/serverDate';
import type { Reward } from '../../../../model/item/SItem';
import { AchievementVO, AchieveState, HANG_UP_TIME, StyleType } from './AchievementVO';

/** Rows that count on every day without rows of its own. */
const EVERY_DAY = 77_777;
/** Seconds that one may hang up there in a day. */
const ALLOWANCE = 10_800;
const IN_COPY = 3;

type Chains = Map<number, AchievementVO[]>;

const pairsOf = (text: unknown): [number, number][] =>
  typeof text === 'string' && text ? rowsOf(parseList(text)).map(([id, value = 0]) => [id, value]) : [];

/** How far the achievements of the hang-up maps are, and how long the player may still be there today. */
export class AchievementModel extends BaseClass {
  /** The server lets the player in today. */
  canEntryMap = false;
  /** The window is closed: its clocks rest. */
  isClosed = false;
  /** When the counters were taken last; 0 before the player has been there. */
  entryMapTime = 0;
  /** Seconds spent there today. */
  fightTime = 0;
  /** Chains by the days on which they count, and by what they count. */
  achInfo = new Map<number, Chains>();
  /** Those that speak for their chains: open ones first. */
  showAchInfo: readonly AchievementVO[] = [];
  minInfo: readonly AchievementVO[] = [];

  setAchievementData(text: string): void {
    const data = parseObject(text);
    if (!data) return;
    this.entryMapTime = this.isInGUAJIMap() ? serverNow() : 0;
    const lifetime = new Map(pairsOf(data.type_param_data));
    const daily = new Map(pairsOf(data.daily_type_param_data));
    const claimed = new Map(pairsOf(data.reward_data));
    this.canEntryMap = Boolean(data.can_enter_map);
    this.fightTime = daily.get(HANG_UP_TIME) ?? 0;
    this.achInfo = new Map();
    for (const row of Object.values(ConfigData.ins().KuaFuAFKAchievement)) {
      const one = AchievementVO.of(row);
      const count = (row.achievementType === 0 ? lifetime : daily).get(row.type) ?? 0;
      if (claimed.has(row.id)) {
        one.achieveState = AchieveState.claimed;
        one.achieveTime = numberOf(claimed.get(row.id));
      } else if (count > 0) {
        one.achieveNum = count;
        one.achieveState = row.times <= count ? AchieveState.claimable : AchieveState.open;
      }
      this.add(one);
    }
    this.chooseHeads();
  }

  hasRed(): boolean {
    return this.chains().some((chain) => chain.some((one) => this.stateOf(one) === AchieveState.claimable));
  }

  /** The first reward of the last achievement of a chain. */
  getLastAwardByAchievementTypeAndType(achievementType: number, type: number): Reward | undefined {
    const chain = this.chainOf(achievementType, type);
    return [...chain].sort((one, other) => other.subType - one.subType)[0]?.awardArr[0];
  }

  chainOf(achievementType: number, type: number): readonly AchievementVO[] {
    return this.achInfo.get(achievementType)?.get(type) ?? [];
  }

  isInGUAJIMap(): boolean {
    return GConst.SCENE_CROSS_GUAJI_ARR.includes(GConst.curSceneId);
  }

  /** Seconds since the counters were taken, as far as they were spent there. */
  get sinceEntry(): number {
    return this.entryMapTime > 0 && this.isInGUAJIMap() ? Math.max(serverNow() - this.entryMapTime, 0) : 0;
  }

  /** It counts time on the maps, and the player is there. */
  counts({ type }: AchievementVO): boolean {
    return type === HANG_UP_TIME && this.entryMapTime > 0 && this.isInGUAJIMap();
  }

  /** How far one is by now: time on the maps goes on by itself. */
  reached({ type, achieveNum }: AchievementVO): number {
    return Math.floor(achieveNum + (type === HANG_UP_TIME ? this.sinceEntry : 0));
  }

  /** What time alone takes is done without word from the server. */
  stateOf(one: AchievementVO): number {
    const isDone =
      one.achieveState === AchieveState.open && this.counts(one) && this.reached(one) >= one.needNum;
    return isDone ? AchieveState.claimable : one.achieveState;
  }

  /** Seconds that the player may still hang up today. */
  get timeLeft(): number {
    return ALLOWANCE - this.fightTime - this.sinceEntry;
  }

  private add(one: AchievementVO): void {
    const chains = this.achInfo.get(one.achievementType) ?? new Map<number, AchievementVO[]>();
    this.achInfo.set(one.achievementType, chains);
    chains.set(one.type, [...(chains.get(one.type) ?? []), one]);
  }

  /** Those that count today: for good, and of the day or else of every day. */
  private chains(): AchievementVO[][] {
    const today = GConst.MY_LOGIN_INFO.getServerDay();
    const day = this.achInfo.get(today) ?? this.achInfo.get(EVERY_DAY);
    return [this.achInfo.get(0), day].flatMap((chains) => [...(chains?.values() ?? [])]);
  }

  private chooseHeads(): void {
    const [open, done]: [AchievementVO[], AchievementVO[]] = [[], []];
    for (const chain of this.chains()) {
      chain.sort(inOrder);
      const isDone = isClaimed(chain[0]);
      const head = isDone ? chain[chain.length - 1] : chain[0];
      head.styleType = StyleType.head;
      (isDone ? done : open).push(head);
    }
    for (const heads of [open, done]) heads.sort((one, other) => other.sort - one.sort);
    this.showAchInfo = [...open, ...done];
    this.minInfo = open.slice(0, IN_COPY);
  }
}

const isClaimed = ({ achieveState }: AchievementVO): boolean => achieveState === AchieveState.claimed;

/** What is left to do from the lowest up, then what is done from the highest down. */
function inOrder(one: AchievementVO, other: AchievementVO): number {
  const [isOneDone, isOtherDone] = [isClaimed(one), isClaimed(other)];
  if (isOneDone !== isOtherDone) return isOneDone ? 1 : -1;
  return (one.subType - other.subType) * (isOneDone ? -1 : 1);
}
