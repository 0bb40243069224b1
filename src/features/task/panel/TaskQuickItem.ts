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
import { BossRewardModel } from '../../../model/boss/BossRewardModel';
import { MergeJobEvent } from '../../../model/role/MergeJobEvent';
import { TurnModel } from '../../../model/role/TurnModel';
import { TaskTraceModel } from '../../../model/task/TaskTraceModel';
import type { TaskRow } from '../../../model/task/taskRows';
import { getConditionDesc, isConditionCanDo } from '../conditions';
import type { EdictTaskData } from '../edict/EdictTaskData';
import { EdictTaskModel } from '../edict/EdictTaskModel';

const REWARD_EFFECT = 5901;
const NEW_EFFECT = 5902;
const MERGE_STATE = 1150;
const REWARD_WAITS = 0;
const HIGHEST_NUMERAL = 12;
/** Page of the style for the day's bounties and for turns. */
const [EDICT_STYLE, TURN_STYLE] = [4, 5];

const green = (text: string) => `<font color='#5CAC54'>${text}</font>`;

/** A task in the panel: what it is called, and what is to be done next. */
export class TaskQuickItem extends UI_TaskItem {
  declare data: TaskTrace | EdictTaskData | null;
  private reward: UIMovie | null = null;
  private news: UIMovie | null = null;

  protected override onConstruct(): void {
    super.onConstruct();
    this.listen('removed', this, this.clearEffects);
  }

  upData(record: TaskTrace): void {
    const model = TaskTraceModel.ins();
    const row = model.getTaskVo(record.task_type, record.task_state);
    if (!row) return;
    const isDone = model.submitTask.includes(row.taskState);
    if (row.taskState === MERGE_STATE) {
      if (isDone) model.isjobTaskFinish = true;
      Observer.ins().notify(MergeJobEvent.MergeJobTaskLastUpdate, [isDone ? 1 : 0]);
    }
    const text = isDone ? doneText(row) : openText(row, record.task_param);
    this.show(record, row.taskTitle, text, row.clientType, isDone);
  }

  /** The task for the player's next turn. */
  listZhuanSheng(record: TaskTrace): void {
    const model = TaskTraceModel.ins();
    const row = ConfigData.ins().ReincarnationTask[model.getReincarnationIndexByTaskState(record.task_state)];
    if (!row) return;
    const turns = TurnModel.ins();
    const { level, index } = row;
    const text = turns.getTurnTaskData(turns.getTurnVO(level, index))?.desc ?? row.des;
    const numeral = level <= HIGHEST_NUMERAL ? GConst.numArray[level] : level;
    const title = `<font color='#da45ff'>[转生]${numeral}转任务</font>`;
    this.show(record, title, text, TURN_STYLE, model.submitTask.includes(record.task_state));
  }

  upEdictTaskData(task: EdictTaskData): void {
    const model = EdictTaskModel.ins();
    const { num } = task;
    const isReady = model.isReady(task);
    let text = `击杀${green(ConfigData.ins().Boss[task.monstreId]?.listName ?? '')}${model.killCount}/${num}`;
    if (task.index === 0 || task.monstreId === 0)
      text = `完成${green('诏令任务')}${num - model.rewardCount}/${num}`;
    else if (isReady) text = green('完成任务');
    this.show(task, green('[日常]诏令任务'), text, EDICT_STYLE, isReady);
  }

  getRewardEff(): void {
    if (this.reward) return;
    this.reward = PoolAnimation.createUIMovie();
    this.reward.play(REWARD_EFFECT, MovieUIType.EffUI, true);
    this.m_mode.node = this.reward;
  }

  /** Tells the player that the task is new. */
  getNewEff(): void {
    this.clearNews();
    this.news = PoolAnimation.createUIMovie();
    this.news.play(NEW_EFFECT, MovieUIType.EffUI, false, () => TimerManager.callLater(this, this.clearNews));
    this.m_eff.node = this.news;
  }

  private show(
    data: TaskTrace | EdictTaskData,
    title: string,
    text: string,
    style: number,
    isDone: boolean,
  ): void {
    this.data = data;
    this.m_titleTxt.text = title;
    this.m_taskTxt.text = text;
    this.m_c1.selectedIndex = style;
    this.m_c2.selectedIndex = isDone ? 1 : 0;
    if (isDone) this.getRewardEff();
    else this.clearReward();
  }

  private clearReward(): void {
    this.m_mode.node = null;
    this.reward?.recycle();
    this.reward = null;
  }

  private clearNews(): void {
    this.m_eff.node = null;
    this.news?.recycle();
    this.news = null;
  }

  private clearEffects(): void {
    this.clearReward();
    this.clearNews();
  }
}

function doneText(row: TaskRow): string {
  if (row.taskState === MERGE_STATE) return green('点击完成融合');
  const isBounty = TaskTraceModel.ins().isAwardTask(row);
  if (isBounty && BossRewardModel.ins().getAwardBossRewardState(row.subAttribute2) === REWARD_WAITS)
    return `打开${green('悬赏')}领取奖励`;
  return green('点击领取奖励');
}

function openText(row: TaskRow, progress: number): string {
  if (!isConditionCanDo(row)) return getConditionDesc(row);
  const { taskDescribe, taskNum, subAttribute2 } = row;
  if (taskNum <= 0) return taskDescribe;
  const bounty = TaskTraceModel.ins().isAwardTask(row) && ConfigData.ins().BossRewardView[subAttribute2];
  if (!bounty) return Lang.fill(taskDescribe, progress, taskNum);
  const next = bounty.creatureIds?.find(
    (id) => ConfigData.ins().Boss[id] && !BossRewardModel.ins().isBossKilled(subAttribute2, id),
  );
  return next ? `击杀${green(ConfigData.ins().Boss[next].name)}` : taskDescribe;
}
