import { TowerEvent } from '../../../core/events/TowerEvent';
import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { WindowManager } from '../../../core/windows/WindowManager';
import { dayData } from '../../../model/day/dayData';
import { sceneEntered } from '../../../play/sceneWindows';
import { tower } from '../../../play/tower';
import { waysOut } from '../../../ui/copies/copyKinds';
import { goHome } from '../../../world/travel';
import { SelectBuffView } from './SelectBuffView';
import { SelectedBuffView } from './SelectedBuffView';
import { TowerModel } from './TowerModel';
import { TowerService } from './TowerService';
import { TowerView } from './TowerView';
import { TowerWay } from './TowerWay';
import { addTowerCopies } from './towerCopies';

/** Windows that have led to a scene, and aren't needed there any more. */
const ENTRANCES: Record<number, readonly number[]> = {
  [GConst.SCENE_TEAM_TOWER_JIJIE]: [GConst.WINDOW_MODULE_TOWER, GConst.WINDOW_MODULE_CHAT],
  [GConst.SCENE_TEAM_TOWER]: [GConst.WINDOW_MODULE_TEAM, GConst.WINDOW_MODULE_CHAT],
};

/** What hangs on the scenes of the tower ends with them. */
function onScene(scene: number): void {
  const model = TowerModel.ins();
  model.isNext = false;
  if (scene !== GConst.SCENE_TOWER && scene !== GConst.SCENE_TEAM_TOWER) tower.curEndTime = 0;
  if (scene !== GConst.SCENE_TEAM_TOWER) TowerService.ins().stopCount();
  for (const window of ENTRANCES[scene] ?? []) WindowManager.ins().closeWindow(window);
  // The scene bears the name of the secret realm.
  if (tower.isClimbing) GConst.curSceneName = '通天塔';
  if (tower.isClimbing && !model.isClimbing) model.beganAt = model.curSingleIndex;
  model.isClimbing = tower.isClimbing;
  TowerService.ins().offerBuffs();
}

/** Brings the sky tower, which one climbs alone or with a team. */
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
  services.add('sky tower', () => {
    TowerService.ins();
    new TowerWay().start();
  });
  startGame.add('sky tower', () => TowerService.ins().askForRecord());
  dayData.turned.add(() => TowerService.ins().askForRecord());
  sceneEntered.add(onScene);
  waysOut.push((scene) =>
    scene === GConst.SCENE_TEAM_TOWER_JIJIE ? { title: '返回主城', quit: goHome } : undefined,
  );
  addTowerCopies();
}
