import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { ItemConst } from '../../core/constants/ItemConst';
import { allBy } from '../../core/lookups';
import { type Cost, firstMissing } from '../item/cost';

interface StuntRow {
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

/** The levels of the four symbols. */
export class StuntModel extends BaseClass {
  readonly serverDic: Record<number, number> = Object.fromEntries(SYMBOLS.map((id) => [id, 0]));

  updateStuntData(id: number, level: number): void {
    this.serverDic[id] = level;
  }

  getStuntLevelById(id: number): number | undefined {
    return SYMBOLS.includes(id) ? this.serverDic[id] : undefined;
  }

  getTotalLv(): number {
    return SYMBOLS.reduce((sum, id) => sum + this.serverDic[id], 0);
  }

  getStuntVoById(id: number, level: number): StuntRow | undefined {
    return allBy(ConfigData.ins().Stunt, { id, level }).at(-1);
  }

  /** Place of the first symbol that can be raised; −1 for none. */
  isHasRedDot(): number {
    return SYMBOLS.findIndex((id) => {
      const row = this.getStuntVoById(id, this.serverDic[id]);
      return row && firstMissing([[ItemConst.JIN_BI, row.goldCost], row.costItem]) === undefined;
    });
  }
}
