import { ConfigData } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';

const FLAG_FIGHT = 17;
/** On these players fight for boxes. */
export const LOOT_SCENES: readonly number[] = [GConst.SCENE_LOOT_MAP, GConst.SCENE_TIANDI_MAP];

/** Two teams fight for flags there; where the player is, unless said otherwise. */
export const isFlagFightMode = (scene = GConst.curSceneId): boolean =>
  ConfigData.ins().WorldMapInfo[scene]?.subType === FLAG_FIGHT;

/** Players fight for boxes where the player is. */
export const isPKLootMap = (): boolean => LOOT_SCENES.includes(GConst.curSceneId);
