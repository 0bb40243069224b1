import { ViewOpenManager } from '../../core/opening/ViewOpenManager';

/** Whether a tab of the furnace (counted from 1) is open for the player and has the given position in the table. */
export function isFurnaceOpen(tab: number, position: number): boolean {
  const entries = ViewOpenManager.ins().onFurnaceOpen()[tab] ?? [];
  return entries.some(([tabPosition, isOpen]) => tabPosition === position && isOpen === 1);
}
