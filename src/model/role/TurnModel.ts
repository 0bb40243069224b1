import { BaseClass } from '../../core/BaseClass';
import { bitsOf } from '../../core/bits';
import { ColorConst } from '../../core/ColorConst';
import { ConfigData } from '../../core/ConfigData';
import { JobEnum } from '../../core/enums';
import { GConst } from '../../core/GConst';
import { Lang } from '../../core/texts/Lang';
import { TaskTraceModel } from '../task/TaskTraceModel';
import { RoleModel } from './RoleModel';
import type { RoleVo } from './RoleVo';
import {
  groupTasks,
  neededNow,
  type ReincarnationInfoRow,
  type ReincarnationTaskRow,
  shownNeed,
  TaskType,
  type TurnVo,
} from './turnTasks';

export enum TurnRewardType {
  Map = 0,
  Skill = 1,
  Equipment = 2,
}

export interface TurnRewardVo {
  type: TurnRewardType;
  value: number;
  name: string;
}

/** The row of `CommonParams` with the reincarnation level from which the player can recycle items anywhere. */
const RECYCLING_ROW = 122;
/** The row of `CommonParams` with the reincarnation level from which the player can use the storage anywhere. */
const STORAGE_ROW = 123;
/** The names of the attacks, by job. */
const JOB_ATTACKS = ['', '物攻', '魔攻', '道攻'];

/** Functions that other features add, because only they know the player's progress or the name of a reward. */
export const turnSources = {
  /**
   * Functions that return the player's progress in a reincarnation task, by task type. Without one, the progress is 0.
   */
  values: new Map<number, (task: ReincarnationTaskRow) => number>(),
  /** Functions that return the name of a reward, by the kind of reward. */
  names: new Map<TurnRewardType, (id: number) => string>(),
};

/** The numbers from 0 to 20 in words. */
const NUMERALS = [...GConst.numArray, '十四', '十五', '十六', '十七', '十八', '十九', '二十'];

/** The reincarnation levels, their tasks, and the rewards that the player has claimed or can claim. */
export class TurnModel extends BaseClass {
  /** The highest reincarnation level. */
  readonly maxZhuanLv = 12;
  /** The reincarnation level from which the player can recycle items anywhere. */
  huiShouZSLv = 1;
  /** The reincarnation level from which the player can use the storage anywhere. */
  cangkuZSLv = 2;
  /** The tasks whose rewards the player has claimed. */
  turnReward: number[] = [];
  /** How many bosses the player has killed for the tasks of the type `KillBoss`. */
  killBossNum = 0;
  /** Whether a claimed reward is on its way. Until it arrives, the player can't claim another one. */
  isSendReward = false;
  /** Whether the player has claimed rewards of tasks, but not yet the gift of the level. */
  isClickReward = false;
  /** Whether the window shows the level just reached, whose gift can be claimed, in place of the next level. */
  isStopRefReward = false;

  /** Whether the gift of each level was claimed. The gift of level 1 is at index 0. */
  private gifts = bitsOf(0, 32);
  private levels: Map<number, ReincarnationInfoRow> | undefined;
  private tasks: Map<number, TurnVo[]> | undefined;
  /** The rewards of each level, by job and level. */
  private readonly rewards = new Map<string, TurnRewardVo[]>();
  /** The last result of `isHasTrun`. */
  private hasTurns = true;

  private get info(): RoleVo {
    return RoleModel.ins().info;
  }

  /** Writes a number in words, as the names of reincarnation levels do. Numbers above 20 are written in digits. */
  numeral(level: number): string {
    return NUMERALS[level] ?? `${level}`;
  }

  initCfg(): void {
    const readLevel = (row: number) => ConfigData.ins().CommonParams[row]?.Params?.[0];
    this.huiShouZSLv = readLevel(RECYCLING_ROW) ?? this.huiShouZSLv;
    this.cangkuZSLv = readLevel(STORAGE_ROW) ?? this.cangkuZSLv;
  }

  /** Allows the player to claim another reward. */
  unlockReward(): void {
    this.isSendReward = false;
  }

  /** The given level, but not more than the highest one. */
  getRealLv(level: number): number {
    return Math.min(level, this.maxZhuanLv);
  }

  /** All reincarnation levels from 1 on. */
  getTurnAllInfo(): ReincarnationInfoRow[] {
    return [...this.infoByLevel().values()].filter((row) => row.level > 0);
  }

  getTurnInfoCfgByLv(level: number): ReincarnationInfoRow | undefined {
    return this.infoByLevel().get(level);
  }

  getTurnTaskCfg(index: number): ReincarnationTaskRow | undefined {
    return ConfigData.ins().ReincarnationTask[index];
  }

  /** The tasks of a reincarnation level, sorted by index. */
  getTaskArr(level: number): readonly TurnVo[] {
    this.tasks ??= groupTasks();
    return this.tasks.get(this.getRealLv(level)) ?? [];
  }

  getTurnVO(level: number, index: number): TurnVo | undefined {
    if (this.info.job === JobEnum.None) return undefined;
    return this.getTaskArr(level).find((task) => task.index === index);
  }

  /** The player's progress in a task. */
  getTaskValue(index: number): number {
    const task = this.getTurnTaskCfg(index);
    if (!task) return 0;
    switch (task.taskType) {
      case TaskType.Attack:
        return [0, this.info.maxattack, this.info.maxmagicattack, this.info.maxtao][this.info.job] ?? 0;
      case TaskType.Level:
        return this.info.level;
      case TaskType.KillBoss:
        return this.killBossNum;
      default:
        return turnSources.values.get(task.taskType)?.(task) ?? 0;
    }
  }

