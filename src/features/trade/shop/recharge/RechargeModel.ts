import { BaseClass } from '../../../../core/BaseClass';
import { ConfigData, type Table } from '../../../../core/ConfigData';
import type { Reward } from '../../../../model/item/SItem';

/** Ingots that the player can buy for money. */
export interface RechargePack {
  id: number;
  /** Its price; each unit brings a hundred ingots. */
  money: number;
  /** What comes with it at the first time. */
  reward: readonly Reward[];
  /** A picture of the shop's that praises it. */
  pic: string;
  /** Its name in the payment. */
  text: string;
}

declare module '../../../../core/ConfigData' {
  interface ConfigTables {
    ProjRecharge: Table<RechargePack>;
  }
}

const NEVER_LISTED = 999;
export const PACKS_A_ROW = 4;

/** What can be recharged, in rows of four. */
export class RechargeModel extends BaseClass {
  private rows: readonly (readonly RechargePack[])[] | undefined;

  getListArr(): readonly (readonly RechargePack[])[] {
    if (this.rows) return this.rows;
    const packs = Object.values(ConfigData.ins().ProjRecharge).filter(({ id }) => id !== NEVER_LISTED);
    const count = Math.max(Math.ceil(packs.length / PACKS_A_ROW), 1);
    this.rows = Array.from({ length: count }, (_, row) =>
      packs.slice(row * PACKS_A_ROW, (row + 1) * PACKS_A_ROW).sort((a, b) => a.money - b.money),
    );
    return this.rows;
  }
}
