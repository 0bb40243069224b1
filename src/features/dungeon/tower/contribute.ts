import { TowerEvent } from '../../../core/events/TowerEvent';
import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { WindowManager } from '../../../core/windows/WindowManager';
import { dayData } from '../../../model/day/dayData';
import { sceneEntered } from '../../../play/sceneWindows';
import { tower } from '../../../play/tower';
import { type WayOut, waysOut } from '../../../ui/copies/copyKinds';
import { goHome } from '../../../world/travel';
import { NextFloorWalk } from './NextFloorWalk';
import { offerBuffs } from './offerBuffs';
import { SelectBuffView } from './SelectBuffView';
import { SelectedBuffView } from './SelectedBuffView';
import { TowerModel } from './TowerModel';
import { TowerService } from './TowerService';
import { TowerView } from './TowerView';
import { addTowerCopies } from './towerCopies';

/** The windows that close when the player arrives on a map of the team tower, because they have led him there. */
const ENTRANCES: Record<number, readonly number[]> = {
  [GConst.SCENE_TEAM_TOWER_JIJIE]: [GConst.WINDOW_MODULE_TOWER, GConst.WINDOW_MODULE_CHAT],
  [GConst.SCENE_TEAM_TOWER]: [GConst.WINDOW_MODULE_TEAM, GConst.WINDOW_MODULE_CHAT],
};

/** The player has entered a map: resets what belonged to the map before, and prepares a climb if this is the tower. */
function onMapEntered(map: number): void {
  const model = TowerModel.ins();
  model.isNext = false;
  if (map !== GConst.SCENE_TOWER && map !== GConst.SCENE_TEAM_TOWER) tower.curEndTime = 0;
  if (map !== GConst.SCENE_TEAM_TOWER) TowerService.ins().stopRevivalCountdown();
  for (const window of ENTRANCES[map] ?? []) WindowManager.ins().closeWindow(window);
  // The tables name this map after the secret realm, which uses it, too.
  if (tower.isClimbing) GConst.curSceneName = '通天塔';
  if (tower.isClimbing && !model.wasClimbing) model.startFloor = model.curSingleIndex;
  model.wasClimbing = tower.isClimbing;
  offerBuffs();
}

/** Players who wait for their team in front of the tower get a button that leads back to the town. */
const findWayOut = (map: number): WayOut | undefined =>
  map === GConst.SCENE_TEAM_TOWER_JIJIE ? { title: '返回主城', quit: goHome } : undefined;

function startServices(): void {
  TowerService.ins().buffsOffered.add(offerBuffs);
  new NextFloorWalk().start();
}

/** Registers the sky tower, which players climb alone or with a team. */
export function contribute(): void {
  const { windows, icons, services, startGame } = registries;
  const model = TowerModel.ins();
  windows.register(GConst.WINDOW_MODULE_TOWER, TowerView);
  windows.register(GConst.WINDOW_MODULE_SELECT_BUFF, SelectBuffView);
  windows.register(GConst.WINDOW_MODULE_SELECTED_BUFF, SelectedBuffView);
  icons.add(
    GConst.WINDOW_MODULE_TOWER,
    { hasRed: () => !model.isOpen || model.hasRed() },
    TowerEvent.GET_TOWER_INFO,
  );
  services.add('sky tower', startServices);
  startGame.add('sky tower', () => TowerService.ins().askForRecord());
  dayData.turned.add(() => TowerService.ins().askForRecord());
  sceneEntered.add(onMapEntered);
  waysOut.push(findWayOut);
  addTowerCopies();
}
