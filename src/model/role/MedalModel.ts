import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { RoleModel } from './RoleModel';
import type { RoleVo } from './RoleVo';

interface AchievementRow {
  id: number;
  type: number;
  index: number;
  times: number;
  scoreAward: number;
  moneyAward: number;
  desc1?: string;
  sort: number;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    Achievement: Table<AchievementRow>;
  }
}

const AwardState = { open: 0, reached: 1, claimed: 2 } as const;

/** A target with how far the player is. */
export interface Achievement extends AchievementRow {
  cur: number;
  status: (typeof AwardState)[keyof typeof AwardState];
}

/** Reached first, then open, then claimed. */
const ORDER = [1, 0, 2];

/** What the player is rewarded for, by category. */
export class MedalModel extends BaseClass {
  static readonly INDEX_LOGINDAY = 1;
  static readonly INDEX_LEVELUP = 2;
  static readonly INDEX_KILLBOSS = 3;
  static readonly INDEX_STRENGTHEN = 4;
  static readonly INDEX_ATTACK = 5;
  private static readonly progress: Record<number, (role: RoleVo) => number> = {
    [MedalModel.INDEX_LOGINDAY]: (role) => role.loginday,
    [MedalModel.INDEX_LEVELUP]: (role) => role.level,
    [MedalModel.INDEX_KILLBOSS]: (role) => role.killbossnum,
    [MedalModel.INDEX_STRENGTHEN]: (role) => role.strengThenNum,
    [MedalModel.INDEX_ATTACK]: (role) => role.attackMaxNum,
  };

  readonly medalObj = new Map<number, Achievement[]>();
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

  setServiceData(claimed: readonly (readonly [type: number, index: number])[] | undefined): void {
    this.medalStateArr = claimed ?? [];
    for (const category of this.medalTypeArr.sort((a, b) => a - b)) this.checkObjByType(category);
  }

  checkObjByType(category: number): void {
    const group = this.medalObj.get(category);
    if (!group) return;
    const cur = MedalModel.progress[category]?.(RoleModel.ins().info) ?? 0;
    for (const one of group) {
      const isClaimed = this.medalStateArr.some(([type, index]) => type === one.type && index === one.index);
      one.cur = cur;
      one.status = isClaimed ? AwardState.claimed : one.times <= cur ? AwardState.reached : AwardState.open;
    }
    group.sort((a, b) => ORDER[a.status] - ORDER[b.status]);
  }

  /** The category when something of it can be claimed, else −1. */
  hasGainAward(category: number): number {
    const isReached = ({ status }: Achievement) => status === AwardState.reached;
    return this.medalObj.get(category)?.some(isReached) ? category : -1;
  }

  getNextAward(): number {
    const categories = this.medalTypeArr.sort((a, b) => a - b);
    return categories.find((category) => this.hasGainAward(category) !== -1) ?? -1;
  }
}
