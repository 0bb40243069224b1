import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { firstBy } from '../../core/lookups';
import { FurnaceService } from './FurnaceService';

declare module '../../core/ConfigData' {
  interface ConfigTables {
    FateEquip: Table<{ item: number; skillDes: string }>;
  }
}

/** Fate items: each can be fused into a worn piece and gives it a special power. */
export class FateEquipUtil extends BaseClass {
  fuse(piece: number, fate: number): void {
    FurnaceService.ins().fuse(piece, fate);
  }

  /** The description of a fate item's power; empty for other items. */
  getMingyunTipsById(itemId: number): string {
    return firstBy(ConfigData.ins().FateEquip, { item: itemId })?.skillDes ?? '';
  }
}
