import { ConfigData } from '../../../../core/ConfigData';
import { GConst } from '../../../../core/GConst';
import { ViewOpenManager } from '../../../../core/opening/ViewOpenManager';
import { WindowManager } from '../../../../core/windows/WindowManager';
import { journey } from '../../../../model/map/journey';
import type { NpcVisit } from '../../../task/npcVisits';
import { BattleBossModel } from '../BattleBossModel';
import type { BossNpcClickView } from './BossNpcClickView';

/** Townspeople who lead to the maps of bosses: to their only one, to the one that was asked for, or to a choice. */
export const leadToBosses: NpcVisit = (npc, [entry]) => {
  if (!entry || entry.window === GConst.WINDOW_MODULE_BIAOCHE || !ConfigData.ins().BossFightMap[npc])
    return false;
  const open = (map: number) =>
    ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_BOSSFIGHTNPC, [entry.argument, map, true]);
  const maps = BattleBossModel.ins().getMapList(npc);
  if (maps.length === 1) open(npc);
  else if (maps.some(({ mapId }) => mapId === journey.goal)) open(journey.goal);
  else {
    const choice = WindowManager.ins().getView(GConst.WINDOW_MODULE_CIICKNPC_BOSSFIGHTNPC);
    (choice as BossNpcClickView).open(npc);
  }
  return true;
};
