import { ConfigData } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';

/** `subType` of maps for flag fights. */
const FLAG_FIGHT = 17;
/** Maps where players fight for chests. */
export const LOOT_SCENES: readonly number[] = [GConst.SCENE_LOOT_MAP, GConst.SCENE_TIANDI_MAP];

/** Whether a map is for flag fights, where two teams fight for flags. Without an argument, the present map is meant. */
export const isFlagFightMode = (scene = GConst.curSceneId): boolean =>
  ConfigData.ins().WorldMapInfo[scene]?.subType === FLAG_FIGHT;

/** Whether players fight for chests on the present map. */
export const isPKLootMap = (): boolean => LOOT_SCENES.includes(GConst.curSceneId);
