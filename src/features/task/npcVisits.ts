import { ConfigData } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { TimerManager } from '../../core/TimerManager';
import { WindowManager } from '../../core/windows/WindowManager';
import { ZelMapUtil } from '../../grid/ZelMapUtil';
import { journey } from '../../model/map/journey';
import { TaskTraceModel } from '../../model/task/TaskTraceModel';
import { type RewardEntry, type TaskRow, type WindowEntry, windowEntries } from '../../model/task/taskRows';
import { ActExecuter } from '../../play/actions/ActExecuter';
import { isUsingWindow } from '../../ui/whenCalm';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { ClientMovieManager } from '../../world/ClientMovieManager';

declare module '../../figures/records/statics' {
  interface CreatureNpcRow {
    /** What the NPC says. */
    talk?: string;
    /** The button of the talk: its label, and the option that it sends to the server. */
    talkBtn?: readonly [label?: string, unused?: unknown, option?: number];
    /** The rewards that the talk shows. */
    showAward?: readonly RewardEntry[];
    /** Id of the transfer that the button of the talk starts, in place of sending an option. */
    transid?: number;
    /** The windows that the NPC opens, as "window_argument,window_argument". */
    openWin?: string;
  }
}

/**
 * Handles the visit to an NPC in place of the usual windows. `entries` are the NPC's windows. Returns false when it
 * does nothing for this NPC.
 */
export type NpcVisit = (npc: number, entries: readonly WindowEntry[]) => boolean;

/** Features add their handlers here. The first one that returns true ends the search. */
export const npcVisits: NpcVisit[] = [];

/** The greatest distance in cells at which the player can still talk to an NPC after closing a window. */
const TALK_CELLS = 5;
const CHECK_MS = 200;

const open = (window: number, data: unknown) => ViewOpenManager.ins().openWindow(window, data);

const isNear = (npc: number): boolean => {
  const { sceneID, x = 0, y = 0 } = ClientMovieManager.ins().getNpcInfo(npc) ?? {};
  if (sceneID !== GConst.curSceneId) return false;
  return ZelMapUtil.getDistance(BaseSceneManager.myPlayer.logicPos, { x, y }) <= TALK_CELLS;
};

/**
 * The player has reached an NPC: opens the NPC's windows or his talk. If the player has begun to use another window on
 * the way, this waits until he has closed it.
 */
export function visitNpc(npc: number): void {
  TimerManager.clear(visitNpc, visitIfStillNear);
  if (isUsingWindow()) TimerManager.once(CHECK_MS, visitNpc, visitIfStillNear, [npc]);
  else meetNpc(npc);
}

/** Gives up the visit when the player has walked away or is doing something else. */
function visitIfStillNear(npc: number): void {
  if (isNear(npc) && !ActExecuter.ins().isBound) visitNpc(npc);
}

function meetNpc(npc: number): void {
  const model = TaskTraceModel.ins();
  const task = model.getTaskVoById(model.taskId);
  if (task?.tagNpcId === npc) {
    openForTask(npc, task);
    return;
  }
  const row = ConfigData.ins().CreatureNpc[npc];
  if (!row) return;
  const entries = windowEntries(row.openWin);
  if (npcVisits.some((visit) => visit(npc, entries))) return;
  if (entries.length > 0) openWindows(npc, entries);
  else openTalk(npc);
}

/** The main task leads to this NPC: opens the windows of the task, or the talk if it has none. */
function openForTask(npc: number, task: TaskRow): void {
  const windows = WindowManager.ins();
  const entries = windowEntries(task.openWin);
  for (const { window, argument } of entries) windows.openWindowEx(window, [argument]);
  if (entries.length === 0) windows.openWindowEx(GConst.WINDOW_MODULE_NPC_TALK, { npcId: npc });
}

function openWindows(npc: number, entries: readonly WindowEntry[]): void {
  for (const { window, argument } of entries) {
    if (window === GConst.WINDOW_MODULE_BIAOCHE) {
      // The other windows of this NPC don't open.
      open(window, [npc]);
      return;
    }
    if (window === GConst.WINDOW_MODULE_BOSSFIGHTNPC) open(window, [argument, journey.goal, true]);
    else if (ViewOpenManager.ins().isOpenByWinId(window, 0, -1, true)) open(window, [`${window}`, npc]);
  }
}

function openTalk(npc: number): void {
  // The NPC of the treasury talks only to players for whom the treasury is open. Others are told when it opens.
  const isRefused =
    npc === GConst.TreasuryOutsideNPC &&
    !ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_DIGUOBAOZHANG, 0, -1, true);
  if (!isRefused) open(GConst.WINDOW_MODULE_NPC_TALK, { npcId: npc });
}
