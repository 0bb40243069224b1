import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { ItemConst } from '../../core/constants/ItemConst';
import { allBy } from '../../core/lookups';

/** A level of a piece of god equipment, with the attributes that it adds. */
interface GodEquipLevelRow {
  /** Configuration id of the piece. */
  equipment: number;
  /** The grade of the piece. It rises after 20 stars. */
  order: number;
  star: number;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    GodEquipLevel: Table<GodEquipLevelRow>;
  }
}

/** A piece of god equipment as the server sends it. `order` is its grade. */
export type GodEquip = readonly [id: number, star: number, order: number, flag: number];

const { GOD_EQUIP_1, GOD_EQUIP_2, GOD_EQUIP_3, GOD_EQUIP_4 } = ItemConst;
const STARS_PER_GRADE = 20;

/** The grades and stars of the player's god equipment, which has four pieces. */
export class ForgeModel extends BaseClass {
  /** The pieces by configuration id; `undefined` until the server has sent them. */
  godEquipData: ReadonlyMap<number, GodEquip> | undefined;

  setGodEquipData(pieces: ReadonlyMap<number, GodEquip>): void {
    this.godEquipData = pieces;
  }

  /** The grade of a piece; `undefined` if the player doesn't have it. */
  stageOf(id: number): number | undefined {
    return this.godEquipData?.get(id)?.[2];
  }

  /** The number of stars that a piece has gained in all its grades together. */
  getGodEquipLevelById(id: number): number {
    const [, star, order] = this.godEquipData?.get(id) ?? [id, 0, 1];
    return STARS_PER_GRADE * (order - 1) + star;
  }

  get allGodLevel(): number {
    return [GOD_EQUIP_1, GOD_EQUIP_2, GOD_EQUIP_3, GOD_EQUIP_4].reduce(
      (sum, id) => sum + this.getGodEquipLevelById(id),
      0,
    );
  }

  /** All levels of a piece, the lowest first. */
  getConfigByEquipId(id: number): readonly GodEquipLevelRow[] {
    return allBy(ConfigData.ins().GodEquipLevel, { equipment: id });
  }
}
