import { ConfigData } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { Lang } from '../../core/texts/Lang';
import { WindowManager } from '../../core/windows/WindowManager';
import { ZelMapUtil } from '../../grid/ZelMapUtil';
import { RoleModel } from '../../model/role/RoleModel';
import { TurnModel } from '../../model/role/TurnModel';
import { TaskTraceModel } from '../../model/task/TaskTraceModel';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { ClientMovieManager } from '../../world/ClientMovieManager';
import { goToNpc } from '../../world/travel';

/**
 * An NPC who lets players use the storage or recycle equipment. From a certain reincarnation level on, players can do
 * that everywhere; before, they must stand near the NPC.
 */
export interface Keeper {
  /** Id of the NPC. */
  npc: number;
  /** Returns the reincarnation level from which the player doesn't need the NPC. */
  freeLevel: () => number;
  /** Keys of two texts: the level that the player needs, and the one that he has. */
  texts: readonly [needs: string, has: string];
  /** Label of the button that leads to the NPC. */
  walkLabel: string;
}

export const storageKeeper: Keeper = {
  npc: GConst.canKuNpc,
  freeLevel: () => TurnModel.ins().cangkuZSLv,
  texts: ['warehouse_errTip1', 'warehouse_errTip2'],
  walkLabel: '寻路仓库',
};

export const recycler: Keeper = {
  npc: GConst.huiShouNpc,
  freeLevel: () => TurnModel.ins().huiShouZSLv,
  texts: ['recycling_errTip1', 'recycling_errTip2'],
  walkLabel: '寻路回收',
};

/** Whether the player stands near the NPC. */
export function isNear({ npc }: Keeper): boolean {
  const place = ClientMovieManager.ins().getNpcInfo(npc);
  const { myPlayer } = BaseSceneManager;
  if (!myPlayer || place?.sceneID !== GConst.curSceneId) return false;
  const reach = ConfigData.ins().CreatureNpc[npc]?.npcDis || TaskTraceModel.ins().theNpcDis;
  return ZelMapUtil.getDistance(myPlayer.logicPos, place) <= reach;
}

/**
 * Returns whether the player may use what the NPC offers. If not, a question lets him choose between a higher
 * reincarnation level and the way to the NPC.
 */
export function requestAccess(keeper: Keeper): boolean {
  const { zslevel } = RoleModel.ins().info;
  const freeLevel = keeper.freeLevel();
  if (zslevel >= freeLevel) return true;
  const [needs, has] = keeper.texts;
  if (!ConfigData.ins().Lang[needs]) return false;
  if (isNear(keeper)) return true;
  notices.choose(
    `${Lang.get(needs, freeLevel)}<br>${Lang.get(has, zslevel)}`,
    keeper,
    { label: '提升转生', run: () => openReincarnation(freeLevel) },
    { label: keeper.walkLabel, run: () => walkTo(keeper) },
  );
  return false;
}

/** Lets the player walk to the NPC. The bag closes, because it would cover the map. */
function walkTo({ npc }: Keeper): void {
  WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_BAG);
  goToNpc(npc);
}

/** Opens the window of reincarnations for the given level. If the player can't use it yet, a notice says why. */
function openReincarnation(level: number): void {
  const gate = ViewOpenManager.ins();
  const window = GConst.WINDOW_ZHUANSHENG;
  if (gate.isOpenByWinId(window, 0, -1, true)) gate.openWindow(window, { zhuan: level });
}
