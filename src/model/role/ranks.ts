import { ConfigData, type Table } from '../../core/ConfigData';

/** A VIP level. A player has a privilege from the first level on whose number for it is above 0. */
interface VipLevelRow {
  /** Recycling items anywhere. */
  privilege1: number;
  /** Using the storage anywhere. */
  privilege2: number;
  /** Taking items apart automatically. */
  privilege4: number;
  /** The privileges in words, separated by `<br>`. Some tables don't have this column. */
  describe?: string;
  gift: readonly (readonly [itemId: number, count: number])[];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    VipLevel: Table<VipLevelRow>;
  }
}

/**
 * The first VIP level at which players can recycle items anywhere, or use the storage anywhere; 0 if no level allows
 * it.
 */
export function rankFor(service: 'recycler' | 'storekeeper'): number {
  const column = service === 'recycler' ? 'privilege1' : 'privilege2';
  const found = Object.entries(ConfigData.ins().VipLevel).find(
    ([level, row]) => Number(level) > 0 && row[column],
  );
  return Number(found?.[0] ?? 0);
}
