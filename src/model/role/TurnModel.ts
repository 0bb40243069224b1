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

const JOB_ATTACKS = ['', '物攻', '魔攻', '道攻'];

/**
 * What other features know for turn tasks, by task type, and the names of rewards. A feature that isn't there counts as nothing reached.
 */
export const turnSources = {
  values: new Map<number, (task: ReincarnationTaskRow) => number>(),
  names: new Map<TurnRewardType, (id: number) => string>(),
};

const NUMERALS = [
  ...['零', '一', '二', '三', '四', '五', '六', '七', '八', '九', '十'],
  ...['十一', '十二', '十三', '十四', '十五', '十六', '十七', '十八', '十九', '二十'],
];

/** Reincarnation: the tasks of each turn level, what has been claimed and what can be. */
export class TurnModel extends BaseClass {
  readonly maxZhuanLv = 12;
  /** Turn levels from which recycling and the storage work anywhere. */
  huiShouZSLv = 1;
  cangkuZSLv = 2;
  /** Tasks whose rewards have been claimed. */
  turnReward: number[] = [];
  killBossNum = 0;
  isSendReward = false;
  isClickReward = false;
  isStopRefReward = false;

  private gifts = bitsOf(0, 32);
  private levels: Map<number, ReincarnationInfoRow> | undefined;
  private tasks: Map<number, TurnVo[]> | undefined;
  private readonly rewards = new Map<string, TurnRewardVo[]>();
  private entryOpen = true;

  private get info(): RoleVo {
    return RoleModel.ins().info;
  }

  /** A number as the names of turns write it; beyond twenty in digits. */
  numeral(level: number): string {
    return NUMERALS[level] ?? `${level}`;
  }

  initCfg(): void {
    const first = (row: number) => ConfigData.ins().CommonParams[row]?.Params?.[0];
    this.huiShouZSLv = first(122) ?? this.huiShouZSLv;
    this.cangkuZSLv = first(123) ?? this.cangkuZSLv;
  }

  unlockReward(): void {
    this.isSendReward = false;
  }

  getRealLv(level: number): number {
    return Math.min(level, this.maxZhuanLv);
  }

  getTurnAllInfo(): ReincarnationInfoRow[] {
    return [...this.infoByLevel().values()].filter((row) => row.level > 0);
  }

  getTurnInfoCfgByLv(level: number): ReincarnationInfoRow | undefined {
    return this.infoByLevel().get(level);
  }

  getTurnTaskCfg(index: number): ReincarnationTaskRow | undefined {
    return ConfigData.ins().ReincarnationTask[index];
  }

  /** The tasks of a turn level, by their numbers. */
  getTaskArr(level: number): readonly TurnVo[] {
    this.tasks ??= groupTasks();
    return this.tasks.get(this.getRealLv(level)) ?? [];
  }

  getTurnVO(level: number, index: number): TurnVo | undefined {
    return this.info.job === JobEnum.None
      ? undefined
      : this.getTaskArr(level).find((task) => task.index === index);
  }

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

  /** A task in words, and whether it is done; `done` shows it as a level already passed. */
  getTurnTaskData(task: TurnVo | undefined, done = false): { desc: string; isFinsh: boolean } | undefined {
    const row = task && this.getTurnTaskCfg(task.index);
    if (!row) return undefined;
    const need = shownNeed(row, task.need);
    const value = done ? need : this.getTaskValue(row.index);
    const isFinsh = value >= need;
    if (row.taskType === TaskType.FirstKills || row.taskType === TaskType.WarSoul)
      return { desc: row.des, isFinsh };
    const words: unknown[] = [isFinsh ? ColorConst.UI_GREEN : ColorConst.UI_RED, Math.min(value, need), need];
    if (row.taskType === TaskType.Attack) words.unshift(JOB_ATTACKS[this.info.job]);
    return { desc: Lang.fill(row.des, ...words), isFinsh };
  }

  /** Skills and equipment of a turn level for the own job. */
  getReardList(level: number): readonly TurnRewardVo[] | undefined {
    return this.getRwds(level)?.filter((reward) => reward.type !== TurnRewardType.Map);
  }

  /** Maps, skills and equipment of a turn level for the own job. */
  getRwds(level: number): readonly TurnRewardVo[] | undefined {
    const { job } = this.info;
    if (job === JobEnum.None) return undefined;
    const key = `${job}:${level}`;
    let list = this.rewards.get(key);
    if (!list) this.rewards.set(key, (list = this.makeRewards(level, job)));
    return list;
  }

  /** Bit n − 1 says that the gift of turn level n was claimed. @returns whether that is new. */
  saveTurnRe(mask: number): boolean {
    const before = this.gifts;
    this.gifts = bitsOf(mask, 32);
    return this.gifts.some((isClaimed, i) => isClaimed !== before[i]);
  }

  isGetLiBao(level: number): boolean {
    return this.gifts[level - 1] ?? false;
  }

  /** Something can be claimed, or the next turn can be made. */
  hasTurnRed(): boolean {
    const { zslevel } = this.info;
    for (let level = 1; level <= zslevel; level++) if (!this.isGetLiBao(level)) return true;
    const tasks = this.getTaskArr(zslevel + 1);
    const reached = tasks.filter((task) => {
      const row = this.getTurnTaskCfg(task.index);
      return row !== undefined && this.getTaskValue(task.index) >= neededNow(row, task.need);
    });
    if (reached.some((task) => !this.turnReward.includes(task.index))) return true;
    return reached.length === tasks.length;
  }

  hasOpenTurn(): boolean {
    const { zslevel, level } = this.info;
    if (zslevel >= this.maxZhuanLv) return true;
    const row = this.getTurnInfoCfgByLv(zslevel + 1);
    if (!row) return false;
    const day = GConst.MY_LOGIN_INFO.getServerDay();
    return day >= row.day && TaskTraceModel.ins().taskId > row.taskId && level >= row.playerLevel;
  }

  /** Levels that the role still lacks for a turn level. */
  getOneTurnOpenDisLevel(level: number): number {
    const row = this.getTurnInfoCfgByLv(level);
    return row ? row.playerLevel - this.info.level : 0;
  }

  /** Whether the way to reincarnation still leads anywhere; once it doesn't, it never does again. */
  isHasTrun(): boolean {
    if (!this.entryOpen || this.info.zslevel < this.maxZhuanLv) return this.entryOpen;
    this.entryOpen = this.gifts.slice(0, this.maxZhuanLv).includes(false);
    return this.entryOpen;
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
    return [
      ...(row.mapId ?? []).map(make(TurnRewardType.Map)),
      ...(row.skillId ?? []).slice(job - 1, job).map(make(TurnRewardType.Skill)),
      ...(row.equipId ?? []).slice(job - 1, job).map(make(TurnRewardType.Equipment)),
    ];
  }
}
