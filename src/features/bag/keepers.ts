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

/** A townsman without whom only players of a high turn get at something. */
export interface Keeper {
  npc: number;
  /** The turn from which nobody needs him. */
  freeTurn: () => number;
  texts: readonly [needs: string, has: string];
  walkLabel: string;
}

export const storageKeeper: Keeper = {
  npc: GConst.canKuNpc,
  freeTurn: () => TurnModel.ins().cangkuZSLv,
  texts: ['warehouse_errTip1', 'warehouse_errTip2'],
  walkLabel: '寻路仓库',
};

export const recycler: Keeper = {
  npc: GConst.huiShouNpc,
  freeTurn: () => TurnModel.ins().huiShouZSLv,
  texts: ['recycling_errTip1', 'recycling_errTip2'],
  walkLabel: '寻路回收',
};

export function isNear({ npc }: Keeper): boolean {
  const place = ClientMovieManager.ins().getNpcInfo(npc);
  const { myPlayer } = BaseSceneManager;
  if (!myPlayer || place?.sceneID !== GConst.curSceneId) return false;
  const reach = ConfigData.ins().CreatureNpc[npc]?.npcDis ?? TaskTraceModel.ins().theNpcDis;
  return ZelMapUtil.getDistance(myPlayer.logicPos, place) <= reach;
}

/** Whether the player may go on; if not, he is shown the two ways to it. */
export function mayPass(keeper: Keeper): boolean {
  const { zslevel } = RoleModel.ins().info;
  const turn = keeper.freeTurn();
  if (zslevel >= turn) return true;
  const [needs, has] = keeper.texts;
  if (!ConfigData.ins().Lang[needs]) return false;
  if (isNear(keeper)) return true;
  notices.choose(
    `${Lang.get(needs, turn)}<br>${Lang.get(has, zslevel)}`,
    keeper,
    { label: '提升转生', run: () => raiseTurn(turn) },
    { label: keeper.walkLabel, run: () => walkTo(keeper) },
  );
  return false;
}

/** He opens what the player comes for; the bag would only be in the way. */
function walkTo({ npc }: Keeper): void {
  WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_BAG);
  goToNpc(npc);
}

function raiseTurn(zhuan: number): void {
  const gate = ViewOpenManager.ins();
  const window = GConst.WINDOW_ZHUANSHENG;
  if (gate.isOpenByWinId(window, 0, -1, true)) gate.openWindow(window, { zhuan });
}
