import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { SceneService } from '../../../world/SceneService';

/** Leads out of a copy, to where one arrives in the main city. */
export function goHome(): void {
  const row = ConfigData.ins.WorldMapInfo[GConst.SCENE_MAIN_CITY];
  if (row) SceneService.ins().goOtherMap(row.entry, row.repopX, row.repopY);
}
