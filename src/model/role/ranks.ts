import { ConfigData, type Table } from '../../core/ConfigData';

/** A rank: the first one with a number above 0 for a privilege opens it. */
interface VipLevelRow {
  privilege1: number;
  privilege2: number;
  privilege4: number;
  /** In words, separated by `<br>`; not every table has them. */
  describe?: string;
  gift: readonly (readonly [itemId: number, count: number])[];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    VipLevel: Table<VipLevelRow>;
  }
}

/** From this rank on the recycler serves anywhere, or the storekeeper; 0 when no rank has that. */
export function rankFor(service: 'recycler' | 'storekeeper'): number {
  const column = service === 'recycler' ? 'privilege1' : 'privilege2';
  const ranks = Object.entries(ConfigData.ins().VipLevel).map(([rank, row]) => [Number(rank), row[column]]);
  return ranks.find(([rank, isOpen]) => rank > 0 && isOpen)?.[0] ?? 0;
}
