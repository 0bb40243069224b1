import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { ItemConst } from '../../core/constants/ItemConst';
import { allBy } from '../../core/lookups';
import { type Cost, firstMissing } from '../item/cost';

/** A level of one of the four symbols (powers that the player pays to raise), with the price of the next level. */
interface StuntRow {
  /** Number of the symbol, from 1 to 4. */
  id: number;
  level: number;
  goldCost: number;
  costItem: Cost;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    Stunt: Table<StuntRow>;
  }
}

const SYMBOLS = [1, 2, 3, 4];

/** The levels of the player's four symbols. He pays with gold and items to raise them. */
export class StuntModel extends BaseClass {
  /** The level of each symbol. */
  readonly serverDic: Record<number, number> = Object.fromEntries(SYMBOLS.map((id) => [id, 0]));

  updateStuntData(id: number, level: number): void {
    this.serverDic[id] = level;
  }

  /** The level of a symbol; `undefined` if there is no such symbol. */
  getStuntLevelById(id: number): number | undefined {
    return SYMBOLS.includes(id) ? this.serverDic[id] : undefined;
  }

  getTotalLv(): number {
    return SYMBOLS.reduce((sum, id) => sum + this.serverDic[id], 0);
  }

  getStuntVoById(id: number, level: number): StuntRow | undefined {
    return allBy(ConfigData.ins().Stunt, { id, level }).at(-1);
  }

  /** Index of the first symbol that the player can raise, counted from 0; −1 if there is none. */
  isHasRedDot(): number {
    return SYMBOLS.findIndex((id) => {
      const row = this.getStuntVoById(id, this.serverDic[id]);
      if (!row) return false;
      return firstMissing([[ItemConst.JIN_BI, row.goldCost], row.costItem]) === undefined;
    });
  }
}
