import { ConfigData } from '../core/ConfigData';
import { GConst } from '../core/GConst';
import { openFacts } from '../core/opening/openFacts';
import { markerNames } from '../core/texts/GameTextLink';
import { RoleModel } from '../role/RoleModel';
import { turnSources } from '../role/TurnModel';

/** Answers what the core asks of features: for the rules of windows, and for names in texts. */
export function answerCore(): void {
  openFacts.level = () => RoleModel.ins().info.level;
  openFacts.zslevel = () => RoleModel.ins().info.zslevel;
  openFacts.mainTaskId = () => turnSources.mainTaskId();
  openFacts.plat = () => GConst.loginParams.platform.toLowerCase();
  markerNames.scene = (id) => ConfigData.ins.WorldMapInfo[id]?.areaName ?? '';
  markerNames.skill = (id) => ConfigData.ins.Skills[id]?.name ?? '';
}
