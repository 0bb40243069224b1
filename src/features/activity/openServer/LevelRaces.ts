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

/** A reward of a level race. */
export interface LevelRankRow {
  id: number;
  /** The activity to which the race belongs. */
  activityId: number;
  /** What the race compares: a key of `MEASURES`. */
  type: number;
  /** The level, or other number, that a player must reach. */
  num: number;
  /** How many players get the reward. */
  quota: number;
  /** The description of the reward. "%u" stands for `num`. */
  awardText: string;
  reward: readonly Reward[];
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    LevelRank: Table<LevelRankRow>;
  }
}

/**
 * The states of a reward: the player can claim it (`due`), his number is too low (`short`), he has claimed it, or other
 * players have got all of them. The rewards are listed in this order.
 */
export const SRewardState = { due: 0, short: 1, claimed: 2, soldOut: 3 } as const;

const { InventorytypeLinJin, InventorytypeShenShi } = ItemConst;

/** The stage of the equipment that the player wears in a slot; 0 if the slot is empty. */
function stageOfWorn(slot: number): number {
  const worn = BagModel.ins().getContainerList(BagModel.ID_EQUIP);
  const piece = worn.find((item) => item?.getLocalInfo?.inventorytype === slot);
  return piece?.getLocalInfo?.advance ?? 0;
}

/** What each type of race compares: functions that return the player's own level or other number. */
const MEASURES: Record<number, () => number> = {
  1: () => RoleModel.ins().info.level,
  2: () => RoleModel.ins().info.zslevel,
  3: () => SoulModel.ins().getLvById(1),
  4: () => SoulModel.ins().getLvById(2),
  5: () => SoulModel.ins().getLvById(3),
  6: () => stageOfWorn(InventorytypeLinJin),
  7: () => stageOfWorn(InventorytypeShenShi),
  8: () => ArtifactModel.ins().getLvById(1),
  9: () => StrengthenModel.ins().getQuechAllLv(),
  10: () => HeroModel.ins().getTotalFight(),
  11: () => StrengthenModel.ins().getMaxStrenLv(),
};

/** The player's level, or other number, that a race of this type compares. */
export const getCheckLv = (type: number): number => MEASURES[type]?.() ?? 0;

/** The level races: the first players who reach a certain level, or another number, get a reward. */
export class LevelRaces {
  /** How many players can still get each reward, by its id. */
  private readonly quotas = new Map<number, number>();
  /** Ids of the rewards that the player has claimed. */
  private readonly claimed = new Set<number>();

  /** Stores how many of each reward are left. The pairs consist of an id and a number. */
  setQuotas(pairs: readonly number[][]): void {
    for (const [id, left] of pairs) this.quotas.set(id, left);
  }

  /** Stores which rewards the player has claimed. The pairs consist of an id and a flag, which is 1 for a claimed one. */
  setClaims(pairs: readonly number[][]): void {
    for (const [id, flag] of pairs) {
      if (flag === 1) this.claimed.add(id);
    }
  }

  /** How many players can still get a reward. */
  quotaOf({ id, quota }: LevelRankRow): number {
    return this.quotas.get(id) ?? quota;
  }

  /** The state of a reward, one of `SRewardState`. */
  stateOf(row: LevelRankRow): number {
    if (this.claimed.has(row.id)) return SRewardState.claimed;
    if (this.quotaOf(row) <= 0) return SRewardState.soldOut;
    return getCheckLv(row.type) >= row.num ? SRewardState.due : SRewardState.short;
  }

  /** The rewards of a race, sorted by their states. */
  getActDataList(activityId: number): LevelRankRow[] {
    const rows = [...allBy(ConfigData.ins().LevelRank, { activityId })];
    return rows.sort((a, b) => this.stateOf(a) - this.stateOf(b));
  }

  /** Whether a reward of a race can be claimed. */
  checkRedByActId(activityId: number): boolean {
    return this.getActDataList(activityId).some((row) => this.stateOf(row) === SRewardState.due);
  }

  /** Whether the player can't get any more rewards in a race. */
  checkLevelEnd(activityId: number): boolean {
    return this.getActDataList(activityId).every((row) => this.stateOf(row) > SRewardState.short);
  }
}
