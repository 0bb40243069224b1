import { ConfigData, type Table } from '../../core/ConfigData';
import type { Reward } from '../item/SItem';

/** A reincarnation level: what the player needs for it, and what it gives him. */
export interface ReincarnationInfoRow {
  level: number;
  /** The day after the opening of the server from which the level can be reached. */
  day: number;
  /** The main task that the player must have finished. */
  taskId: number;
  /** The ordinary level that the player must have. */
  playerLevel: number;
  /** The new skills of each job: one id, or a list of ids. */
  skillId: readonly (number | readonly number[])[];
  /** The new equipment of each job: one id, or a list of ids. */
  equipId: readonly (number | readonly number[])[];
  /** The maps that the player can enter now. */
  mapId: number[];
  /** 1 if every player sees the level in the list. Other levels appear only when the player has nearly reached them. */
  preview: number;
  /** Describes the advantages of the level, line by line. */
  newText: readonly string[];
  /** The gift that the player can claim. */
  reward: readonly (readonly [itemId: number, count: number])[];
  /** For each job, the attributes that it gains. Each line has a name, "&" and a value. */
  text: readonly (readonly string[])[];
}

/** A task that the player must do for a reincarnation level. */
export interface ReincarnationTaskRow {
  index: number;
  /** The reincarnation level that needs the task. */
  level: number;
  /** One of `TaskType`. It says what the next three numbers mean; for most types, `taskNum` is the number to reach. */
  taskType: number;
  taskNum: number;
  taskNum2: number;
  taskNum3: number;
  /** The description, with places for a colour, the progress and the number to reach. */
  des: string;
  /** A link to the place where the player can do the task. */
  trans: string;
  /** An item that the player needs for the task; 0 for none. */
  tips: number;
  /** The reward in diamonds. */
  award: number;
  /** 1 if the window of reincarnations closes when the player follows the link. */
  close: number;
}

/** A group of bosses. The player gets a reward when he has killed each of them once. */
export interface BossRewardRow {
  type: number;
  sort: number;
  name: string;
  /** The reincarnation level that the player needs to see the group. */
  bossReincarnation: number;
  /** The level that the player needs to see the group. */
  levelLimit: number;
  creatureIds: readonly number[];
  firstRewards: readonly Reward[];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    ReincarnationInfo: Table<ReincarnationInfoRow>;
    ReincarnationTask: Table<ReincarnationTaskRow>;
    BossRewardView: Table<BossRewardRow>;
    CommonParams: Table<{ Params?: number[]; Params2?: number[] }>;
  }
}

/** A reincarnation task as windows use it. */
export interface TurnVo {
  index: number;
  /** The number that the player must reach. */
  need: number;
  /** A link to the place where the player can do the task. */
  link: string;
  /** If above 0, the player is shown how to get this item, and the link isn't used. */
  itemId: number;
}

/** The kinds of reincarnation tasks. */
export enum TaskType {
  Attack = 1,
  Level = 2,
  Strengthen = 4,
  FirstKills = 5,
  Floors = 6,
  BrandedSet = 7,
  HeroLevel = 8,
  WarSoul = 9,
  Lively = 10,
  KillBoss = 11,
  WornPieces = 13,
}

/** The number of pieces in a branded suit. */
const BRANDED_PIECES = 6;
/** The number of bosses for a task of the type `FirstKills` if the table doesn't list them. */
const DEFAULT_BOSSES = 2;

/** The tasks of each reincarnation level, sorted by index. */
export function groupTasks(): Map<number, TurnVo[]> {
  const byLevel = new Map<number, TurnVo[]>();
  for (const row of Object.values(ConfigData.ins().ReincarnationTask)) {
    const task = { index: row.index, link: row.trans, itemId: row.tips, need: needOf(row) };
    const list = byLevel.get(row.level);
    if (list) list.push(task);
    else byLevel.set(row.level, [task]);
  }
  for (const list of byLevel.values()) list.sort((a, b) => a.index - b.index);
  return byLevel;
}

/** The number of bosses that a task of the type `FirstKills` needs. */
const bossesOf = (row: ReincarnationTaskRow) =>
  ConfigData.ins().BossRewardView[row.taskNum]?.creatureIds?.length;

function needOf(row: ReincarnationTaskRow): number {
  if (row.taskType === TaskType.FirstKills) return bossesOf(row) ?? DEFAULT_BOSSES;
  return row.taskType === TaskType.BrandedSet ? BRANDED_PIECES : row.taskNum;
}

/** The number to reach, as a window shows it to the player. */
export function shownNeed(row: ReincarnationTaskRow, need: number): number {
  if (row.taskType === TaskType.HeroLevel) return row.taskNum2;
  // For a war soul, the progress is 1 if the player has it, otherwise 0.
  return row.taskType === TaskType.WarSoul ? 1 : need;
}

/** The number that the player must reach before the task gets a red dot. */
export function neededNow(row: ReincarnationTaskRow, need: number): number {
  return row.taskType === TaskType.FirstKills ? (bossesOf(row) ?? 0) : shownNeed(row, need);
}
