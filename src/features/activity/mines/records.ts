import type { Table } from '../../../core/ConfigData';
import type { Cost } from '../../../model/item/cost';
import type { Reward } from '../../../model/item/SItem';
import type { Fields } from '../../../net/fields';

/** A kind of pickaxe: what it costs, what it brings, what robbers take and what their victim loses. */
export interface MiningRow {
  type: number;
  name: string;
  cost: readonly Cost[];
  reward: readonly Reward[];
  reward2: readonly Reward[];
  reward3: readonly Reward[];
  effect: number;
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    Mining: Table<MiningRow>;
  }
}

/** A dig, running or over; times are 0 for what hasn't happened. */
export const MINE =
  'i32:playerId i32:mineId i32:robId i32:digEndTime i32:type str:name i32:robTime i32:robBackTime i32:power str:guildName str:robName i32:sex i32:job';
export type Mine = Fields<typeof MINE>;

export const ROB_LOG = 'i32:time str:name i32:mineId i32:type i32:optType';
export type RobLog = Fields<typeof ROB_LOG>;

/** What came of a fight, told of the opponent. */
export const ROB_RESULT = 'i32:mineId i32:type i32:action i32:outcome str:name i32:power i32:sex i32:job';

/** What an entry of the log tells: the player robbed, was robbed, or took back what was his. */
export enum DigMineRobType {
  Rob = 1,
  Lost = 2,
  RobBack = 3,
}

export enum DigMineRobResultType {
  RobSucc = 1,
  RobFail = 2,
  RobBackSucc = 3,
  RobBackFail = 4,
}

export interface RobResult {
  mineId: number;
  /** The pickaxe of the mine. */
  type: number;
  battleType: DigMineRobResultType | undefined;
  name: string;
  power: number;
  sex: number;
  job: number;
}

/** What waits for the player once his dig is over. */
export interface DigReward {
  type: number;
  robTime: number;
  robBackTime: number;
  mineId: number;
  /** The robber's name. */
  name: string;
}

/** A blow for a blow: what each side has left, and the number that floats over it. */
export type Exchange = readonly [ownHp: number, ownText: number, enemyHp: number, enemyText: number];

/** A fight that the server has decided. */
export interface Duel {
  atk: readonly Exchange[];
  power1: number;
  power2: number;
  name: string;
  maxhp1: number;
  maxhp2: number;
  hp1: number;
  hp2: number;
  cloth: number;
  sword: number;
}
