import { askToLeave } from '../../../core/askToLeave';
import { ConfigData } from '../../../core/ConfigData';
import { KillDemonEvent } from '../../../core/events/KillDemonEvent';
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { registries } from '../../../core/registries';
import { TimerManager } from '../../../core/TimerManager';
import { WindowManager } from '../../../core/windows/WindowManager';
import { sceneEntered } from '../../../play/sceneWindows';
import { waysOut } from '../../../ui/copies/copyKinds';
import { SceneService } from '../../../world/SceneService';
import { goHome } from '../../../world/travel';
import { npcVisits } from '../../task/npcVisits';
import { AmbassadorView, GATHERING } from './AmbassadorView';
import { DemonGuardView } from './DemonGuardView';
import { goAgainstDemons } from './goAgainstDemons';
import { HideTipsView } from './HideTipsView';
import { KillDemonModel } from './KillDemonModel';
import { KillDemonService } from './KillDemonService';
import { TuMoManager } from './TuMoManager';

const SECOND_MS = 1000;
const owner = {};

/** Warns before the copy closes; again only when somebody has called demons meanwhile. */
function checkIdle(): void {
  if (!KillDemonModel.ins().isIdle) return;
  TimerManager.clear(owner, checkIdle);
  WindowManager.ins().openWindowEx(GConst.WINDOW_MODULE_LASTTIME);
}

function watch(): void {
  if (KillDemonModel.ins().isInCopy) TimerManager.loop(SECOND_MS, owner, checkIdle);
  else TimerManager.clear(owner, checkIdle);
}

function leaveCopy(): void {
  const row = ConfigData.ins().WorldMapInfo[GATHERING];
  if (row) SceneService.ins().reqInfoTran(row.entry, row.repopX, row.repopY);
}

const quit = () =>
  askToLeave('是否退出副本地图（无法重新进入当前副本）？', leaveCopy, {
    sure: '确认退出',
    cancel: '我再想想',
  });

/** Brings the war against the demons, whom players call themselves. */
export function contribute(): void {
  const { windows, services } = registries;
  windows.register(GConst.WINDOW_MODULE_AMBASSADOR, AmbassadorView);
  windows.register(GConst.WINDOW_MODULE_DEMONGUARD, DemonGuardView);
  windows.register(GConst.WINDOW_MODULE_LASTTIME, HideTipsView);
  services.add('demons', () => {
    KillDemonService.ins();
    TuMoManager.ins().start();
  });
  npcVisits.push(goAgainstDemons);
  waysOut.push((scene) => {
    if (scene === GATHERING) return { title: '返回主城', isLit: true, quit: goHome };
    return KillDemonModel.ins().isInCopy ? { isLit: true, quit } : undefined;
  });
  sceneEntered.add(() => {
    for (const id of [GConst.WINDOW_MODULE_DEMONGUARD, GConst.WINDOW_MODULE_LASTTIME])
      WindowManager.ins().closeWindow(id);
    watch();
  });
  Observer.ins().register(KillDemonEvent.UPDATE_END_TIME, owner, watch);
}
