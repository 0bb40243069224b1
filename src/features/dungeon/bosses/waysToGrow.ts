import { ConfigData, type Table } from '../../../core/ConfigData';
import { allBy } from '../../../core/lookups';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { ResUrl } from '../../../core/ResUrl';
import type { Way } from '../../../ui/copies/copyResults';

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    /** Suggestions for players who are too weak for a boss. `type` is a value of `GrowFor`. */
    BossPersonGrow: Table<{
      type: number;
      way: readonly [window: number, data?: unknown];
      icon: readonly string[];
      des: string;
    }>;
  }
}

/** What the player wants to improve. */
export enum GrowFor {
  /** The player's strength, after a defeat. */
  fight = 1,
  /** The player's branded suit. */
  suit = 2,
}

/** The suggestions for a player: buttons for the windows in which he can get stronger. */
export const waysToGrow = (type: GrowFor): Way[] =>
  allBy(ConfigData.ins().BossPersonGrow, { type }).map(({ icon, des, way: [window, data] }) => ({
    icon: ResUrl.getUiImageUrl(icon[0], 'itemWay'),
    name: des,
    open: () => ViewOpenManager.ins().openWindow(window, [data]),
  }));
