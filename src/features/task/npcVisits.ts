import { ConfigData } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { TimerManager } from '../../core/TimerManager';
import { WindowManager } from '../../core/windows/WindowManager';
import { ZelMapUtil } from '../../grid/ZelMapUtil';
import { journey } from '../../model/map/journey';
import { TaskTraceModel } from '../../model/task/TaskTraceModel';
import { type RewardEntry, type WindowEntry, windowEntries } from '../../model/task/taskRows';
import { ActExecuter } from '../../play/actions/ActExecuter';
import { isUsingWindow } from '../../ui/whenCalm';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { ClientMovieManager } from '../../world/ClientMovieManager';

declare module '../../figures/records/statics' {
  interface CreatureNpcRow {
    talk?: string;
    /** Label, something unused, and the choice that it sends. */
    talkBtn?: readonly [label?: string, unused?: unknown, choice?: number];
    showAward?: readonly RewardEntry[];
    /** Point to which it takes the player. */
    transid?: number;
    /** Windows that it opens, each with an argument. */
    openWin?: string;
  }
}

/** What a feature does at a visit in place of the windows of that townsperson; false when it isn't for it. */
export type NpcVisit = (npc: number, entries: readonly WindowEntry[]) => boolean;

/** Features add theirs; the first that says true has done it. */
export const npcVisits: NpcVisit[] = [];

const open = (window: number, data: unknown) => ViewOpenManager.ins().openWindow(window, data);

/** So near, in cells, one can still talk. */
const BESIDE = 5;
const LOOK_MS = 200;

const isBeside = (npc: number): boolean => {
  const { sceneID, x = 0, y = 0 } = ClientMovieManager.ins().getNpcInfo(npc) ?? {};
  return (
    sceneID === GConst.curSceneId &&
    ZelMapUtil.getDistance(BaseSceneManager.myPlayer.logicPos, { x, y }) <= BESIDE
  );
};

/** Whoever has turned to a window on the way is spoken to as soon as he has closed it. */
export function visitNpc(npc: number): void {
  TimerManager.clear(visitNpc, visitStill);
  if (isUsingWindow()) TimerManager.once(LOOK_MS, visitNpc, visitStill, [npc]);
  else meet(npc);
}

/** Unless he has gone, or wants something else. */
function visitStill(npc: number): void {
  if (isBeside(npc) && !ActExecuter.ins().isBound) visitNpc(npc);
}

/** What comes of a visit to somebody: the window of the task, his own windows, or a talk. */
function meet(npc: number): void {
  const task = TaskTraceModel.ins().getTaskVoById(TaskTraceModel.ins().taskId);
  const data = { npcId: npc };
  if (task?.tagNpcId === npc) {
    const windows = WindowManager.ins();
    const entries = windowEntries(task.openWin);
    for (const { window, argument } of entries) windows.openWindowEx(window, [argument]);
    if (entries.length === 0) windows.openWindowEx(GConst.WINDOW_MODULE_NPC_TALK, data);
    return;
  }
  const row = ConfigData.ins().CreatureNpc[npc];
  if (!row) return;
  const entries = windowEntries(row.openWin);
  if (npcVisits.some((visit) => visit(npc, entries))) return;
  if (entries.length > 0) {
    for (const entry of entries) if (!openOwn(npc, entry)) break;
  } else if (
    npc !== GConst.TreasuryOutsideNPC ||
    ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_DIGUOBAOZHANG, 0, -1, true)
  ) {
    open(GConst.WINDOW_MODULE_NPC_TALK, data);
  }
}

/** Opens a window that the townsperson stands for; false when no other may follow. */
function openOwn(npc: number, { window, argument }: WindowEntry): boolean {
  if (window === GConst.WINDOW_MODULE_BIAOCHE) {
    open(window, [npc]);
    return false;
  }
  if (window === GConst.WINDOW_MODULE_BOSSFIGHTNPC) open(window, [argument, journey.goal, true]);
  else if (ViewOpenManager.ins().isOpenByWinId(window, 0, -1, true)) open(window, [`${window}`, npc]);
  return true;
}
