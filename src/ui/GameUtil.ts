import { ConfigData } from '../core/ConfigData';
import type { SystemOpenBtnRow } from '../core/opening/openRules';

/** Buttons of the function menu. */
const FUNCTIONS = 0;

/** Looks into the table of function buttons. */
export const GameUtil = {
  onGetSystemVoById(window: number): SystemOpenBtnRow | null {
    return Object.values(ConfigData.ins.SystemOpenBtnInfo).find(({ mid }) => mid === window) ?? null;
  },

  /** The names of the buttons of a group. */
  onGetSystemListById(group = FUNCTIONS): string[] {
    const rows = Object.values(ConfigData.ins.SystemOpenBtnInfo).filter(({ type }) => type === group);
    return [...new Set(rows.map(({ style }) => `${style}`))];
  },
};
