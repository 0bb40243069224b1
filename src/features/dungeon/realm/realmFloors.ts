import { ConfigData, type Table } from '../../../core/ConfigData';
import type { Reward } from '../../../model/item/SItem';

/** A floor of the secret realm. */
export interface HeroTowerRow {
  floor: number;
  name: string;
  /** The rewards that the player gets for the floor at once. */
  reward: readonly Reward[];
  /** An additional reward that the player claims in a window. Empty for most floors. */
  stageReward: readonly Reward[];
  /** 2 for a milestone: the progress bar counts the floors up to the next milestone. */
  xsReward: number;
  /** The monsters. `MonsterCell` says what the values of each one mean. */
  firstMonster: readonly (readonly (string | number)[])[];
  /** Recommended power. */
  fight: number;
  /** Level that the player needs. */
  requiredlevel: number;
  /** Reincarnation level that the player needs. */
  spquiredlevel: number;
  /** From this level on, a weak player isn't warned any more. He needs `wspquiredlevel`, too. */
  wrequiredlevel: number;
  /** From this reincarnation level on, a weak player isn't warned any more. He needs `wrequiredlevel`, too. */
  wspquiredlevel: number;
  /** Grade of the branded suit that breaks the boss's shield. */
  rimeglowdemand: number;
  /** Level of the players for whom the floor is made. */
  level: number;
  /** Seconds in which the player must clear the floor. */
  time: number;
  /** The items that the companions earn in a minute while this is the highest floor that the player has cleared. */
  hangReward: readonly Reward[];
  /** The experience that the companions earn in a minute while this is the highest cleared floor. */
  hangReward2: number;
  /** Id of the item whose icon stands for the experience of `hangReward2`. */
  itemId: number;
}

/** Indexes in the list of values of a monster. */
export const MonsterCell = { look: 4, name: 5 } as const;

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    HeroTower: Table<HeroTowerRow>;
  }
}

/** All floors, from the lowest to the highest. */
export const floors = (): HeroTowerRow[] =>
  Object.values(ConfigData.ins().HeroTower).sort((a, b) => a.floor - b.floor);
