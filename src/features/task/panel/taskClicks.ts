import { ConfigData } from '../../../core/ConfigData';
import type { TaskTrace } from '../../../core/events/TaskEvent';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { textLinks } from '../../../core/textLinks';
import { BossRewardModel, GroupState } from '../../../model/boss/BossRewardModel';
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

/** Finds the lists beside the tasks. A list is missing when its feature isn't there. */
interface TaskLists {
  part<Name extends keyof SidePanels>(name: Name): SidePanels[Name] | null;
}

/** Handles a click on a task, if it is responsible for this task. Otherwise it returns false. */
type ClickStep = (row: TaskRow, record: TaskTrace, lists: TaskLists) => boolean;

/** These functions are called in this order, until one of them returns true. */
const STEPS: readonly ClickStep[] = [
  showMergingOfJobs,
  handIn,
  showWaysToGrow,
  startGuide,
  toggleBountyBosses,
  travelToCity,
  followLink,
];

/** The player has clicked a task in the panel. */
export function runTask(record: Tracked, lists: TaskLists): void {
  if (record instanceof EdictTaskData) {
    runEdict(record);
    return;
  }
  if (record.task_type === TaskTraceModel.ins().ReincarnaType) {
    ViewOpenManager.ins().openWindow(GConst.WINDOW_ZHUANSHENG);
    return;
  }
  const row = TaskTraceModel.ins().getTaskVo(record.task_type, record.task_state);
  if (row) STEPS.some((step) => step(row, record, lists));
}

/** Shows the boss of the edict, or leads the player to the NPC who offers edicts and gives the rewards. */
function runEdict(task: EdictTaskData): void {
  const boss = ConfigData.ins().Boss[task.monstreId];
  if (!boss || EdictTaskModel.ins().isReady(task)) {
    goToCityNpc(GConst.EdicTaskNpc);
    return;
  }
  const place = [boss.tab - 1, boss.subTab, task.monstreId];
  ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_BOSSFIGHT, place);
}

function showMergingOfJobs(row: TaskRow): boolean {
  const model = TaskTraceModel.ins();
  if (!model.isJobTask(row) || !model.isjobTaskFinish) return false;
  Observer.ins().notify(MergeJobEvent.SHOW_MERGING);
  return true;
}

/** Hands in a finished task. The reward of a bounty must be claimed in its window first. */
function handIn(row: TaskRow): boolean {
  const model = TaskTraceModel.ins();
  if (!model.submitTask.includes(row.taskState)) return false;
  const hasOpenedBounty = model.isAwardTask(row) && openClaimableBounty(row);
  if (!hasOpenedBounty) TaskService.ins().handIn(row.taskState);
  return true;
}

/**
 * Opens the window of the bounties if the reward of this bounty can be claimed. Returns whether the window was opened.
 */
function openClaimableBounty({ subAttribute2 }: TaskRow): boolean {
  const row = ConfigData.ins().BossRewardView[subAttribute2];
  if (!row || BossRewardModel.ins().getAwardBossRewardState(subAttribute2) !== GroupState.claimable)
    return false;
  ViewOpenManager.ins().openWindow(GConst.WINDOW_OFFER_REWARD, { tab: 1, subTab: (row.sort ?? 1) - 1 });
  return true;
}

/** The player isn't strong enough for his main task: shows or hides the ways to get stronger. */
function showWaysToGrow(row: TaskRow, record: TaskTrace, lists: TaskLists): boolean {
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

function startGuide(row: TaskRow): boolean {
  if (!TaskTraceModel.ins().isMainTask(row)) return false;
  return TaskGuideManager.ins().getGuide(GuideTypeEnum.onclicktask);
}

/** Shows or hides the bosses of a bounty. If its reward can be claimed, the window of the bounties opens. */
function toggleBountyBosses(row: TaskRow, _record: TaskTrace, lists: TaskLists): boolean {
  if (!TaskTraceModel.ins().isContainAwarTask(row)) return false;
  const list = lists.part('awardBossList');
  if (list?.visible) {
    list.hide();
    return true;
  }
  if (!ConfigData.ins().BossRewardView[row.subAttribute2]) return true;
  const hasOpenedBounty = openClaimableBounty(row);
  if (hasOpenedBounty || !list) return true;
  list.type = row.subAttribute2;
  list.show();
  lists.part('upgradeList')?.hide();
  TaskGuideManager.ins().showGuideId(GuideIDEnum.xuanshangType);
  return true;
}

/** Some tasks begin in the main city: the player is taken there first. */
function travelToCity({ taskState }: TaskRow): boolean {
  if (!MainTaskManager.ins().isTransferTips(taskState)) return false;
  TaskGuideManager.ins().showTransferTipsAlert();
  return true;
}

function followLink(row: TaskRow): boolean {
  textLinks.follow(row.links, [], row.jump);
  MainTaskManager.ins().isUnderWay = TaskTraceModel.ins().isMainTask(row);
  return true;
}
