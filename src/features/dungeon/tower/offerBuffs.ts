import { GConst } from '../../../core/GConst';
import { WindowManager } from '../../../core/windows/WindowManager';
import { UI_SelectBuffView } from '../../../gen/Tower';
import { tower } from '../../../play/tower';
import { type Shown, whenCalm } from '../../../ui/whenCalm';
import { TowerModel } from './TowerModel';

/** Whether the player is in the tower, and the server has offered buffs that he hasn't seen yet. */
const isChoiceDue = (): boolean => TowerModel.ins().buffArr.length > 0 && tower.isClimbing;

/** Opens the window with the offered buffs as soon as the player isn't busy. Outside of the tower nothing happens. */
export function offerBuffs(): void {
  if (!isChoiceDue()) return;
  whenCalm({ owner: offerBuffs, view: UI_SelectBuffView, show: openChoice, besideFights: true });
}

/** Returns the opened window, or null if the player has left the tower meanwhile. */
function openChoice(): Shown | null {
  if (!isChoiceDue()) return null;
  const model = TowerModel.ins();
  const windows = WindowManager.ins();
  windows.openWindowEx(GConst.WINDOW_MODULE_SELECT_BUFF, [model.buffArr]);
  model.buffArr = [];
  return windows.getShown(GConst.WINDOW_MODULE_SELECT_BUFF);
}
