import { ConfigData } from '../../core/ConfigData';
import { GameGlobal } from '../../core/GameGlobal';
import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { WindowManager } from '../../core/windows/WindowManager';
import { neighbours } from '../../model/neighbours';
import { RoleModel } from '../../model/role/RoleModel';
import { TaskTraceModel } from '../../model/task/TaskTraceModel';
import { type RewardEntry, type WindowEntry, windowEntries } from '../../model/task/taskRows';
import { TeamModel } from '../../model/team/TeamModel';
import { TeamService } from '../../model/team/TeamService';
import { journey } from '../../world/journey';

/** Keeps the entry to the battle against the demons. */
const DEMON_GUARD = 87_103;
const DEMON_TEAM = 1;
const SUMMON = '是否前往屠魔之战，与魔界守卫对话召唤BOSS？';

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

const open = (window: number, data: unknown) => ViewOpenManager.ins.openWindow(window, data);
const tip = (key: string) => notices.tip(GameGlobal.ins.getLang(key));

/** What comes of a visit to somebody: the window of the task, his own windows, or a talk. */
export function visitNpc(npc: number): void {
  const task = TaskTraceModel.ins.getTaskVoById(TaskTraceModel.ins.taskId);
  const data = { npcId: npc };
  if (task?.tagNpcId === npc) {
    const windows = WindowManager.ins();
    const entries = windowEntries(task.openWin);
    for (const { window, argument } of entries) windows.openWindowEx(window, [argument]);
    if (entries.length === 0) windows.openWindowEx(GConst.WINDOW_MODULE_NPC_TALK, data);
    return;
  }
  const row = ConfigData.ins.CreatureNpc[npc];
  if (!row) return;
  const entries = windowEntries(row.openWin);
  if (entries.length > 0) {
    for (const entry of entries) if (!openOwn(npc, entry)) break;
  } else if (npc === DEMON_GUARD) {
    goAgainstDemons();
  } else if (
    npc !== GConst.TreasuryOutsideNPC ||
    ViewOpenManager.ins.isOpenByWinId(GConst.WINDOW_DIGUOBAOZHANG, 0, -1, true)
  ) {
    open(GConst.WINDOW_MODULE_NPC_TALK, data);
  }
}

/** Opens a window that the townsperson stands for; false when no other may follow. */
function openOwn(npc: number, { window, argument }: WindowEntry): boolean {
  const { dungeon } = neighbours;
  if (window === GConst.WINDOW_MODULE_BIAOCHE) {
    open(window, [npc]);
    return false;
  }
  if (ConfigData.ins.BossFightMap[npc]) {
    if (dungeon.getMapList(npc).length === 1) {
      open(GConst.WINDOW_MODULE_BOSSFIGHTNPC, [argument, npc, true]);
    } else if (dungeon.getMapList(npc).includes(journey.goal)) {
      open(GConst.WINDOW_MODULE_BOSSFIGHTNPC, [argument, journey.goal, true]);
    } else {
      dungeon.showBossNpc(npc);
    }
    return false;
  }
  if (window === GConst.WINDOW_MODULE_BOSSFIGHTNPC) open(window, [argument, journey.goal, true]);
  else if (ViewOpenManager.ins.isOpenByWinId(window, 0, -1, true)) open(window, [`${window}`, npc]);
  return true;
}

function goAgainstDemons(): void {
  const { dungeon } = neighbours;
  const { info } = RoleModel.ins();
  const { teamId, myTeamList } = TeamModel.ins;
  if (teamId > 0 && info.group === 0) {
    tip('team_tips5');
  } else if (teamId > 0 && myTeamList?.type !== DEMON_TEAM) {
    tip('team_3');
  } else {
    notices.confirm(SUMMON, dungeon, () => {
      if (!ViewOpenManager.ins.isOpenByWinId(GConst.WINDOW_MODULE_AMBASSADOR, 0, -1, true)) return;
      if (info.group === 1) TeamService.ins().sendTeamEnterCopy();
      else dungeon.reqCMD3686();
    });
  }
}
