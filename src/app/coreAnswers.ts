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

/** Type of the reincarnation tasks for which the player needs an official rank. */
const RANK_TASK = 3;

const mapName = (id: number) => ConfigData.ins().WorldMapInfo[id]?.areaName ?? '';
const skillName = (id: number) => ConfigData.ins().Skills[id]?.name ?? '';

/**
 * Gives lower layers the data that they can't read themselves: the player's progress for opening rules, names for texts,
 * and the speed of his attacks.
 */
export function answerCore(): void {
  provideOpenFacts();
  closeWindowsOnMapChange();
  markerNames.scene = mapName;
  markerNames.skill = skillName;
  provide(ownPace, { attackSpeed: () => BaseSceneManager.myPlayer?.info?.speedAtt ?? 0 });
  answerReincarnation();
}

function provideOpenFacts(): void {
  provide(openFacts, {
    level: () => RoleModel.ins().info.level,
    zslevel: () => RoleModel.ins().info.zslevel,
    mainTaskId: () => TaskTraceModel.ins().taskId,
    taskIdOf: (type, state) => TaskTraceModel.ins().getTaskVo(type, state)?.taskId,
    hasSevenDayReward: () => SevenDayModel.ins().isSevenDayOver(),
    plat: () => PlatHelper.ins().plat,
  });
}

/** Closes the windows that are about the current map when the player leaves this map. */
function closeWindowsOnMapChange(): void {
  Observer.ins().register(SceneEvent.LOADING, openFacts, () => ViewOpenManager.ins().changeSceneCloseWin());
}

/**
 * Gives the reincarnation tasks the data that they can't read themselves: the player's official rank, and the names of
 * rewards.
 */
function answerReincarnation(): void {
  registries.startGame.add('turn levels', () => TurnModel.ins().initCfg());
  turnSources.values.set(RANK_TASK, () => RankLevelManager.ins().level);
  turnSources.names.set(TurnRewardType.Map, mapName);
  turnSources.names.set(TurnRewardType.Skill, skillName);
  turnSources.names.set(TurnRewardType.Equipment, (id) => ConfigData.ins().ItemCfg[id]?.name1 ?? '');
}
