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
    /** The text that the NPC says. */
    talk?: string;
    /** The button in the talk with the NPC: its label, and the number of the option that it sends to the server. */
    talkBtn?: readonly [label?: string, unused?: unknown, option?: number];
    /** The rewards that are shown in the talk. */
    showAward?: readonly RewardEntry[];
    /** If this is set, the button in the talk moves the player with this transfer, and sends no option. */
    transid?: number;
    /** The windows that open when the player visits the NPC, as "window_argument,window_argument". */
    openWin?: string;
  }
}

/**
 * A function that another feature adds for its NPCs. It is called when the player visits an NPC, and replaces the
 * usual windows (`entries`). It returns false if it does nothing for this NPC.
 */
export type NpcVisit = (npc: number, entries: readonly WindowEntry[]) => boolean;

/** Functions of other features for visits to NPCs. They are called in order, until one returns true. */
export const npcVisits: NpcVisit[] = [];

/** The player can talk to an NPC if he isn't farther away than this number of cells. */
const TALK_CELLS = 5;
const CHECK_MS = 200;

const open = (window: number, data: unknown) => ViewOpenManager.ins().openWindow(window, data);

const isNear = (npc: number): boolean => {
  const { sceneID, x = 0, y = 0 } = ClientMovieManager.ins().getNpcInfo(npc) ?? {};
  if (sceneID !== GConst.curSceneId) return false;
  return ZelMapUtil.getDistance(BaseSceneManager.myPlayer.logicPos, { x, y }) <= TALK_CELLS;
};

/**
 * The player has reached an NPC: opens the NPC's windows or the talk with him. If the player is using another window,
 * waits until he has closed it.
 */
export function visitNpc(npc: number): void {
  TimerManager.clear(visitNpc, visitIfStillNear);
  if (isUsingWindow()) TimerManager.once(CHECK_MS, visitNpc, visitIfStillNear, [npc]);
  else meetNpc(npc);
}

/** Continues the visit only if the player is still near the NPC and does nothing else. */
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

/** The player visits this NPC for his main task: opens the windows of the task. If it has none, opens the talk. */
function openForTask(npc: number, task: TaskRow): void {
  const windows = WindowManager.ins();
  const entries = windowEntries(task.openWin);
  for (const { window, argument } of entries) windows.openWindowEx(window, [argument]);
  if (entries.length === 0) windows.openWindowEx(GConst.WINDOW_MODULE_NPC_TALK, { npcId: npc });
}

function openWindows(npc: number, entries: readonly WindowEntry[]): void {
  for (const { window, argument } of entries) {
    if (window === GConst.WINDOW_MODULE_BIAOCHE) {
      // If the NPC has this window (about carts), open no other one.
      open(window, [npc]);
      return;
    }
    if (window === GConst.WINDOW_MODULE_BOSSFIGHTNPC) open(window, [argument, journey.goal, true]);
    else if (ViewOpenManager.ins().isOpenByWinId(window, 0, -1, true)) open(window, [`${window}`, npc]);
  }
}

function openTalk(npc: number): void {
  // The NPC in front of the treasury doesn't talk to players for whom it is still closed. A notice tells them when it
  // opens.
  const isRefused =
    npc === GConst.TreasuryOutsideNPC &&
    !ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_DIGUOBAOZHANG, 0, -1, true);
  if (!isRefused) open(GConst.WINDOW_MODULE_NPC_TALK, { npcId: npc });
}
