import { ConfigData, type Table } from '../../core/ConfigData';

declare module '../../core/ConfigData' {
  interface ConfigTables {
    BloodHigh: Table<{ displayId: number; topY: number }>;
  }
}

/** Pixels from the feet to the top of the head, by the look of the body. */
const topYEntry = new Map<number, number>();

/** The top of a figure above its feet, negative; `usual` for looks without a height. */
export function bodyTop(cloth: number, usual: number): number {
  let height = topYEntry.get(cloth);
  if (height === undefined) {
    const row = Object.values(ConfigData.ins.BloodHigh).find(({ displayId }) => displayId === cloth);
    height = row?.topY ?? 0;
    if (ConfigData.isReady) topYEntry.set(cloth, height);
  }
  return height > 0 ? -height : usual;
}
