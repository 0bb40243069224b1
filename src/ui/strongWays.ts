import { ConfigData, type Table } from '../core/ConfigData';
import { ViewOpenManager } from '../core/opening/ViewOpenManager';
import { ResUrl } from '../core/ResUrl';
import type { Way } from './copies/copyResults';

declare module '../core/ConfigData' {
  interface ConfigTables {
    /** Ways to get stronger, which are offered to the player after a defeat. Each row lists several ways. */
    StrongWay: Table<{
      /** For each way the id of the window that it opens, and the tab and sub-tab. */
      way: readonly (readonly number[])[];
      /** The names of the ways, separated by "|". */
      des: string;
      /** The picture of each way. */
      icon: readonly (string | readonly string[])[];
    }>;
  }
}

/** The ways to get stronger that a row of the table `StrongWay` lists. */
export function strongWays(row: number): readonly Way[] {
  const { way: targets = [], des: names = '', icon: icons = [] } = ConfigData.ins().StrongWay[row] ?? {};
  const nameList = names.split('|');
  return icons.map((icon, i) => {
    const [window = 0, ...tab] = targets[i] ?? [];
    return {
      icon: ResUrl.getUiImageUrl([icon].flat()[0], 'itemWay'),
      name: nameList[i] ?? '',
      open: () => ViewOpenManager.ins().openWindow(window, tab.length > 0 ? tab : undefined),
    };
  });
}
