import type { Table } from '../../../../core/ConfigData';
import type { Reward } from '../../../../model/item/SItem';

interface AchievementRow {
  id: number;
  /** 0 for good, a server day for that day alone, or every day without rows of its own. */
  achievementType: number;
  /** What is counted; rows of one kind are a chain. */
  type: number;
  subType: number;
  sort: number;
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
/** The row that speaks for a chain, another of it, and the one that unfolds it. */
export const StyleType = { head: 1, member: 2, more: 3 } as const;
/** Seconds on the maps are counted by this kind. */
export const HANG_UP_TIME = 7;

/** One achievement of the hang-up maps, and how far it is. */
export class AchievementVO {
  id = 0;
  type = 0;
  subType = 0;
  sort = 0;
  achievementType = 0;
  needNum = 0;
  awardArr: readonly Reward[] = [];
  desc = '';
  achieveState: number = AchieveState.open;
  achieveNum = 0;
  achieveTime = 0;
  styleType: number = StyleType.member;

  static of(row: AchievementRow): AchievementVO {
    const {
      id,
      type,
      subType,
      sort,
      achievementType,
      times: needNum,
      goodsAward: awardArr,
      desc1: desc,
    } = row;
    return Object.assign(new AchievementVO(), {
      ...{ id, type, subType, sort, achievementType, needNum, awardArr, desc },
    });
  }

  copy(other: AchievementVO): this {
    return Object.assign(this, other);
  }

  /** Names the chain that it belongs to. */
  get chain(): string {
    return `${this.achievementType}_${this.type}`;
  }
}
