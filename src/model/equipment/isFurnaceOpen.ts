import { ViewOpenManager } from '../../core/opening/ViewOpenManager';

/** Whether a tab of the furnace, from 1, is open and stands on that position. */
export function isFurnaceOpen(tab: number, position: number): boolean {
  const entries = ViewOpenManager.ins().onFurnaceOpen()[tab] ?? [];
  return entries.some(([place, open]) => place === position && open === 1);
}
