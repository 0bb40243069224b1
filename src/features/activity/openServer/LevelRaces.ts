import { ConfigData, type Table } from '../../../core/ConfigData';
import { ItemConst } from '../../../core/constants/ItemConst';
import { allBy } from '../../../core/lookups';
import { HeroModel } from '../../../model/companion/HeroModel';
import { StrengthenModel } from '../../../model/equipment/StrengthenModel';
import { BagModel } from '../../../model/item/BagModel';
import type { Reward } from '../../../model/item/SItem';
import { RoleModel } from '../../../model/role/RoleModel';
import { ArtifactModel } from '../../growth/souls/ArtifactModel';
import { SoulModel } from '../../growth/souls/SoulModel';

/** A step of a race, with rewards for the first who reach it. */
export interface LevelRankRow {
  id: number;
  activityId: number;
  /** What is measured. */
  type: number;
  num: number;
  quota: number;
  /** With "%u" for the number. */
  awardText: string;
  reward: readonly Reward[];
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    LevelRank: Table<LevelRankRow>;
  }
}

export const SRewardState = { due: 0, short: 1, claimed: 2, soldOut: 3 } as const;

const { InventorytypeLinJin, InventorytypeShenShi } = ItemConst;

/** The stage of the piece that is worn in a slot. */
const wornStage = (slot: number): number =>
  BagModel.ins()
    .getContainerList(BagModel.ID_EQUIP)
    .find((item) => item?.getLocalInfo?.inventorytype === slot)?.getLocalInfo?.advance ?? 0;

/** What races measure, by their type. */
const VALUES: Record<number, () => number> = {
  1: () => RoleModel.ins().info.level,
  2: () => RoleModel.ins().info.zslevel,
  3: () => SoulModel.ins().getLvById(1),
  4: () => SoulModel.ins().getLvById(2),
  5: () => SoulModel.ins().getLvById(3),
  6: () => wornStage(InventorytypeLinJin),
  7: () => wornStage(InventorytypeShenShi),
  8: () => ArtifactModel.ins().getLvById(1),
  9: () => StrengthenModel.ins().getQuechAllLv(),
  10: () => HeroModel.ins().getTotalFight(),
  11: () => StrengthenModel.ins().getMaxStrenLv(),
};

export const getCheckLv = (type: number): number => VALUES[type]?.() ?? 0;

/** Races to a level, in which only so many get a reward. */
export class LevelRaces {
  private readonly quotas = new Map<number, number>();
  private readonly claimed = new Set<number>();

  /** How many rewards are left, by their steps. */
  setQuotas(pairs: readonly number[][]): void {
    for (const [id, left] of pairs) this.quotas.set(id, left);
  }

  setClaims(pairs: readonly number[][]): void {
    for (const [id, flag] of pairs) if (flag === 1) this.claimed.add(id);
  }

  quotaOf({ id, quota }: LevelRankRow): number {
    return this.quotas.get(id) ?? quota;
  }

  stateOf(row: LevelRankRow): number {
    if (this.claimed.has(row.id)) return SRewardState.claimed;
    if (this.quotaOf(row) <= 0) return SRewardState.soldOut;
    return getCheckLv(row.type) >= row.num ? SRewardState.due : SRewardState.short;
  }

  /** The steps of a race: what can be taken first, what is gone last. */
  getActDataList(activityId: number): LevelRankRow[] {
    return [...allBy(ConfigData.ins().LevelRank, { activityId })].sort(
      (one, other) => this.stateOf(one) - this.stateOf(other),
    );
  }

  checkRedByActId(activityId: number): boolean {
    return this.getActDataList(activityId).some((row) => this.stateOf(row) === SRewardState.due);
  }

  /** Nothing is left for this player. */
  checkLevelEnd(activityId: number): boolean {
    return this.getActDataList(activityId).every((row) => this.stateOf(row) > SRewardState.short);
  }
}
