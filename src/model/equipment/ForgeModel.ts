import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { ItemConst } from '../../core/constants/ItemConst';
import { allBy } from '../../core/lookups';

/** A level of a piece of god equipment, with the attributes that it adds. */
interface GodEquipLevelRow {
  equipment: number;
  order: number;
  star: number;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    GodEquipLevel: Table<GodEquipLevelRow>;
  }
}

/** A piece of god equipment as the server tells it. */
export type GodEquip = readonly [id: number, star: number, order: number, flag: number];

const { GOD_EQUIP_1, GOD_EQUIP_2, GOD_EQUIP_3, GOD_EQUIP_4 } = ItemConst;
const STARS_OF_ORDER = 20;

/** How far the four pieces of god equipment have come. */
export class ForgeModel extends BaseClass {
  /** By piece; there from the first answer on. */
  godEquipData: ReadonlyMap<number, GodEquip> | undefined;

  setGodEquipData(pieces: ReadonlyMap<number, GodEquip>): void {
    this.godEquipData = pieces;
  }

  /** The stage of a piece; undefined before the player has it. */
  stageOf(id: number): number | undefined {
    return this.godEquipData?.get(id)?.[2];
  }

  /** All stars that a piece has gained, those of its earlier stages too. */
  getGodEquipLevelById(id: number): number {
    const [, star, order] = this.godEquipData?.get(id) ?? [id, 0, 1];
    return STARS_OF_ORDER * (order - 1) + star;
  }

  get allGodLevel(): number {
    return [GOD_EQUIP_1, GOD_EQUIP_2, GOD_EQUIP_3, GOD_EQUIP_4].reduce(
      (sum, id) => sum + this.getGodEquipLevelById(id),
      0,
    );
  }

  /** All levels of a piece, from the lowest on. */
  getConfigByEquipId(id: number): readonly GodEquipLevelRow[] {
    return allBy(ConfigData.ins().GodEquipLevel, { equipment: id });
  }
}
