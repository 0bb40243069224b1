import { ConfigData, type Table } from '../core/ConfigData';
import { ResUrl } from '../core/ResUrl';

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

/** A window in which the player gets stronger. */
export interface StrongWay {
  window: number;
  tab: number;
  text: string;
  icon: string;
}

/** The ways to get stronger that a row of the table names. */
export function strongWays(row: number): readonly StrongWay[] {
  const { way = [], des = '', icon = [] } = ConfigData.ins.StrongWay[row] ?? {};
  const texts = des.split('|');
  return icon.map((name, i) => ({
    ...{ window: way[i]?.[0] ?? 0, tab: way[i]?.[1] ?? 0, text: texts[i] ?? '' },
    icon: ResUrl.getUiImageUrl([name].flat()[0], 'itemWay'),
  }));
}
