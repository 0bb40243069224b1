import { ConfigData, type Table } from '../../../core/ConfigData';
import type { Reward } from '../../../model/item/SItem';

/** A floor of the secret realm. */
export interface HeroTowerRow {
  floor: number;
  name: string;
  /** What clearing it gives. */
  reward: readonly Reward[];
  /** What waits for the player once it is cleared. */
  stageReward: readonly Reward[];
  /** 2 marks a floor towards which the progress is counted. */
  xsReward: number;
  /** Its monsters, each as a list: see `MonsterCell`. */
  firstMonster: readonly (readonly (string | number)[])[];
  /** Recommended power. */
  fight: number;
  /** Level and turn needed to challenge it. */
  requiredlevel: number;
  spquiredlevel: number;
  /** Level and turn from which nobody is warned of it any more. */
  wrequiredlevel: number;
  wspquiredlevel: number;
  /** Stage of the branded set that breaks its boss's shield. */
  rimeglowdemand: number;
  /** Level for which it is meant. */
  level: number;
  /** Seconds to clear it. */
  time: number;
  /** What each minute brings while it is the highest cleared floor: things, and experience. */
  hangReward: readonly Reward[];
  hangReward2: number;
  /** Shown for that experience. */
  itemId: number;
}

/** Places in the list of a monster. */
export const MonsterCell = { look: 4, name: 5 } as const;

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    HeroTower: Table<HeroTowerRow>;
  }
}

/** The floors from the lowest up. */
export const floors = (): HeroTowerRow[] =>
  Object.values(ConfigData.ins().HeroTower).sort((a, b) => a.floor - b.floor);
