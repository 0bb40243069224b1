import { ConfigData } from '../../../core/ConfigData';
import type { TaskTrace } from '../../../core/events/TaskEvent';
import { GConst } from '../../../core/GConst';
import { MovieUIType } from '../../../core/kinds';
import { Observer } from '../../../core/Observer';
import { TimerManager } from '../../../core/TimerManager';
import { Lang } from '../../../core/texts/Lang';
import type { UIMovie } from '../../../figures/movies/UIMovie';
import { PoolAnimation } from '../../../figures/PoolAnimation';
import { UI_TaskItem } from '../../../gen/Main';
import { BossRewardModel, GroupState } from '../../../model/boss/BossRewardModel';
import { MergeJobEvent } from '../../../model/role/MergeJobEvent';
import { TurnModel } from '../../../model/role/TurnModel';
import { TaskTraceModel } from '../../../model/task/TaskTraceModel';
import type { TaskRow } from '../../../model/task/taskRows';
import { getConditionDesc, isConditionCanDo } from '../conditions';
import type { EdictTaskData } from '../edict/EdictTaskData';
import { EdictTaskModel } from '../edict/EdictTaskModel';

/** Ids of the animations for a task with a reward to claim, and for a new task. */
const REWARD_EFFECT = 5901;
const NEW_EFFECT = 5902;
/** State of the task in which the player combines his two jobs. */
const MERGE_STATE = 1150;
/** The highest reincarnation level for which the texts have a Chinese numeral. */
const HIGHEST_NUMERAL = 12;
/** Pages of the row's layout for edicts and for reincarnation tasks. For other tasks, the table contains the page. */
const EDICT_PAGE = 4;
const REINCARNATION_PAGE = 5;

/** What a row in the list of tasks shows. */
interface Content {
  data: TaskTrace | EdictTaskData;
  title: string;
  text: string;
  /** Page of the row's layout (`m_c1`), which decides how the row looks. */
  page: number;
  /** Whether the task is finished, so that the player can hand it in. */
  isDone: boolean;
}

const green = (text: string) => `<font color='#5CAC54'>${text}</font>`;

/** A row in the list of tasks. It shows the task's title and what the player must do. */
export class TaskQuickItem extends UI_TaskItem {
  declare data: TaskTrace | EdictTaskData | null;
  private rewardMovie: UIMovie | null = null;
  private newMovie: UIMovie | null = null;

  upData(record: TaskTrace): void {
    const model = TaskTraceModel.ins();
    const row = model.getTaskVo(record.task_type, record.task_state);
    if (!row) return;
    const isDone = model.submitTask.includes(row.taskState);
    if (row.taskState === MERGE_STATE) {
      if (isDone) model.isjobTaskFinish = true;
      Observer.ins().notify(MergeJobEvent.MergeJobTaskLastUpdate, [isDone ? 1 : 0]);
    }
    const text = isDone ? textOfDone(row) : textOfOpen(row, record.task_param);
    this.show({ data: record, title: row.taskTitle, text, page: row.clientType, isDone });
  }

  /** Shows the task that the player must do for his next reincarnation level. */
  listZhuanSheng(record: TaskTrace): void {
    const model = TaskTraceModel.ins();
    const row = ConfigData.ins().ReincarnationTask[model.getReincarnationIndexByTaskState(record.task_state)];
    if (!row) return;
    const turns = TurnModel.ins();
    const { level, index } = row;
    const numeral = level <= HIGHEST_NUMERAL ? GConst.numArray[level] : level;
    this.show({
      data: record,
      title: `<font color='#da45ff'>[转生]${numeral}转任务</font>`,
      text: turns.getTurnTaskData(turns.getTurnVO(level, index))?.desc ?? row.des,
      page: REINCARNATION_PAGE,
      isDone: model.submitTask.includes(record.task_state),
    });
  }

  upEdictTaskData(task: EdictTaskData): void {
    this.show({
      data: task,
      title: green('[日常]诏令任务'),
      text: textOfEdict(task),
      page: EDICT_PAGE,
      isDone: EdictTaskModel.ins().isReady(task),
    });
  }

  /** Shows an animation because the player can claim a reward. */
  getRewardEff(): void {
    if (this.rewardMovie) return;
    this.rewardMovie = PoolAnimation.createUIMovie();
    this.rewardMovie.play(REWARD_EFFECT, MovieUIType.EffUI, true);
    this.m_mode.node = this.rewardMovie;
  }

  /** Plays the animation for a new task once. */
  getNewEff(): void {
    this.clearNewEffect();
    this.newMovie = PoolAnimation.createUIMovie();
    this.newMovie.play(NEW_EFFECT, MovieUIType.EffUI, false, () =>
      TimerManager.callLater(this, this.clearNewEffect),
    );
    this.m_eff.node = this.newMovie;
  }

  private show({ data, title, text, page, isDone }: Content): void {
    this.data = data;
    this.m_titleTxt.text = title;
    this.m_taskTxt.text = text;
    this.m_c1.selectedIndex = page;
    this.m_c2.selectedIndex = isDone ? 1 : 0;
    if (isDone) this.getRewardEff();
    else this.clearRewardEffect();
  }

  private clearRewardEffect(): void {
    this.m_mode.node = null;
    this.rewardMovie?.recycle();
    this.rewardMovie = null;
  }

  private clearNewEffect(): void {
    this.m_eff.node = null;
    this.newMovie?.recycle();
    this.newMovie = null;
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_TaskItem.URL]: TaskQuickItem;
  }
}

/** The text of a finished task that the player can hand in. */
function textOfDone(row: TaskRow): string {
  if (row.taskState === MERGE_STATE) return green('点击完成融合');
  const isBounty = TaskTraceModel.ins().isAwardTask(row);
  if (isBounty && BossRewardModel.ins().getAwardBossRewardState(row.subAttribute2) === GroupState.claimable)
    return `打开${green('悬赏')}领取奖励`;
  return green('点击领取奖励');
}

/**
 * The text of an unfinished task: a condition that the player doesn't meet, the next boss of a bounty, or the
 * progress.
 */
function textOfOpen(row: TaskRow, progress: number): string {
  if (!isConditionCanDo(row)) return getConditionDesc(row);
  const { taskDescribe, taskNum, subAttribute2 } = row;
  if (taskNum <= 0) return taskDescribe;
  const bounty = TaskTraceModel.ins().isAwardTask(row) && ConfigData.ins().BossRewardView[subAttribute2];
  if (!bounty) return Lang.fill(taskDescribe, progress, taskNum);
  const nextBoss = bounty.creatureIds?.find(
    (id) => ConfigData.ins().Boss[id] && !BossRewardModel.ins().isBossKilled(subAttribute2, id),
  );
  return nextBoss ? `击杀${green(ConfigData.ins().Boss[nextBoss].name)}` : taskDescribe;
}

function textOfEdict(task: EdictTaskData): string {
  const { index, monstreId, num } = task;
  const { killCount, rewardCount } = EdictTaskModel.ins();
  const isSummary = index === 0 || monstreId === 0;
  if (isSummary) return `完成${green('诏令任务')}${num - rewardCount}/${num}`;
  if (EdictTaskModel.ins().isReady(task)) return green('完成任务');
  const bossName = ConfigData.ins().Boss[monstreId]?.listName ?? '';
  return `击杀${green(bossName)}${killCount}/${num}`;
}
