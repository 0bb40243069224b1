import type { Table } from '../../../core/ConfigData';
import type { Cost } from '../../../model/item/cost';
import type { Reward } from '../../../model/item/SItem';
import type { Fields } from '../../../net/fields';

/** A kind of pickaxe. It decides what a dig brings. */
export interface MiningRow {
  type: number;
  name: string;
  cost: readonly Cost[];
  /** The reward of the player who digs. */
  reward: readonly Reward[];
  /** What another player gets who robs the mine. */
  reward2: readonly Reward[];
  /** What the player who digs loses if he is robbed. */
  reward3: readonly Reward[];
  /** Id of the effect that is shown on the mine. */
  effect: number;
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    Mining: Table<MiningRow>;
  }
}

/**
 * The fields of a mine in which a player digs, or whose reward he hasn't claimed yet. `robTime` is when it was robbed, and
 * `robBackTime` when the player took his loss back; both are 0 if that hasn't happened.
 */
export const MINE =
  'i32:playerId i32:mineId i32:robId i32:digEndTime i32:type str:name i32:robTime i32:robBackTime u32:power str:guildName str:robName i32:sex i32:job';
export type Mine = Fields<typeof MINE>;

/** The fields of an entry in the log of robberies. `type` is the pickaxe, and `optType` one of `DigMineRobType`. */
export const ROB_LOG = 'i32:time str:name i32:mineId i32:type i32:optType';
export type RobLog = Fields<typeof ROB_LOG>;

/** The fields of the result of a fight over a mine. The last four describe the opponent. */
export const ROB_RESULT = 'i32:mineId i32:type i32:action i32:outcome str:name u32:power i32:sex i32:job';

/** The kinds of entries in the log: the player has robbed, was robbed, or has taken his loss back. */
export enum DigMineRobType {
  Rob = 1,
  Lost = 2,
  RobBack = 3,
}

/** The results of a fight: whether the player has won a robbery, or has taken his loss back. */
export enum DigMineRobResultType {
  RobSucc = 1,
  RobFail = 2,
  RobBackSucc = 3,
  RobBackFail = 4,
}

/** The result of a fight over a mine. */
export interface RobResult {
  mineId: number;
  /** The pickaxe of the mine. */
  type: number;
  battleType: DigMineRobResultType | undefined;
  // The fields below describe the opponent.
  name: string;
  power: number;
  sex: number;
  job: number;
}

/** The reward of the player's dig. It waits until he claims it. */
export interface DigReward {
  /** The pickaxe with which the player has dug. */
  type: number;
  /** When the player was robbed, in server seconds; 0 if he wasn't. */
  robTime: number;
  /** When the player took his loss back, in server seconds; 0 if he didn't. */
  robBackTime: number;
  mineId: number;
  /** The robber's name. */
  name: string;
}

/** One round of a fight, in which both sides hit: the health that each side has left, and the number shown over it. */
export type Exchange = readonly [ownHp: number, ownText: number, enemyHp: number, enemyText: number];

/** A fight over a mine. The server has decided it; the client only plays it. 1 is the player, and 2 his opponent. */
export interface Duel {
  atk: readonly Exchange[];
  power1: number;
  power2: number;
  /** The opponent's name. */
  name: string;
  maxhp1: number;
  maxhp2: number;
  /** The player's health after the fight. */
  hp1: number;
  hp2: number;
  /** The opponent's clothes. */
  cloth: number;
  /** The opponent's weapon. */
  sword: number;
}
