import { ConfigData } from '../../../core/ConfigData';
import type { TaskTrace } from '../../../core/events/TaskEvent';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { textLinks } from '../../../core/textLinks';
import { BossRewardModel } from '../../../model/boss/BossRewardModel';
import { MergeJobEvent } from '../../../model/role/MergeJobEvent';
import { RoleModel } from '../../../model/role/RoleModel';
import { TaskTraceModel } from '../../../model/task/TaskTraceModel';
import type { TaskRow } from '../../../model/task/taskRows';
import { goToCityNpc } from '../../../world/travel';
import { getConditionDesc, isConditionCanDo } from '../conditions';
import { EdictTaskData } from '../edict/EdictTaskData';
import { EdictTaskModel } from '../edict/EdictTaskModel';
import { GuideIDEnum, GuideTypeEnum } from '../guide/guideTables';
import { TaskGuideManager } from '../guide/TaskGuideManager';
import { MainTaskManager } from '../MainTaskManager';
import { TaskService } from '../TaskService';
import type { SidePanels } from './sidePanels';
import type { Tracked } from './TrackedTasks';

const REWARD_WAITS = 0;

/** The lists beside the tasks; one that isn't there can't be opened. */
interface TaskLists {
  part<Name extends keyof SidePanels>(name: Name): SidePanels[Name] | null;
}

/** What a click on a task does. */
export function runTask(record: Tracked, lists: TaskLists): void {
  if (record instanceof EdictTaskData) runEdict(record);
  else if (record.task_type === TaskTraceModel.ins().ReincarnaType)
    ViewOpenManager.ins().openWindow(GConst.WINDOW_ZHUANSHENG);
  else {
    const row = TaskTraceModel.ins().getTaskVo(record.task_type, record.task_state);
    if (row) STEPS.some((step) => step(row, record, lists));
  }
}

function runEdict(task: EdictTaskData): void {
  const model = EdictTaskModel.ins();
  const boss = ConfigData.ins().Boss[task.monstreId];
  if (!boss || model.isReady(task)) {
    goToCityNpc(GConst.EdicTaskNpc);
    return;
  }
  const place = [boss.tab - 1, boss.subTab, task.monstreId];
  ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_BOSSFIGHT, place);
}

/** True when it was the thing to do. */
type Step = (row: TaskRow, record: TaskTrace, lists: TaskLists) => boolean;

const STEPS: readonly Step[] = [mergeJobs, handIn, growFirst, showGuide, showBounty, goToCity, followLink];

function mergeJobs(row: TaskRow): boolean {
  const model = TaskTraceModel.ins();
  if (!model.isJobTask(row) || !model.isjobTaskFinish) return false;
  Observer.ins().notify(MergeJobEvent.SHOW_MERGING);
  return true;
}

function handIn(row: TaskRow): boolean {
  if (!TaskTraceModel.ins().submitTask.includes(row.taskState)) return false;
  if (!TaskTraceModel.ins().isAwardTask(row) || !openBounty(row)) TaskService.ins().handIn(row.taskState);
  return true;
}

/** The window of bounties, when the reward of this one waits there. */
function openBounty({ subAttribute2 }: TaskRow): boolean {
  const row = ConfigData.ins().BossRewardView[subAttribute2];
  if (!row || BossRewardModel.ins().getAwardBossRewardState(subAttribute2) !== REWARD_WAITS) return false;
  ViewOpenManager.ins().openWindow(GConst.WINDOW_OFFER_REWARD, { tab: 1, subTab: (row.sort ?? 1) - 1 });
  return true;
}

function growFirst(row: TaskRow, record: TaskTrace, lists: TaskLists): boolean {
  const model = TaskTraceModel.ins();
  if (!model.isMainTask(row) || RoleModel.ins().info.level === 0 || isConditionCanDo(row)) return false;
  const ways = model.getUpgradeArr(row.strongerchannel);
  const list = lists.part('upgradeList');
  if (ways.length === 1 && ways[0].way[0] === GConst.WINDOW_HUANSHEN_MIJING) {
    TaskGuideManager.ins().showGuideId(GuideIDEnum.huanshengIcon);
  } else if (!list || ways.length === 0) {
    notices.tip(getConditionDesc(row));
  } else if (list.visible) {
    list.hide();
  } else {
    list.data = [record];
    list.show();
  }
  lists.part('awardBossList')?.hide();
  return true;
}

function showGuide(row: TaskRow): boolean {
  return TaskTraceModel.ins().isMainTask(row) && TaskGuideManager.ins().getGuide(GuideTypeEnum.onclicktask);
}

function showBounty(row: TaskRow, _record: TaskTrace, lists: TaskLists): boolean {
  if (!TaskTraceModel.ins().isContainAwarTask(row)) return false;
  const list = lists.part('awardBossList');
  if (list?.visible) {
    list.hide();
  } else if (ConfigData.ins().BossRewardView[row.subAttribute2] && !openBounty(row) && list) {
    list.type = row.subAttribute2;
    list.show();
    lists.part('upgradeList')?.hide();
    TaskGuideManager.ins().showGuideId(GuideIDEnum.xuanshangType);
  }
  return true;
}

function goToCity({ taskState }: TaskRow): boolean {
  if (!MainTaskManager.ins().isTransferTips(taskState)) return false;
  TaskGuideManager.ins().showTransferTipsAlert();
  return true;
}

function followLink(row: TaskRow): boolean {
  const model = TaskTraceModel.ins();
  textLinks.follow(row.links, [], row.jump);
  MainTaskManager.ins().isUnderWay = model.isMainTask(row);
  return true;
}
