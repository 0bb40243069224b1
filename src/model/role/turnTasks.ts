import { ConfigData, type Table } from '../../core/ConfigData';
import type { Reward } from '../item/SItem';

export interface ReincarnationInfoRow {
  level: number;
  /** Server day from which the level is open. */
  day: number;
  /** Main task that must be behind the player. */
  taskId: number;
  playerLevel: number;
  /** One for each job. */
  skillId: number[];
  equipId: number[];
  mapId: number[];
  /** 1 has the level listed from the start. */
  preview: number;
  /** What the level brings, line by line. */
  newText: readonly string[];
  /** Its gift. */
  reward: readonly (readonly [itemId: number, count: number])[];
  /** For each job lines of what it gains: a name, "&" and a value. */
  text: readonly (readonly string[])[];
}

export interface ReincarnationTaskRow {
  index: number;
  level: number;
  taskType: number;
  taskNum: number;
  taskNum2: number;
  taskNum3: number;
  des: string;
  trans: string;
  tips: number;
  /** Diamonds that it pays. */
  award: number;
  /** 1 closes the window of turns when the player goes there. */
  close: number;
}

/** A group of bosses, each of whom has to fall once. */
export interface BossRewardRow {
  type: number;
  sort: number;
  name: string;
  /** Turn and level from which the player sees it. */
  bossReincarnation: number;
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

/** One task of a turn level. */
export interface TurnVo {
  index: number;
  need: number;
  /** Where it is done. */
  link: string;
  /** Item whose ways to obtain are shown instead, when above 0. */
  itemId: number;
}

/** Kinds of turn tasks that need special words or figures. */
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

const BRANDED_PIECES = 6;

/** The tasks of every turn level, by their numbers. */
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

const bossesOf = (row: ReincarnationTaskRow) =>
  ConfigData.ins().BossRewardView[row.taskNum]?.creatureIds?.length;

function needOf(row: ReincarnationTaskRow): number {
  if (row.taskType === TaskType.FirstKills) return bossesOf(row) ?? 2;
  return row.taskType === TaskType.BrandedSet ? BRANDED_PIECES : row.taskNum;
}

/** The need as the player reads it. */
export function shownNeed(row: ReincarnationTaskRow, need: number): number {
  if (row.taskType === TaskType.HeroLevel) return row.taskNum2;
  // The value of a war soul only says whether it is there.
  return row.taskType === TaskType.WarSoul ? 1 : need;
}

/** The need by which the red point goes. */
export function neededNow(row: ReincarnationTaskRow, need: number): number {
  return row.taskType === TaskType.FirstKills ? (bossesOf(row) ?? 0) : shownNeed(row, need);
}
