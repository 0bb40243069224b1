import { CopyResultType } from '../core/enums';
import { GameEvent } from '../core/events/GameEvent';
import { operationEvents } from '../core/events/operationEvents';
import { GConst } from '../core/GConst';
import { Hook } from '../core/Hook';
import { Observer } from '../core/Observer';
import { WindowManager } from '../core/windows/WindowManager';
import { TeamEvent } from '../model/team/TeamEvent';
import { BaseSceneManager } from '../world/BaseSceneManager';
import type { CopyResult } from './CopyResult';
import { tower } from './tower';

const BOUNTY_SCENE = 92;

const bus = Observer.ins();
const tell = bus.notify.bind(bus);
const close = (...windows: number[]) => {
  for (const id of windows) WindowManager.ins().closeWindow(id);
};
const openOnce = (id: number, data?: unknown) => {
  if (!WindowManager.ins().isShow(id)) WindowManager.ins().openWindow(id, data);
};
const disguiseAll = () => {
  BaseSceneManager.isMatchScene = !GConst.IS_MATCH_SERVER;
};

/** What features do whenever the player comes to a scene. */
export const sceneEntered = new Hook<[scene: number]>();

/** What opens and closes on coming to one scene. Features whose scene it is add theirs. */
export const sceneWindows: Record<number, (result: CopyResult) => void> = {
  [GConst.SCENE_MAIN_CITY]: (result) => {
    tell(GameEvent.COMMAND_RIGHT_PANEL, [true]);
    tell(GameEvent.COMMAND_HIDE_BTN);
    result.showWaiting();
    close(GConst.WINDOW_MODULE_REVIVEVIEW);
    if (GConst.oldSceneId !== BOUNTY_SCENE) return;
    tell(operationEvents.GAME_MODE_CHANGE_PK);
  },
  [GConst.SCENE_GC_W]: () => tell(GameEvent.CHANGE_HCPK_LINK, [{ type: 2 }]),
  [GConst.SCENE_GC_N]: () => tell(GameEvent.CHANGE_HCPK_LINK, [{ type: 1 }]),
  [GConst.SCENE_LOOT_MAP]: () => close(GConst.WINDOW_PK_DAILY),
  [GConst.SCENE_ACTIVITY4_TREASURE]: () => {
    disguiseAll();
    openOnce(GConst.WINDOW_MODULE_ACTIVITYCOPYVIEW, [1]);
  },
  52: disguiseAll,
  53: disguiseAll,
  59: () => openOnce(GConst.WINDOW_MODULE_ACTIVITYCOPYVIEW, [3]),
  [BOUNTY_SCENE]: () => {
    tell(operationEvents.GAME_MODE_CHANGE_PK, [{ type: 1 }]);
  },
  [GConst.SCENE_TEAM_TOWER_JIJIE]: () => {
    tell(GameEvent.ENTRY_TOWER_JIJIE, [{ type: 1 }]);
    tell(GameEvent.CHANGE_TEAM_OR_TASK_PANEL, [null, 1]);
  },
  [GConst.SCENE_TEAM_TOWER]: () => tell(GameEvent.ENTRY_TEAM_TOWER),
};

/** Opens and closes the windows that belong to particular scenes. */
export function enterScene(scene: number, result: CopyResult): void {
  sceneEntered.run(scene);
  close(GConst.WINDOW_MODULE_ACTIVITYCOPYVIEW, GConst.WINDOW_MODULE_CROSS_AUCTION, GConst.WINDOW_MODULE_MAP);
  tell(GameEvent.ENTRY_TOWER_JIJIE, [{ type: 0 }]);
  tell(TeamEvent.GET_TEAM_LEAVE_RESULT);
  sceneWindows[scene]?.(result);
  leaveOthers(scene);
}

/** What must be gone everywhere but on its own scene. */
function leaveOthers(scene: number): void {
  if (!tower.isWuShuang && tower.isExit) {
    tower.isExit = false;
    openOnce(GConst.WINDOW_MODULE_COPY_RESULT, { type: CopyResultType.WuShuang, num: tower.towerFloor });
  }
  close(GConst.WINDOW_MODULE_BOSS_HOME);
  close(GConst.WINDOW_MODULE_CHECH_SMALL_PLAYER);
  if (scene !== GConst.SCENE_TOWER) {
    tell(GameEvent.REMOVE_EFF);
    close(GConst.WINDOW_MODULE_SELECTED_BUFF, GConst.WINDOW_MODULE_SELECT_BUFF);
  }
  if (scene !== GConst.SCENE_EXP && scene !== GConst.SCENE_TEAM_TOWER) tell(GameEvent.HIDE_COPY_TIP);
  close(GConst.WINDOW_MODULE_BOSS_BLOOD, GConst.WORLD_GUIDE_MAP_VIEW);
  if (GConst.lastSceneId === GConst.SCENE_YAOSHEN_BOSS || GConst.lastSceneId === GConst.SCENE_YAOSHEN_BOSS_1)
    tell(GameEvent.EXIT_YAOSHENG_MAP);
}
