import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import type { Reward } from '../item/SItem';
import { RoleModel } from '../role/RoleModel';
import type { BossRewardRow } from '../role/turnTasks';
import type { BossRow } from './records';

declare module '../../core/ConfigData' {
  interface ConfigTables {
    /** The daily reward for killing bosses of any kind. `number` is how many the player must kill. */
    BossNormal: Table<{ number: number; normalRewards: readonly Reward[] }>;
  }
}

/** State of a group's reward: some of its bosses are still alive, the reward can be claimed, or it is claimed. */
export const GroupState = { open: -1, claimable: 0, taken: 1 } as const;

/** The player's progress in one group of bosses. */
interface KillRecord {
  /** Whether the player has claimed the group's reward. */
  isClaimed: boolean;
  /** Ids of the bosses that the player has killed. */
  killed: readonly number[];
}

/** The rewards for killing bosses: a daily one for their number, and one for each group whose bosses are all dead. */
export class BossRewardModel extends BaseClass {
  /** 0 until the player has claimed the daily reward. */
  hasNormalReward = 0;
  /** Number of bosses that the player has killed today. */
  normalReward = 0;
  /** The player's progress in each group, by the group's id. */
  readonly firstKillBoss = new Map<number, KillRecord>();

  /** The groups that the player's level and reincarnation level have opened, in the order of the window's list. */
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

  /** State of a group's reward: a value of `GroupState`. */
  getAwardBossRewardState(group: number): number {
    const record = this.firstKillBoss.get(group);
    const bosses = ConfigData.ins().BossRewardView[group]?.creatureIds ?? [];
    if (!record || record.killed.length < bosses.length) return GroupState.open;
    return record.isClaimed ? GroupState.taken : GroupState.claimable;
  }

  /** Whether the daily reward can be claimed. */
  isNormalRed(): boolean {
    const number = this.getNormalReward()?.number ?? Number.POSITIVE_INFINITY;
    return this.hasNormalReward === 0 && this.normalReward >= number;
  }

  /** Whether the reward of any group can be claimed. */
  isOfferRed(): boolean {
    return this.ConBossList.some(({ type }) => this.getAwardBossRewardState(type) === GroupState.claimable);
  }

  isRed(): boolean {
    return this.isNormalRed() || this.isOfferRed();
  }
}
