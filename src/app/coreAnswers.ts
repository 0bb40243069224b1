import { ConfigData } from '../core/ConfigData';
import { GConst } from '../core/GConst';
import { Observer } from '../core/Observer';
import { openFacts } from '../core/opening/openFacts';
import { ViewOpenManager } from '../core/opening/ViewOpenManager';
import { markerNames } from '../core/texts/GameTextLink';
import { RoleModel } from '../role/RoleModel';
import { turnSources } from '../role/TurnModel';
import { SceneEvent } from '../world/events';

/** Tells the core what it asks of features: for the rules of windows, and for names in texts. */
export function answerCore(): void {
  openFacts.level = () => RoleModel.ins().info.level;
  openFacts.zslevel = () => RoleModel.ins().info.zslevel;
  openFacts.mainTaskId = () => turnSources.mainTaskId();
  openFacts.plat = () => GConst.loginParams.platform.toLowerCase();
  // Some windows belong to the scene that is left.
  Observer.ins().register(SceneEvent.LOADING, openFacts, () => ViewOpenManager.ins.changeSceneCloseWin());
  markerNames.scene = (id) => ConfigData.ins.WorldMapInfo[id]?.areaName ?? '';
  markerNames.skill = (id) => ConfigData.ins.Skills[id]?.name ?? '';
}