  /**
   * Describes a reincarnation task, and tells whether it is finished. With `done`, it is shown as finished, whatever
   * the player's progress is: he has already reached the level that needs it.
   */
  getTurnTaskData(task: TurnVo | undefined, done = false): { desc: string; isFinsh: boolean } | undefined {
    const row = task && this.getTurnTaskCfg(task.index);
    if (!row) return undefined;
    const need = shownNeed(row, task.need);
    const value = done ? need : this.getTaskValue(row.index);
    const isFinsh = value >= need;
    const hasNoNumbers = row.taskType === TaskType.FirstKills || row.taskType === TaskType.WarSoul;
    if (hasNoNumbers) return { desc: row.des, isFinsh };
    const color = isFinsh ? ColorConst.UI_GREEN : ColorConst.UI_RED;
    const words: unknown[] = [color, Math.min(value, need), need];
    // The description of an attack task begins with the name of the attack.
    if (row.taskType === TaskType.Attack) words.unshift(JOB_ATTACKS[this.info.job]);
    return { desc: Lang.fill(row.des, ...words), isFinsh };
  }

  /** The skills and the equipment that a level gives to the player's job. */
  getReardList(level: number): readonly TurnRewardVo[] | undefined {
    return this.getRwds(level)?.filter((reward) => reward.type !== TurnRewardType.Map);
  }

  /** The maps, skills and equipment that a level gives to the player's job. */
  getRwds(level: number): readonly TurnRewardVo[] | undefined {
    const { job } = this.info;
    if (job === JobEnum.None) return undefined;
    const key = `${job}:${level}`;
    const known = this.rewards.get(key);
    if (known) return known;
    const rewards = this.makeRewards(level, job);
    this.rewards.set(key, rewards);
    return rewards;
  }

  /**
   * Stores which gifts the player has claimed. Each bit of `mask` stands for a level, bit 0 for level 1. Returns
   * whether anything has changed.
   */
  saveTurnRe(mask: number): boolean {
    const before = this.gifts;
    this.gifts = bitsOf(mask, 32);
    return this.gifts.some((isClaimed, i) => isClaimed !== before[i]);
  }

  /** Whether the player has claimed the gift of a level. */
  isGetLiBao(level: number): boolean {
    return this.gifts[level - 1] ?? false;
  }

  /** Whether the player can claim a gift or a reward, or reach the next level. */
  hasTurnRed(): boolean {
    const { zslevel } = this.info;
    const hasUnclaimedGift = this.gifts.slice(0, zslevel).includes(false);
    if (hasUnclaimedGift) return true;
    const tasks = this.getTaskArr(zslevel + 1);
    const reached = tasks.filter((task) => {
      const row = this.getTurnTaskCfg(task.index);
      return row !== undefined && this.getTaskValue(task.index) >= neededNow(row, task.need);
    });
    if (reached.some((task) => !this.turnReward.includes(task.index))) return true;
    return reached.length === tasks.length;
  }

  /** Whether the server day, the main task and the player's level allow the next reincarnation level. */
  hasOpenTurn(): boolean {
    const { zslevel, level } = this.info;
    if (zslevel >= this.maxZhuanLv) return true;
    const row = this.getTurnInfoCfgByLv(zslevel + 1);
    if (!row) return false;
    const day = GConst.MY_LOGIN_INFO.getServerDay();
    return day >= row.day && TaskTraceModel.ins().taskId > row.taskId && level >= row.playerLevel;
  }

  /** How many ordinary levels the player still needs for a reincarnation level; 0 or less if he has enough. */
  getOneTurnOpenDisLevel(level: number): number {
    const row = this.getTurnInfoCfgByLv(level);
    return row ? row.playerLevel - this.info.level : 0;
  }

  /**
   * Whether the window of reincarnations is still of use: the player hasn't reached the highest level, or has gifts
   * left. Once this is false, it stays false.
   */
  isHasTrun(): boolean {
    if (!this.hasTurns || this.info.zslevel < this.maxZhuanLv) return this.hasTurns;
    this.hasTurns = this.gifts.slice(0, this.maxZhuanLv).includes(false);
    return this.hasTurns;
  }

  private infoByLevel(): Map<number, ReincarnationInfoRow> {
    if (!this.levels) {
      const rows = Object.values(ConfigData.ins().ReincarnationInfo).sort((a, b) => a.level - b.level);
      this.levels = new Map(rows.map((row) => [row.level, row]));
    }
    return this.levels;
  }

  private makeRewards(level: number, job: number): TurnRewardVo[] {
    const row = this.getTurnInfoCfgByLv(level);
    if (!row) return [];
    const make = (type: TurnRewardType) => (value: number) => ({
      type,
      value,
      name: turnSources.names.get(type)?.(value) ?? '',
    });
    /** The ids that a column has for the job: one, several, or 0 for none. */
    const ofJob = (column: ReincarnationInfoRow['skillId']) =>
      (column || [])
        .slice(job - 1, job)
        .flat()
        .filter((id) => id > 0);
    return [
      ...(row.mapId || []).map(make(TurnRewardType.Map)),
      ...ofJob(row.skillId).map(make(TurnRewardType.Skill)),
      ...ofJob(row.equipId).map(make(TurnRewardType.Equipment)),
    ];
  }
}
