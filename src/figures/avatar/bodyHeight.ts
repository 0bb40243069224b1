import { ConfigData, type Table } from '../../core/ConfigData';
import { firstBy } from '../../core/lookups';

declare module '../../core/ConfigData' {
  interface ConfigTables {
    BloodHigh: Table<{ displayId: number; topY: number }>;
  }
}

/**
 * Returns the upper end of a figure, in pixels from its feet; a negative number. For looks that the table doesn't
 * list, returns `usual`.
 */
export function bodyTop(cloth: number, usual: number): number {
  const height = firstBy(ConfigData.ins().BloodHigh, { displayId: cloth })?.topY ?? 0;
  return height > 0 ? -height : usual;
}
