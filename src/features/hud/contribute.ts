import { ActivityEvent } from '../../core/events/ActivityEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { registries } from '../../core/registries';
import { WindowManager } from '../../core/windows/WindowManager';
import type { DisplayNode } from '../../engine';
import { RedPointManager } from '../../model/red/RedPointManager';
import { MyDetailService } from '../../model/role/MyDetailService';
import { roleHooks } from '../../model/role/roleHooks';
import { BattleManager } from '../../play/battle/BattleManager';
import { GameMainView } from './GameMainView';
import { checkTrial } from './paralysisTrial';

/** After these events, all icons of the icon bar are updated. Features add more events for their own icons. */
const ICON_EVENTS = [
  MyDetailService.MYDETAIL_INFO_UPDATE,
  operationEvents.PLAYER_LEVEL_UP,
  ActivityEvent.GET_MY_MONEY,
  operationEvents.THE_RED_UPDATE,
  operationEvents.ACTIVITY_RED_UPDATE,
  operationEvents.UPDATE_ACTIVITY_ICON,
];

/** Registers the main window, which is always visible around the map. */
export function contribute(): void {
  const { windows, services, enterGameScene, icons } = registries;
  windows.register(GConst.WINDOW_MODULE_MAIN, GameMainView);
  services.add('red points', () => RedPointManager.ins());
  enterGameScene.add('main window', () => WindowManager.ins().openWindow(GConst.WINDOW_MODULE_MAIN));
  enterGameScene.add('trial of the paralysis card', checkTrial);
  icons.refreshAfter(ICON_EVENTS);
  roleHooks.experienceGained.add((gain) => getMainWindow()?.showExpFont(gain));
  BattleManager.slain.add(showExperience);
}

function getMainWindow(): GameMainView | null {
  return WindowManager.ins().getView(GConst.WINDOW_MODULE_MAIN) as GameMainView | null;
}

/** In the experience dungeon, shows how a spark flies from each dead monster to the experience bar. */
function showExperience(monster: DisplayNode): void {
  if (GConst.curSceneId === GConst.SCENE_EXP) getMainWindow()?.showExpEffect1(monster.toStage(0, 0));
}
