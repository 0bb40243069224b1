import { ConfigData } from '../../../../core/ConfigData';
import { GConst } from '../../../../core/GConst';
import { ViewOpenManager } from '../../../../core/opening/ViewOpenManager';
import { WindowManager } from '../../../../core/windows/WindowManager';
import { journey } from '../../../../model/map/journey';
import type { NpcVisit } from '../../../task/npcVisits';
import { BattleBossModel } from '../BattleBossModel';
import type { BossNpcClickView } from './BossNpcClickView';

/**
 * Lets an NPC lead the player to maps of bosses. Opens the map if there is only one or the player is travelling to it,
 * and otherwise the list of maps.
 */
export const leadToBosses: NpcVisit = (npc, [entry]) => {
  if (!entry || entry.window === GConst.WINDOW_MODULE_BIAOCHE || !ConfigData.ins().BossFightMap[npc])
    return false;
  const openMap = (map: number) =>
    ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_BOSSFIGHTNPC, [entry.argument, map, true]);
  const maps = BattleBossModel.ins().getMapList(npc);
  const isGoal = maps.some(({ mapId }) => mapId === journey.goal);
  if (maps.length === 1) openMap(npc);
  else if (isGoal) openMap(journey.goal);
  else {
    const list = WindowManager.ins().getView(GConst.WINDOW_MODULE_CIICKNPC_BOSSFIGHTNPC);
    (list as BossNpcClickView).open(npc);
  }
  return true;
};
