import { ConfigData } from '../core/ConfigData';
import { Observer } from '../core/Observer';
import { openFacts } from '../core/opening/openFacts';
import { ViewOpenManager } from '../core/opening/ViewOpenManager';
import { provide } from '../core/provide';
import { registries } from '../core/registries';
import { markerNames } from '../core/texts/GameTextLink';
import { SevenDayModel } from '../model/day/SevenDayModel';
import { PlatHelper } from '../model/platform/PlatHelper';
import { RankLevelManager } from '../model/role/RankLevelManager';
import { RoleModel } from '../model/role/RoleModel';
import { TurnModel, TurnRewardType, turnSources } from '../model/role/TurnModel';
import { ownPace } from '../model/skill/sharedPause';
import { TaskTraceModel } from '../model/task/TaskTraceModel';
import { BaseSceneManager } from '../world/BaseSceneManager';
import { SceneEvent } from '../world/events';

/** Turn tasks that ask for an official rank. */
const RANK_TASK = 3;

const mapName = (id: number) => ConfigData.ins().WorldMapInfo[id]?.areaName ?? '';
const skillName = (id: number) => ConfigData.ins().Skills[id]?.name ?? '';

/** Tells the core and the role's data what they ask of features: facts for rules, and names for texts. */
export function answerCore(): void {
  provide(openFacts, {
    level: () => RoleModel.ins().info.level,
    zslevel: () => RoleModel.ins().info.zslevel,
    mainTaskId: () => TaskTraceModel.ins().taskId,
    taskIdOf: (type, state) => TaskTraceModel.ins().getTaskVo(type, state)?.taskId,
    hasSevenDayReward: () => SevenDayModel.ins().isSevenDayOver(),
    plat: () => PlatHelper.ins().plat,
  });
  // Some windows belong to the scene that is left.
  Observer.ins().register(SceneEvent.LOADING, openFacts, () => ViewOpenManager.ins().changeSceneCloseWin());
  markerNames.scene = mapName;
  markerNames.skill = skillName;
  registries.startGame.add('turn levels', () => TurnModel.ins().initCfg());
  provide(ownPace, { attackSpeed: () => BaseSceneManager.myPlayer?.info?.speedAtt ?? 0 });
  turnSources.values.set(RANK_TASK, () => RankLevelManager.ins().level);
  turnSources.names.set(TurnRewardType.Map, mapName);
  turnSources.names.set(TurnRewardType.Skill, skillName);
  turnSources.names.set(TurnRewardType.Equipment, (id) => ConfigData.ins().ItemCfg[id]?.name1 ?? '');
}
