import { BaseClass } from '../../../../core/BaseClass';
import { ConfigData } from '../../../../core/ConfigData';
import { GConst } from '../../../../core/GConst';
import { numberOf, parseList, parseObject, rowsOf } from '../../../../core/parseJson';
import { serverDate, serverTimeAt } from '../../../../core/serverDate';
import type { Reward } from '../../../../model/item/SItem';
import { isIn, now, type Period } from '../periods';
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
  isFirstData = false;
  /** Seconds spent there today. */
  fightTime = 0;
  /** Chains by the days on which they count, and by what they count. */
  achInfo = new Map<number, Chains>();
  /** Those that speak for their chains: open ones first. */
  showAchInfo: readonly AchievementVO[] = [];
  minInfo: readonly AchievementVO[] = [];

  /** An answer to the client's own question; the first one comes with the login. */
  takeAnswer(text: string): void {
    if (this.isFirstData) this.entryMapTime = now();
    this.isFirstData = true;
    this.setAchievementData(text);
  }

  setAchievementData(text: string): void {
    const data = parseObject(text);
    if (!data) return;
    const lifetime = new Map(pairsOf(data.type_param_data));
    const daily = new Map(pairsOf(data.daily_type_param_data));
    const claimed = new Map(pairsOf(data.reward_data));
    this.canEntryMap = Boolean(data.can_enter_map);
    this.fightTime = daily.get(HANG_UP_TIME) ?? 0;
    this.achInfo = new Map();
    for (const row of Object.values(ConfigData.ins.KuaFuAFKAchievement)) {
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
    return this.chains().some((chain) =>
      chain.some(({ achieveState }) => achieveState === AchieveState.claimable),
    );
  }

  /** The first reward of the last achievement of a chain. */
  getLastAwardByAchievementTypeAndType(achievementType: number, type: number): Reward | undefined {
    const chain = this.chainOf(achievementType, type);
    return [...chain].sort((one, other) => other.subType - one.subType)[0]?.awardArr[0];
  }

  chainOf(achievementType: number, type: number): readonly AchievementVO[] {
    return this.achInfo.get(achievementType)?.get(type) ?? [];
  }

  /** The period of today that runs now, by a row of `KuaFuNotice`. */
  getTimeById(id: number): Period | readonly [] {
    const { startTime = '', endTime = '' } = ConfigData.ins.KuaFuNotice[id] ?? {};
    const [starts, ends] = [startTime, endTime].map((text) => `${text}`.split(',').map(Number));
    const today = serverDate();
    for (let i = 0; i + 1 < Math.min(starts.length, ends.length); i += 2) {
      const at = (times: number[]) => serverTimeAt(today, times[i], times[i + 1]);
      if (isIn([at(starts), at(ends)])) return [at(starts), at(ends)];
    }
    return [];
  }

  isInGUAJIMap(): boolean {
    return GConst.SCENE_CROSS_GUAJI_ARR.includes(GConst.curSceneId);
  }

  /** Seconds since the counters were taken, as far as they were spent there. */
  get sinceEntry(): number {
    return this.entryMapTime > 0 && this.isInGUAJIMap() ? Math.max(now() - this.entryMapTime, 0) : 0;
  }

  /** It counts time on the maps, and the player is there. */
  counts({ type }: AchievementVO): boolean {
    return type === HANG_UP_TIME && this.entryMapTime > 0 && this.isInGUAJIMap();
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
