import type { Table } from '../../../../core/ConfigData';
import type { Reward } from '../../../../model/item/SItem';

interface AchievementRow {
  id: number;
  /**
   * When the achievement counts: 0 for always, a server day for that day alone, or 77777 for all days that have no
   * achievements of their own.
   */
  achievementType: number;
  /** The deed that is counted. Achievements that count the same thing form a chain: the player reaches one after the other. */
  type: number;
  /** The position in the chain. */
  subType: number;
  /** Chains with a higher value are shown first. */
  sort: number;
  /** The count that the achievement needs. */
  times: number;
  goodsAward: readonly Reward[];
  desc1: string;
}

declare module '../../../../core/ConfigData' {
  interface ConfigTables {
    KuaFuAFKAchievement: Table<AchievementRow>;
  }
}

export const AchieveState = { open: 0, claimable: 1, claimed: 2 } as const;
/**
 * The kinds of rows in the window: the achievement that is always shown for its chain, another one of the chain, and the
 * row that shows or hides these others.
 */
export const StyleType = { head: 1, member: 2, more: 3 } as const;
/** `type` of achievements that count the seconds that the player spends on the maps for automatic fights. */
export const HANG_UP_TIME = 7;

/** An achievement of the maps for automatic fights, with the player's progress. */
export class AchievementVO {
  id = 0;
  type = 0;
  subType = 0;
  sort = 0;
  achievementType = 0;
  /** The count that the achievement needs. */
  needNum = 0;
  awardArr: readonly Reward[] = [];
  desc = '';
  /** One of `AchieveState`. */
  achieveState: number = AchieveState.open;
  /** The player's progress. When it reaches `needNum`, he can claim the reward. */
  achieveNum = 0;
  /** The server second at which the reward was claimed; 0 if it wasn't. */
  achieveTime = 0;
  /** The kind of row that shows the achievement, one of `StyleType`. */
  styleType: number = StyleType.member;

  static of(row: AchievementRow): AchievementVO {
    const achievement = new AchievementVO();
    achievement.id = row.id;
    achievement.type = row.type;
    achievement.subType = row.subType;
    achievement.sort = row.sort;
    achievement.achievementType = row.achievementType;
    achievement.needNum = row.times;
    achievement.awardArr = row.goodsAward;
    achievement.desc = row.desc1;
    return achievement;
  }

  copy(other: AchievementVO): this {
    return Object.assign(this, other);
  }

  /** The name of the chain to which the achievement belongs. */
  get chain(): string {
    return `${this.achievementType}_${this.type}`;
  }
}
