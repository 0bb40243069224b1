import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import { firstBy } from '../../core/lookups';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { BagModel } from '../item/BagModel';
import type { SItem } from '../item/SItem';
import { RoleModel } from '../role/RoleModel';

/** A page of equipment: the slots that one turn of the player fills. */
export interface EquipPageRow {
  /** The turn that the page asks for; 99 shows all equipment. */
  index: number;
  /** The soul that its pieces melt into. */
  subType: number;
  tabName: string;
  /** From which turn the page is listed. */
  showTurn: number;
  inventorytypeS: number;
  inventorytypeE: number;
  /** How many pieces may be worn; 0 for any number. */
  wearMax: number;
  advanceE: number;
}

/** What a soul adds once its page has melted into it. */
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

/** Ordinary equipment, page by page. */
const PAGED: readonly number[] = [0, 9, 10, 11];

const pages = (): EquipPageRow[] => Object.values(ConfigData.ins().EquipPage);
/** How many pieces a page takes. */
export const sizeOf = ({ inventorytypeS, inventorytypeE }: EquipPageRow): number =>
  inventorytypeE - inventorytypeS + 1;

/** Knows the pages of worn equipment, and which of them have melted into their souls. */
export class RongHunModel extends BaseClass {
  /** The page of everything that is worn after all others have melted. */
  readonly endPage = 99;
  /** The melted pages, by their souls. */
  readonly rongActAry: number[] = [];

  /** The server lists a melted page. */
  addRongPage(soul: number): void {
    if (!this.rongActAry.includes(soul)) this.rongActAry.push(soul);
  }

  // Pages

  /** The pages that the player still fills, and the last one. */
  get equipTabAry(): EquipPageRow[] {
    if (!this.hasRole || this.isActAllRong) return [];
    return this.reachedPages
      .filter((page) => page.index === this.endPage || this.isWaiting(page))
      .sort((a, b) => a.index - b.index);
  }

  getEquipPageByTabIdx(soul: number): EquipPageRow | undefined {
    return firstBy(ConfigData.ins().EquipPage, { subType: soul });
  }

  getEquipPageCfg(index: number): EquipPageRow | undefined {
    return firstBy(ConfigData.ins().EquipPage, { index });
  }

  // Souls

  /** The souls that the player can see. */
  get rongList(): EquipSoulRow[] {
    if (!this.isOpen || !this.hasRole) return [];
    return this.reachedPages
      .filter(({ index }) => index !== this.endPage)
      .flatMap(({ subType }) => this.getSoul(subType) ?? []);
  }

  getSoul(soul: number): EquipSoulRow | undefined {
    return firstBy(ConfigData.ins().EquipSoul, { subtype: soul });
  }

  isRongByIdx(soul: number): boolean {
    return this.rongActAry.includes(soul);
  }

  get rongEuipNum(): number {
    return this.rongActAry.length;
  }

  /** Position of the first soul in `rongList` that isn't lit; past the end of the list if all of them are. */
  get nextRongIdx(): number {
    const index = this.rongList.findIndex(({ subtype }) => !this.isRongByIdx(subtype));
    return index < 0 ? this.rongEuipNum : index;
  }

  get isActAllRong(): boolean {
    return pages().every(({ index, subType }) => index === this.endPage || this.isRongByIdx(subType));
  }

  /** Whether a page can melt now. */
  hasRongRed(): boolean {
    return this.currRongIdx > 0;
  }

  /** The soul whose page can melt now; 0 for none. */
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

  // Pieces

  /** The pieces of a page, by position from 1, or one after the other. */
  getEquipByTabIndex(
    index: number,
    container: number = BagModel.ID_EQUIP,
    isPlaced = true,
  ): (SItem | undefined)[] {
    const page = this.getEquipPageCfg(index);
    return page ? this.getEquipByInven(page.inventorytypeS, page.inventorytypeE, container, isPlaced) : [];
  }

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

  /** How many worn pieces of a page are of the stage that its soul asks for. */
  hasFullNumByIdx(index: number): number {
    const page = this.getEquipPageCfg(index);
    if (!page) return 0;
    return this.getEquipByTabIndex(index, BagModel.ID_EQUIP, false).filter(
      (item) => item?.getLocalInfo?.advance === page.advanceE,
    ).length;
  }

  /** Pieces of melted pages aren't worn any more. */
  isCanWearEquip(itemId: number): boolean {
    const row = BagModel.ins().getItemCfg(itemId);
    return row !== undefined && !this.isRongByIdx(row.subtype);
  }

  getEquipByTypeAndInven(subtype: number, slot: number): SItem | undefined {
    return BagModel.ins()
      .getContainerList(BagModel.ID_EQUIP)
      .find(({ getLocalInfo: row }) => row?.subtype === subtype && row.inventorytype === slot);
  }

  /** How many pieces are worn of a stage and level, or of a higher stage. */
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

  private get hasRole(): boolean {
    return RoleModel.ins().info.sex !== 0;
  }

  /** Those that the player's turn lists. */
  private get reachedPages(): EquipPageRow[] {
    const { zslevel } = RoleModel.ins().info;
    return pages().filter(({ showTurn }) => zslevel >= showTurn);
  }

  private isWaiting({ subType }: EquipPageRow): boolean {
    return this.getSoul(subType) !== undefined && !this.isRongByIdx(subType);
  }
}
