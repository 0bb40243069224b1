import { ConfigData } from '../core/ConfigData';
import { allBy, firstBy } from '../core/lookups';
import type { SystemOpenBtnRow } from '../core/opening/openRules';

/** Buttons of the function menu. */
const FUNCTIONS = 0;

/** Looks into the table of function buttons. */
export const GameUtil = {
  onGetSystemVoById(window: number): SystemOpenBtnRow | null {
    return firstBy(ConfigData.ins().SystemOpenBtnInfo, { mid: window }) ?? null;
  },

  /** The names of the buttons of a group. */
  onGetSystemListById(group = FUNCTIONS): string[] {
    const rows = allBy(ConfigData.ins().SystemOpenBtnInfo, { type: group });
    return [...new Set(rows.map(({ style }) => `${style}`))];
  },
};
