import { ConfigData, type Table } from '../../../core/ConfigData';
import { allBy } from '../../../core/lookups';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { ResUrl } from '../../../core/ResUrl';
import type { Way } from '../../../ui/copies/copyResults';

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    BossPersonGrow: Table<{
      type: number;
      way: readonly [window: number, data?: unknown];
      icon: readonly string[];
      des: string;
    }>;
  }
}

/** Who wants to grow: whoever has lost to a boss, or lacks a stage of the branded suit. */
export enum GrowFor {
  fight = 1,
  suit = 2,
}

export const waysToGrow = (type: GrowFor): Way[] =>
  allBy(ConfigData.ins().BossPersonGrow, { type }).map(({ icon, des, way: [window, data] }) => ({
    icon: ResUrl.getUiImageUrl(icon[0], 'itemWay'),
    name: des,
    open: () => ViewOpenManager.ins().openWindow(window, [data]),
  }));
