import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { ItemConst } from '../../core/constants/ItemConst';
import { GConst } from '../../core/GConst';
import { firstBy } from '../../core/lookups';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { Storage } from '../../engine';
import { nameOf } from '../item/attributes';
import { BagModel } from '../item/BagModel';
import { type Cost, firstMissing } from '../item/cost';
import { isBlank, type SItem } from '../item/SItem';
import { isFurnaceOpen } from './isFurnaceOpen';
import { type MergeEntry, mergeEntriesOf, numbersOf } from './mergeData';

/** The price of recasting a fusion, which draws its attributes again. */
interface FusionEquipWashRow {
  /** The slot of the piece. */
  type: number;
  /** The number of attributes that the fusion has. */
  grade: number;
  normalWashNeed: readonly [itemId: number, count: number];
  /** The price in gold. */
  coinNeed: number;
  /** The additional price in ingots, by the number of locked attributes. */
  lockNeed: readonly number[];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    /** The gold that fusing and splitting cost, by slot. */
    FusionEquip: Table<{ cost: number }>;
    /** Names of the attributes that a fusion can have. `ratioType` isn't 0 for percentages. */
    FusionEquipEntry: Table<{ type: number; name: string; ratioType: number }>;
    FusionEquipWash: Table<FusionEquipWashRow>;
  }
}

declare module '../item/attributes' {
  interface PlayerBattleNumRow {
    /** Not 0 if the texts of fusions show the attribute as a percentage. */
    isPer?: number;
  }
}

const INDENT = '&nbsp;'.repeat(6);
const NO_FEE = -1;
/** Key of the saved setting `marksRecast`. */
const RED_KEY = 'recastRedShow';
/** The page of the furnace on which fusions are made, split and recast. */
export const FUSION_TAB = 4;

const isPageOpen = () => ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_MODULE_SHENLU, FUSION_TAB);

/**
 * The rules of fusions: an item is fused into a piece of equipment and gives it attributes. They can be recast (drawn
 * again). The fusions themselves are kept in the items, as `mergeData`.
 */
export class MergeModel extends BaseClass {
  /** The colours for attributes of the levels 1 to 5. */
  readonly mergeColorArr = ['#00FF00', '#379AFF', '#F300FF', '#EE6622', '#FF0000'];

  /** Writes a line for each attribute of a fusion. */
  getMergeTip(entries: readonly unknown[]): string {
    return numbersOf(entries)
      .map(([attribute, , value]) => {
        const row = ConfigData.ins().PlayerBattleNum[attribute];
        const name = row && nameOf(row);
        if (!row || name === undefined) return '';
        const text = row.isPer ? `${value / 100}%` : `${value}`;
        return `${INDENT}<font color='#${row.colour}'>${name}：${text}</font><br>`;
      })
      .join('');
  }

  /** Writes one attribute of a fusion with its level. */
  getMergeOneTip([attribute, level, value]: MergeEntry): string {
    const row = firstBy(ConfigData.ins().FusionEquipEntry, { type: attribute });
    const color = row ? (this.mergeColorArr[level - 1] ?? '') : '';
    const text = row?.ratioType ? `${Math.round(value / 100)}%` : `${row ? value : ''}`;
    return `${INDENT}<font color='${color}'>Lv.${level}&nbsp;${row?.name ?? ''}：${text}</font><br>`;
  }

  // Prices of fusing and recasting

  /** The gold that fusing into a piece or splitting its fusion costs, by the slot of the piece; −1 if it is free. */
  getNeedGoldById(slot: number): number {
    return ConfigData.ins().FusionEquip[slot]?.cost ?? NO_FEE;
  }

  /** The price of recasting an item's fusion; `undefined` if it has none. */
  getRecastCfgBySItem({ mergeData, getLocalInfo: row }: SItem): FusionEquipWashRow | undefined {
    const grade = row ? mergeEntriesOf(mergeData).length : 0;
    if (!row || grade === 0) return undefined;
    return firstBy(ConfigData.ins().FusionEquipWash, { type: row.inventorytype, grade });
  }

  /** Whether an item has a fusion and the player can pay for recasting it. */
  getItemCanRecast(item: SItem): boolean {
    const row = this.getRecastCfgBySItem(item);
    return row !== undefined && firstMissing(recastCosts(row)) === undefined;
  }

  getCanRecast(items: readonly SItem[]): boolean {
    return items.some((item) => this.getItemCanRecast(item));
  }

  /** Whether the player must still choose between the old and the new attributes after a recast. */
  hasRecastData(items: readonly SItem[]): boolean {
    return items.some(({ recastMergeData }) => mergeEntriesOf(recastMergeData).length > 0);
  }

  /** The items that can be recast, in three lists: worn pieces, pieces in the pack, and materials in the pack. */
  getRecastLists(): SItem[][] {
    const bag = BagModel.ins();
    return [bag.getMergeListBody(), bag.getMergeEqupListPack(), bag.getMergeEquipListPack()].map((items) =>
      items.filter(({ mergeData }) => mergeEntriesOf(mergeData).length > 0),
    );
  }

  // Red dots of the page for fusions

  /** Whether an item in the pack can be fused into a worn piece. */
  hasMergeRed(): boolean {
    if (!isFurnaceOpen(2, 0) || !isPageOpen()) return false;
    const materials = BagModel.ins().getMergeEquipListPack();
    if (materials.length === 0) return false;
    const worn = BagModel.ins().getContainerList(BagModel.ID_EQUIP);
    const fusableSlots = new Set(worn.filter(isFusable).map(({ partIndex }) => partIndex));
    return materials.some(({ partIndex }) => fusableSlots.has(partIndex));
  }

  getRecastRed(): boolean {
    if (!isPageOpen()) return false;
    return this.getRecastLists().some(
      (items) => this.hasRecastData(items) || (this.marksRecast && this.getCanRecast(items)),
    );
  }

  /** Whether the player wants a red dot when he can pay for a recast. */
  get marksRecast(): boolean {
    return Storage.get(RED_KEY) !== 'no';
  }

  set marksRecast(isOn: boolean) {
    Storage.set(RED_KEY, isOn ? 'ok' : 'no');
  }
}

/** Whether an item can be fused into a piece: it is ordinary equipment without a fusion. */
export const isFusable = ({ configId, mergeData }: SItem): boolean =>
  BagModel.ins().isEquipCanStren(configId) && isBlank(mergeData);

export const recastCosts = ({ normalWashNeed, coinNeed }: FusionEquipWashRow): Cost[] => [
  normalWashNeed,
  [ItemConst.JIN_BI, coinNeed],
];
