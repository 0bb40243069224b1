import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { RoleModel } from './RoleModel';
import type { RoleVo } from './RoleVo';

/** An achievement: a number that the player must reach for a reward. */
interface AchievementRow {
  id: number;
  type: number;
  index: number;
  /** The number that the player must reach. */
  times: number;
  /** The reward in honour points. */
  scoreAward: number;
  /** The reward in gold. */
  moneyAward: number;
  desc1?: string;
  /** The category: one of the `INDEX_…` constants of `MedalModel`. */
  sort: number;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    Achievement: Table<AchievementRow>;
  }
}

const AwardState = { open: 0, reached: 1, claimed: 2 } as const;

/** An achievement with the player's progress. */
export interface Achievement extends AchievementRow {
  /** The number that the player has reached so far. */
  cur: number;
  status: (typeof AwardState)[keyof typeof AwardState];
}

/** The states in the order in which achievements are listed. */
const STATE_ORDER: readonly number[] = [AwardState.reached, AwardState.open, AwardState.claimed];

/** Keeps the player's achievements by category. */
export class MedalModel extends BaseClass {
  static readonly INDEX_LOGINDAY = 1;
  static readonly INDEX_LEVELUP = 2;
  static readonly INDEX_KILLBOSS = 3;
  static readonly INDEX_STRENGTHEN = 4;
  static readonly INDEX_ATTACK = 5;
  /** Functions that read the player's progress, by category. */
  private static readonly progress: Record<number, (role: RoleVo) => number> = {
    [MedalModel.INDEX_LOGINDAY]: (role) => role.loginday,
    [MedalModel.INDEX_LEVELUP]: (role) => role.level,
    [MedalModel.INDEX_KILLBOSS]: (role) => role.killbossnum,
    [MedalModel.INDEX_STRENGTHEN]: (role) => role.strengThenNum,
    [MedalModel.INDEX_ATTACK]: (role) => role.attackMaxNum,
  };

  /** The achievements of each category. */
  readonly medalObj = new Map<number, Achievement[]>();
  /** The achievements whose rewards the player has claimed. */
  medalStateArr: readonly (readonly [type: number, index: number])[] = [];

  /** The categories in the order of the table. */
  get medalTypeArr(): number[] {
    return [...this.medalObj.keys()];
  }

  setLocalCfg(): void {
    this.medalObj.clear();
    for (const row of Object.values(ConfigData.ins().Achievement)) {
      const group = this.medalObj.get(row.sort) ?? [];
      this.medalObj.set(row.sort, [...group, { ...row, cur: 0, status: AwardState.open }]);
    }
  }

  /** Takes over the claimed rewards from the server, and updates all achievements. */
  setServiceData(claimed: readonly (readonly [type: number, index: number])[] | undefined): void {
    this.medalStateArr = claimed ?? [];
    for (const category of this.medalTypeArr.sort((a, b) => a - b)) this.checkObjByType(category);
  }

  /** Updates the progress and the state of a category's achievements, and sorts them. */
  checkObjByType(category: number): void {
    const group = this.medalObj.get(category);
    if (!group) return;
    const progress = MedalModel.progress[category]?.(RoleModel.ins().info) ?? 0;
    for (const achievement of group) {
      achievement.cur = progress;
      achievement.status = this.stateOf(achievement);
    }
    group.sort((a, b) => STATE_ORDER.indexOf(a.status) - STATE_ORDER.indexOf(b.status));
  }

  /** Returns the category if the player can claim a reward there, otherwise −1. */
  hasGainAward(category: number): number {
    const isReached = ({ status }: Achievement) => status === AwardState.reached;
    return this.medalObj.get(category)?.some(isReached) ? category : -1;
  }

  /** The first category in which the player can claim a reward; −1 if there is none. */
  getNextAward(): number {
    const categories = this.medalTypeArr.sort((a, b) => a - b);
    return categories.find((category) => this.hasGainAward(category) !== -1) ?? -1;
  }

  private stateOf({ type, index, times, cur }: Achievement): Achievement['status'] {
    const isClaimed = this.medalStateArr.some(
      ([claimedType, claimedIndex]) => claimedType === type && claimedIndex === index,
    );
    if (isClaimed) return AwardState.claimed;
    return cur >= times ? AwardState.reached : AwardState.open;
  }
}
