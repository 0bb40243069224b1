import { ConfigData, type Table } from '../../core/ConfigData';
import { firstBy } from '../../core/lookups';

declare module '../../core/ConfigData' {
  interface ConfigTables {
    BloodHigh: Table<{ displayId: number; topY: number }>;
  }
}

/** The top of a figure above its feet, negative; `usual` for looks without a height. */
export function bodyTop(cloth: number, usual: number): number {
  const height = firstBy(ConfigData.ins().BloodHigh, { displayId: cloth })?.topY ?? 0;
  return height > 0 ? -height : usual;
}
