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

/** Map of the bounties. */
const BOUNTY_SCENE = 92;

const bus = Observer.ins();
const notify = bus.notify.bind(bus);
const closeWindows = (...windows: number[]) => {
  for (const id of windows) WindowManager.ins().closeWindow(id);
};
const openIfClosed = (id: number, data?: unknown) => {
  if (!WindowManager.ins().isShow(id)) WindowManager.ins().openWindow(id, data);
};
/** Shows the other players disguised, except on a match server. */
const disguiseOthers = () => {
  BaseSceneManager.isMatchScene = !GConst.IS_MATCH_SERVER;
};

/** Runs whenever the player comes to a map. Features add what they do then. */
export const sceneEntered = new Hook<[scene: number]>();

/** What opens and closes when the player comes to a certain map, by its id. Features add their own maps. */
export const sceneWindows: Record<number, (result: CopyResult) => void> = {
  [GConst.SCENE_MAIN_CITY]: (result) => {
    notify(GameEvent.COMMAND_RIGHT_PANEL, [true]);
    notify(GameEvent.COMMAND_HIDE_BTN);
    result.showWaiting();
    closeWindows(GConst.WINDOW_MODULE_REVIVEVIEW);
    if (GConst.oldSceneId !== BOUNTY_SCENE) return;
    notify(operationEvents.GAME_MODE_CHANGE_PK);
  },
  [GConst.SCENE_GC_W]: () => notify(GameEvent.CHANGE_HCPK_LINK, [{ type: 2 }]),
  [GConst.SCENE_GC_N]: () => notify(GameEvent.CHANGE_HCPK_LINK, [{ type: 1 }]),
  [GConst.SCENE_LOOT_MAP]: () => closeWindows(GConst.WINDOW_PK_DAILY),
  [GConst.SCENE_ACTIVITY4_TREASURE]: () => {
    disguiseOthers();
    openIfClosed(GConst.WINDOW_MODULE_ACTIVITYCOPYVIEW, [1]);
  },
  52: disguiseOthers,
  53: disguiseOthers,
  59: () => openIfClosed(GConst.WINDOW_MODULE_ACTIVITYCOPYVIEW, [3]),
  [BOUNTY_SCENE]: () => {
    notify(operationEvents.GAME_MODE_CHANGE_PK, [{ type: 1 }]);
  },
  [GConst.SCENE_TEAM_TOWER_JIJIE]: () => {
    notify(GameEvent.ENTRY_TOWER_JIJIE, [{ type: 1 }]);
    notify(GameEvent.CHANGE_TEAM_OR_TASK_PANEL, [null, 1]);
  },
  [GConst.SCENE_TEAM_TOWER]: () => notify(GameEvent.ENTRY_TEAM_TOWER),
};

/**
 * Opens and closes the windows that belong to certain maps. `result` is the result of the last dungeon, which shows
 * in the main city.
 */
export function enterScene(scene: number, result: CopyResult): void {
  sceneEntered.run(scene);
  closeWindows(
    GConst.WINDOW_MODULE_ACTIVITYCOPYVIEW,
    GConst.WINDOW_MODULE_CROSS_AUCTION,
    GConst.WINDOW_MODULE_MAP,
  );
  notify(GameEvent.ENTRY_TOWER_JIJIE, [{ type: 0 }]);
  notify(TeamEvent.GET_TEAM_LEAVE_RESULT);
  sceneWindows[scene]?.(result);
  closeOthers(scene);
}

/** Closes what belongs to other maps. */
function closeOthers(scene: number): void {
  if (!tower.isWuShuang && tower.isExit) {
    tower.isExit = false;
    openIfClosed(GConst.WINDOW_MODULE_COPY_RESULT, { type: CopyResultType.WuShuang, num: tower.towerFloor });
  }
  closeWindows(GConst.WINDOW_MODULE_BOSS_HOME);
  closeWindows(GConst.WINDOW_MODULE_CHECH_SMALL_PLAYER);
  if (scene !== GConst.SCENE_TOWER) {
    notify(GameEvent.REMOVE_EFF);
    closeWindows(GConst.WINDOW_MODULE_SELECTED_BUFF, GConst.WINDOW_MODULE_SELECT_BUFF);
  }
  if (scene !== GConst.SCENE_EXP && scene !== GConst.SCENE_TEAM_TOWER) notify(GameEvent.HIDE_COPY_TIP);
  closeWindows(GConst.WINDOW_MODULE_BOSS_BLOOD, GConst.WORLD_GUIDE_MAP_VIEW);
  if (GConst.lastSceneId === GConst.SCENE_YAOSHEN_BOSS || GConst.lastSceneId === GConst.SCENE_YAOSHEN_BOSS_1)
    notify(GameEvent.EXIT_YAOSHENG_MAP);
}
