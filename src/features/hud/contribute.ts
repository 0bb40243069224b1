import { ActivityEvent } from '../../core/events/ActivityEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { registries } from '../../core/registries';
import { WindowManager } from '../../core/windows/WindowManager';
import { RedPointManager } from '../../model/red/RedPointManager';
import { MyDetailService } from '../../model/role/MyDetailService';
import { roleHooks } from '../../model/role/roleHooks';
import { BattleManager } from '../../play/battle/BattleManager';
import { GameMainView } from './GameMainView';
import { checkTrial } from './paralysisTrial';

const mainWindow = () => WindowManager.ins().getView(GConst.WINDOW_MODULE_MAIN) as GameMainView | null;

/** After these any icon may come, go or change its mark; features name theirs along with their rules. */
const ICON_EVENTS = [
  ...[MyDetailService.MYDETAIL_INFO_UPDATE, operationEvents.PLAYER_LEVEL_UP, ActivityEvent.GET_MY_MONEY],
  ...[operationEvents.THE_RED_UPDATE, operationEvents.ACTIVITY_RED_UPDATE],
  operationEvents.UPDATE_ACTIVITY_ICON,
];

/** Brings the main window, which frames the map. */
export function contribute(): void {
  registries.windows.register(GConst.WINDOW_MODULE_MAIN, GameMainView);
  registries.services.add('red points', () => RedPointManager.ins());
  registries.enterGameScene.add('main window', () =>
    WindowManager.ins().openWindow(GConst.WINDOW_MODULE_MAIN),
  );
  registries.enterGameScene.add('trial of the paralysis card', checkTrial);
  registries.icons.refreshAfter(ICON_EVENTS);
  roleHooks.experienceGained.add((gain) => mainWindow()?.showExpFont(gain));
  BattleManager.slain.add((monster) => {
    if (GConst.curSceneId === GConst.SCENE_EXP) mainWindow()?.showExpEffect1(monster.toStage(0, 0));
  });
}
