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

/** Gives access to the lists beside the tasks. Returns null for a list whose feature is missing. */
interface TaskLists {
  part<Name extends keyof SidePanels>(name: Name): SidePanels[Name] | null;
}

/** A function that is called when a task is clicked. It returns false if it does nothing for this task. */
type ClickStep = (row: TaskRow, record: TaskTrace, lists: TaskLists) => boolean;

/** When a task is clicked, these functions are called in order until one returns true. */
const STEPS: readonly ClickStep[] = [
  showMergingOfJobs,
  handIn,
  showWaysToGrow,
  startGuide,
  toggleBountyBosses,
  travelToCity,
  followLink,
];

/** Handles a click on a task in the list. */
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

/**
 * Handles a click on an edict (a daily task to kill a boss). Takes the player to the NPC who gives the rewards, or
 * shows the boss.
 */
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

/** Hands in a finished task. For a bounty, the player must first claim the reward in another window. */
function handIn(row: TaskRow): boolean {
  const model = TaskTraceModel.ins();
  if (!model.submitTask.includes(row.taskState)) return false;
  const hasOpenedBounty = model.isAwardTask(row) && openClaimableBounty(row);
  if (!hasOpenedBounty) TaskService.ins().handIn(row.taskState);
  return true;
}

/** If the player can claim the reward of this bounty, opens the window for it and returns true. */
function openClaimableBounty({ subAttribute2 }: TaskRow): boolean {
  const row = ConfigData.ins().BossRewardView[subAttribute2];
  if (!row || BossRewardModel.ins().getAwardBossRewardState(subAttribute2) !== GroupState.claimable)
    return false;
  ViewOpenManager.ins().openWindow(GConst.WINDOW_OFFER_REWARD, { tab: 1, subTab: (row.sort ?? 1) - 1 });
  return true;
}

/** If the player isn't strong enough for his main task, shows or hides a list of ways to get stronger. */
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

/** Shows or hides the list of bosses for a bounty. If its reward can be claimed, opens the window for that instead. */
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

/** If the task begins in the main city, moves the player there first. */
function travelToCity({ taskState }: TaskRow): boolean {
  if (!MainTaskManager.ins().isTransferTips(taskState)) return false;
  TaskGuideManager.ins().showTransferTipsAlert();
  return true;
}

function followLink(row: TaskRow): boolean {
  textLinks.follow(row.links, [], row.jump);
  MainTaskManager.ins().onFollowed(row);
  return true;
}
