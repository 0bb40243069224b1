import { ViewOpenManager } from '../../core/opening/ViewOpenManager';

/**
 * Whether a tab of the furnace is open for the player. `tab` counts from 1. The answer is also false if the tables give
 * the tab another `position`.
 */
export function isFurnaceOpen(tab: number, position: number): boolean {
  const entries = ViewOpenManager.ins().onFurnaceOpen()[tab] ?? [];
  return entries.some(([tabPosition, isOpen]) => tabPosition === position && isOpen === 1);
}
