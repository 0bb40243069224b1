import { BaseClass } from '../../../../core/BaseClass';
import { ConfigData, type Table } from '../../../../core/ConfigData';
import type { Reward } from '../../../../model/item/SItem';

/** A pack of ingots that the player can buy with real money. */
export interface RechargePack {
  id: number;
  /** The price in the player's currency. For each unit he gets 100 ingots. */
  money: number;
  /** Additional items for the first purchase of this pack. */
  reward: readonly Reward[];
  /** Name of the badge on the pack, a picture of the package `Shop`; '' for none. */
  pic: string;
  /** Name of the pack for the payment. */
  text: string;
}

declare module '../../../../core/ConfigData' {
  interface ConfigTables {
    ProjRecharge: Table<RechargePack>;
  }
}

/** Id of a pack that the shop doesn't list. */
const HIDDEN_PACK = 999;
export const PACKS_PER_ROW = 4;

/** The packs of ingots in the shop. */
export class RechargeModel extends BaseClass {
  private rows: readonly (readonly RechargePack[])[] | undefined;

  /** The rows of the list. Within a row, the cheapest pack comes first. */
  getListArr(): readonly (readonly RechargePack[])[] {
    if (this.rows) return this.rows;
    const packs = Object.values(ConfigData.ins().ProjRecharge).filter(({ id }) => id !== HIDDEN_PACK);
    const count = Math.max(Math.ceil(packs.length / PACKS_PER_ROW), 1);
    this.rows = Array.from({ length: count }, (_, row) =>
      packs.slice(row * PACKS_PER_ROW, (row + 1) * PACKS_PER_ROW).sort((a, b) => a.money - b.money),
    );
    return this.rows;
  }
}
