import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import { firstBy } from '../../core/lookups';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { BagModel } from '../item/BagModel';
import type { SItem } from '../item/SItem';
import { RoleModel } from '../role/RoleModel';

/** A page of the character window: the slots for the equipment of one reincarnation level. */
export interface EquipPageRow {
  /** The reincarnation level of the page; 99 for the last page, which shows all equipment. */
  index: number;
  /**
   * Number of the soul into which a full page can be fused: the player gives up its pieces for lasting attributes. The
   * same number is the `subtype` of the pieces.
   */
  subType: number;
  tabName: string;
  /** The reincarnation level that the player needs to see the page. */
  showTurn: number;
  /** The first slot of the page. */
  inventorytypeS: number;
  /** The last slot of the page. */
  inventorytypeE: number;
  /** How many pieces the player can wear on the page; 0 for no limit. */
  wearMax: number;
  /** The grade that the pieces must have before the page can be fused. */
  advanceE: number;
}

/** The attributes that the player gets for good when he fuses a page into its soul. */
interface EquipSoulRow {
  subtype: number;
  special: readonly (readonly [column: string, value: number | string])[];
  [column: string]: unknown;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    EquipPage: Table<EquipPageRow>;
    EquipSoul: Table<EquipSoulRow>;
  }
}

/** The subtypes of the equipment on pages. */
const PAGED: readonly number[] = [0, 9, 10, 11];

const pages = (): EquipPageRow[] => Object.values(ConfigData.ins().EquipPage);
/** The number of slots on a page. */
export const sizeOf = ({ inventorytypeS, inventorytypeE }: EquipPageRow): number =>
  inventorytypeE - inventorytypeS + 1;

/**
 * The pages of worn equipment. When a page is full, the player can fuse it into a soul: he loses the pieces, gets
 * lasting attributes, and can't wear pieces of this page any more.
 */
export class RongHunModel extends BaseClass {
  /** The `index` of the last page, which shows all equipment. */
  readonly endPage = 99;
  /** Numbers of the souls into which the player has fused pages. */
  readonly rongActAry: number[] = [];

  /** Stores that the player has fused a page into this soul. */
  addRongPage(soul: number): void {
    if (!this.rongActAry.includes(soul)) this.rongActAry.push(soul);
  }

  /** The pages that the player sees: those that aren't fused yet, and the last one. */
  get equipTabAry(): EquipPageRow[] {
    if (!this.hasRole || this.isActAllRong) return [];
    return this.reachedPages
      .filter((page) => page.index === this.endPage || this.canStillFuse(page))
      .sort((a, b) => a.index - b.index);
  }

  getEquipPageByTabIdx(soul: number): EquipPageRow | undefined {
    return firstBy(ConfigData.ins().EquipPage, { subType: soul });
  }

  getEquipPageCfg(index: number): EquipPageRow | undefined {
    return firstBy(ConfigData.ins().EquipPage, { index });
  }

  // Souls, into which full pages are fused

  /** The souls that the player can see, also those into which no page has been fused yet. */
  get rongList(): EquipSoulRow[] {
    if (!this.isOpen || !this.hasRole) return [];
    return this.reachedPages
      .filter(({ index }) => index !== this.endPage)
      .flatMap(({ subType }) => this.getSoul(subType) ?? []);
  }

  getSoul(soul: number): EquipSoulRow | undefined {
    return firstBy(ConfigData.ins().EquipSoul, { subtype: soul });
  }

  /** Whether a page has been fused into a soul. */
  isRongByIdx(soul: number): boolean {
    return this.rongActAry.includes(soul);
  }

  /** The number of fused pages. */
  get rongEuipNum(): number {
    return this.rongActAry.length;
  }

  /** Index of the next soul in `rongList` that has no page fused into it; the length of the list if all have one. */
  get nextRongIdx(): number {
    const index = this.rongList.findIndex(({ subtype }) => !this.isRongByIdx(subtype));
    return index < 0 ? this.rongEuipNum : index;
  }

