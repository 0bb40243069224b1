import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { firstBy } from '../../core/lookups';
import { FurnaceService } from './FurnaceService';

declare module '../../core/ConfigData' {
  interface ConfigTables {
    FateEquip: Table<{ item: number; skillDes: string }>;
  }
}

/** Melts fate items into what is worn, and tells their powers. */
export class FateEquipUtil extends BaseClass {
  fuse(piece: number, fate: number): void {
    FurnaceService.ins().meltIn(piece, fate);
  }

  getMingyunTipsById(itemId: number): string {
    return firstBy(ConfigData.ins().FateEquip, { item: itemId })?.skillDes ?? '';
  }
}
