import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import type { Reward } from '../item/SItem';
import { RoleModel } from '../role/RoleModel';
import type { BossRewardRow } from '../role/turnTasks';
import type { BossRow } from './records';

declare module '../../core/ConfigData' {
  interface ConfigTables {
    BossNormal: Table<{ number: number; normalRewards: readonly Reward[] }>;
  }
}

/** How it stands with the reward of a group. */
export const GroupState = { open: -1, claimable: 0, taken: 1 } as const;

interface KillRecord {
  isClaimed: boolean;
  killed: readonly number[];
}

/** What killing bosses pays: once a day for their number, and once for all of a group. */
export class BossRewardModel extends BaseClass {
  /** Not 0 once the reward of the day was taken. */
  hasNormalReward = 0;
  /** Bosses killed today. */
  normalReward = 0;
  /** What the player has killed, by group. */
  readonly firstKillBoss = new Map<number, KillRecord>();

  /** The groups that the player sees, in their order. */
  get ConBossList(): BossRewardRow[] {
    const { level, zslevel } = RoleModel.ins().info;
    return Object.values(ConfigData.ins().BossRewardView)
      .filter(({ bossReincarnation, levelLimit }) => zslevel >= bossReincarnation && level >= levelLimit)
      .sort((a, b) => a.sort - b.sort);
  }

  getNormalReward(): { number: number; normalRewards: readonly Reward[] } | undefined {
    return ConfigData.ins().BossNormal[1];
  }

  getMonsterInfo(creature: number): BossRow | undefined {
    return ConfigData.ins().Boss[creature];
  }

  isBossKilled(group: number, creature: number): boolean {
    return this.firstKillBoss.get(group)?.killed.includes(creature) ?? false;
  }

  getAwardBossRewardState(group: number): number {
    const record = this.firstKillBoss.get(group);
    const bosses = ConfigData.ins().BossRewardView[group]?.creatureIds ?? [];
    if (!record || record.killed.length < bosses.length) return GroupState.open;
    return record.isClaimed ? GroupState.taken : GroupState.claimable;
  }

  isNormalRed(): boolean {
    const { number = Number.POSITIVE_INFINITY } = this.getNormalReward() ?? {};
    return this.hasNormalReward === 0 && this.normalReward >= number;
  }

  isOfferRed(): boolean {
    return this.ConBossList.some(({ type }) => this.getAwardBossRewardState(type) === GroupState.claimable);
  }

  isRed(): boolean {
    return this.isNormalRed() || this.isOfferRed();
  }
}
