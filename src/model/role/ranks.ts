import { ConfigData, type Table } from '../../core/ConfigData';

/** A VIP level. If the number in a `privilege…` column is above 0, players have this privilege from this level on. */
interface VipLevelRow {
  /** Above 0 if players can recycle items anywhere. */
  privilege1: number;
  /** Above 0 if players can use the storage anywhere. */
  privilege2: number;
  /** Above 0 if the player's items can be taken apart automatically. */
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