  /** Whether all pages have been fused. */
  get isActAllRong(): boolean {
    return pages().every(({ index, subType }) => index === this.endPage || this.isRongByIdx(subType));
  }

  /** Whether the player can fuse a page now. */
  hasRongRed(): boolean {
    return this.currRongIdx > 0;
  }

  /** The soul of the page that the player can fuse now; 0 if there is none. */
  get currRongIdx(): number {
    if (!this.isOpen || this.isActAllRong) return 0;
    const ready = pages().find(
      (page) =>
        page.index !== this.endPage &&
        !this.isRongByIdx(page.subType) &&
        this.hasFullNumByIdx(page.index) >= sizeOf(page),
    );
    return ready?.subType ?? 0;
  }

  // Pieces that the player wears or can wear

  /**
   * The pieces of a page. With `isPlaced`, the index of a piece is the number of its slot on the page, from 1, and
   * empty slots are `undefined`. Otherwise the list has no gaps.
   */
  getEquipByTabIndex(
    index: number,
    container: number = BagModel.ID_EQUIP,
    isPlaced = true,
  ): (SItem | undefined)[] {
    const page = this.getEquipPageCfg(index);
    return page ? this.getEquipByInven(page.inventorytypeS, page.inventorytypeE, container, isPlaced) : [];
  }

  /** The pieces for the slots from `first` to `last`. `isPlaced` means the same as in `getEquipByTabIndex`. */
  getEquipByInven(
    first: number,
    last: number,
    container: number = BagModel.ID_EQUIP,
    isPlaced = true,
  ): (SItem | undefined)[] {
    const isInside = ({ partIndex = 0 }: SItem) => partIndex >= first && partIndex <= last;
    const items = BagModel.ins().getContainerList(container).filter(isInside);
    if (!isPlaced) return items;
    const placed: (SItem | undefined)[] = [];
    for (const item of items) placed[(item.partIndex ?? 0) - first + 1] = item;
    return Array.from(placed);
  }

  /** The number of worn pieces on a page that have the grade needed for fusing it. */
  hasFullNumByIdx(index: number): number {
    const page = this.getEquipPageCfg(index);
    if (!page) return 0;
    return this.getEquipByTabIndex(index, BagModel.ID_EQUIP, false).filter(
      (item) => item?.getLocalInfo?.advance === page.advanceE,
    ).length;
  }

  /** Whether the player can wear an item: its page hasn't been fused yet. */
  isCanWearEquip(itemId: number): boolean {
    const row = BagModel.ins().getItemCfg(itemId);
    return row !== undefined && !this.isRongByIdx(row.subtype);
  }

  getEquipByTypeAndInven(subtype: number, slot: number): SItem | undefined {
    return BagModel.ins()
      .getContainerList(BagModel.ID_EQUIP)
      .find(({ getLocalInfo: row }) => row?.subtype === subtype && row.inventorytype === slot);
  }

  /**
   * Counts the worn pieces with a higher grade than `advance`. Pieces of exactly this grade count only if their required
   * level is at least `level`.
   */
  getTaoNumByLvAt(level: number, advance: number): number {
    return BagModel.ins()
      .getContainerList(BagModel.ID_EQUIP)
      .filter(({ getLocalInfo: row }) => {
        if (!row || !PAGED.includes(row.subtype)) return false;
        return row.advance > advance || (row.advance === advance && row.requiredlevel >= level);
      }).length;
  }

  private get isOpen(): boolean {
    return ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_MODULE_RONG_HUN);
  }

  /** Whether the player's own data has arrived. */
  private get hasRole(): boolean {
    return RoleModel.ins().info.sex !== 0;
  }

  /** The pages that the player's reincarnation level allows him to see. */
  private get reachedPages(): EquipPageRow[] {
    const { zslevel } = RoleModel.ins().info;
    return pages().filter(({ showTurn = 0 }) => zslevel >= showTurn);
  }

  private canStillFuse({ subType }: EquipPageRow): boolean {
    return this.getSoul(subType) !== undefined && !this.isRongByIdx(subType);
  }
}
