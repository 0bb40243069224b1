import { askToLeave } from '../../../core/askToLeave';
import { ConfigData } from '../../../core/ConfigData';
import { KillDemonEvent } from '../../../core/events/KillDemonEvent';
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { registries } from '../../../core/registries';
import { TimerManager } from '../../../core/TimerManager';
import { WindowManager } from '../../../core/windows/WindowManager';
import { sceneEntered } from '../../../play/sceneWindows';
import { type WayOut, waysOut } from '../../../ui/copies/copyKinds';
import { SceneService } from '../../../world/SceneService';
import { goHome } from '../../../world/travel';
import { npcVisits } from '../../task/npcVisits';
import { AmbassadorView, MEETING_MAP } from './AmbassadorView';
import { DemonGuardView } from './DemonGuardView';
import { HideTipsView } from './HideTipsView';
import { KillDemonModel } from './KillDemonModel';
import { KillDemonService } from './KillDemonService';
import { TuMoManager } from './TuMoManager';
import { visitDemonGuard } from './visitDemonGuard';

const CHECK_MS = 1000;
/** The object to which the timer and the listener of this file belong. */
const owner = {};

/** Warns the players once before the hunt ends. `watchForEnd` starts the checks again when demons are summoned. */
function warnBeforeEnd(): void {
  if (!KillDemonModel.ins().isIdle) return;
  TimerManager.clear(owner, warnBeforeEnd);
  WindowManager.ins().openWindowEx(GConst.WINDOW_MODULE_LASTTIME);
}

/** Checks every second whether the hunt ends soon. Outside of the dungeon it stops the checks. */
function watchForEnd(): void {
  if (KillDemonModel.ins().isInCopy) TimerManager.loop(CHECK_MS, owner, warnBeforeEnd);
  else TimerManager.clear(owner, warnBeforeEnd);
}

function onMapEntered(): void {
  for (const id of [GConst.WINDOW_MODULE_DEMONGUARD, GConst.WINDOW_MODULE_LASTTIME])
    WindowManager.ins().closeWindow(id);
  watchForEnd();
}

/** Takes the player from the dungeon back to the map where players meet before the hunt. */
function leaveDungeon(): void {
  const row = ConfigData.ins().WorldMapInfo[MEETING_MAP];
  if (row) SceneService.ins().reqInfoTran(row.entry, row.repopX, row.repopY);
}

const quit = () =>
  askToLeave('是否退出副本地图（无法重新进入当前副本）？', leaveDungeon, {
    sure: '确认退出',
    cancel: '我再想想',
  });

function findWayOut(map: number): WayOut | undefined {
  if (map === MEETING_MAP) return { title: '返回主城', isLit: true, quit: goHome };
  return KillDemonModel.ins().isInCopy ? { isLit: true, quit } : undefined;
}

function startServices(): void {
  KillDemonService.ins();
  TuMoManager.ins().start();
}

/** Registers the demon hunt: a dungeon in which players summon the demons that they fight. */
export function contribute(): void {
  const { windows, services } = registries;
  windows.register(GConst.WINDOW_MODULE_AMBASSADOR, AmbassadorView);
  windows.register(GConst.WINDOW_MODULE_DEMONGUARD, DemonGuardView);
  windows.register(GConst.WINDOW_MODULE_LASTTIME, HideTipsView);
  services.add('demons', startServices);
  npcVisits.push(visitDemonGuard);
  waysOut.push(findWayOut);
  sceneEntered.add(onMapEntered);
  Observer.ins().register(KillDemonEvent.UPDATE_END_TIME, owner, watchForEnd);
}
