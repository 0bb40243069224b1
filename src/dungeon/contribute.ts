/*
 * Registers the boss window and fills it when `SHOW_BOSS_PANEL` brings a monster. `contribute`
 * registers the class before the observer, so that `getView` in `showBoss` can create the window.
 */
import { GConst } from '../core/GConst';
import { GOperation } from '../core/GOperation';
import { Observer } from '../core/Observer';
import { ViewOpenManager } from '../core/opening/ViewOpenManager';
import { registries } from '../core/registries';
import { WindowManager } from '../core/WindowManager';
import type { Monster } from '../scene/avatar/Monster';
import { SceneMonsterPro } from '../scene/records';
import { BossBloodView } from './bossBlood/BossBloodView';

/** Brings what belongs to fights with bosses. */
export function contribute(): void {
  registries.windows.register(GConst.WINDOW_MODULE_BOSS_BLOOD, BossBloodView);
  Observer.ins().register(GOperation.SHOW_BOSS_PANEL, registries, showBoss);
}

/** Follows the boss that the player turned to. */
function showBoss(monster: object): void {
  const { info } = monster as Monster;
  if (!info) return;
  const boss = Object.assign(new SceneMonsterPro(), info);
  // Without a `bloodId` nothing changes: a window that shows an earlier boss stays open.
  if (!boss.cfg?.bloodId) return;
  const windows = WindowManager.ins();
  windows.closeWindow(GConst.WINDOW_MODULE_CHECH_SMALL_PLAYER);
  const view = windows.getView(GConst.WINDOW_MODULE_BOSS_BLOOD) as BossBloodView;
  // Only an open window with another boss is refilled in place. If it is closed or already shows
  // this boss, `ViewOpenManager` handles the request.
  if (view.isShowing && view.boss.id !== boss.id) {
    view.data = [boss];
    view.updataShow();
  } else ViewOpenManager.ins.openWindow(GConst.WINDOW_MODULE_BOSS_BLOOD, [boss]);
}
