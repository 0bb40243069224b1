import { ConfigData, type Table } from '../core/ConfigData';
import { ViewOpenManager } from '../core/opening/ViewOpenManager';
import { ResUrl } from '../core/ResUrl';
import type { Way } from './copies/copyResults';

declare module '../core/ConfigData' {
  interface ConfigTables {
    /** Where one gets stronger after a defeat: windows with their tabs, and texts between "|". */
    StrongWay: Table<{
      way: readonly (readonly number[])[];
      des: string;
      icon: readonly (string | readonly string[])[];
    }>;
  }
}

/** The ways to grow stronger that a row of the table names. */
export function strongWays(row: number): readonly Way[] {
  const { way = [], des = '', icon: icons = [] } = ConfigData.ins().StrongWay[row] ?? {};
  const texts = des.split('|');
  return icons.map((icon, i) => {
    const [window = 0, ...tab] = way[i] ?? [];
    return {
      icon: ResUrl.getUiImageUrl([icon].flat()[0], 'itemWay'),
      name: texts[i] ?? '',
      open: () => ViewOpenManager.ins().openWindow(window, tab.length > 0 ? tab : undefined),
    };
  });
}
