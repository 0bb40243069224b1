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

interface FusionEquipWashRow {
  /** Slot of the pieces, and how many entries they have. */
  type: number;
  grade: number;
  normalWashNeed: readonly [itemId: number, count: number];
  coinNeed: number;
  /** Ingots by the number of locked entries. */
  lockNeed: readonly number[];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    /** What fusing and splitting take, by slot. */
    FusionEquip: Table<{ cost: number }>;
    FusionEquipEntry: Table<{ type: number; name: string; ratioType: number }>;
    FusionEquipWash: Table<FusionEquipWashRow>;
  }
}

declare module '../item/attributes' {
  interface PlayerBattleNumRow {
    /** Fusion texts show it in percent. */
    isPer?: number;
  }
}

const INDENT = '&nbsp;'.repeat(6);
const FREE_OF_CHARGE = -1;
const RED_KEY = 'recastRedShow';
/** The furnace's page of fusions. */
export const FUSION_TAB = 4;

const isPageOpen = () => ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_MODULE_SHENLU, FUSION_TAB);

/** Knows the rules of fusing, splitting and recasting. What is fused stands in the items themselves. */
export class MergeModel extends BaseClass {
  /** Colours of the levels. */
  readonly mergeColorArr = ['#00FF00', '#379AFF', '#F300FF', '#EE6622', '#FF0000'];

  // Texts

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

  /** An entry with its level. */
  getMergeOneTip([attribute, level, value]: MergeEntry): string {
    const row = firstBy(ConfigData.ins().FusionEquipEntry, { type: attribute });
    const color = row ? (this.mergeColorArr[level - 1] ?? '') : '';
    const text = row?.ratioType ? `${Math.round(value / 100)}%` : `${row ? value : ''}`;
    return `${INDENT}<font color='${color}'>Lv.${level}&nbsp;${row?.name ?? ''}：${text}</font><br>`;
  }

  // Costs

  /** Gold that fusing into a piece of a slot takes, and splitting it. */
  getNeedGoldById(slot: number): number {
    return ConfigData.ins().FusionEquip[slot]?.cost ?? FREE_OF_CHARGE;
  }

  getRecastCfgBySItem({ mergeData, getLocalInfo: row }: SItem): FusionEquipWashRow | undefined {
    const grade = row ? mergeEntriesOf(mergeData).length : 0;
    if (!row || grade === 0) return undefined;
    return firstBy(ConfigData.ins().FusionEquipWash, { type: row.inventorytype, grade });
  }

  getItemCanRecast(item: SItem): boolean {
    const row = this.getRecastCfgBySItem(item);
    return row !== undefined && firstMissing(recastCosts(row)) === undefined;
  }

  getCanRecast(items: readonly SItem[]): boolean {
    return items.some((item) => this.getItemCanRecast(item));
  }

  /** A new casting waits for the player's choice. */
  hasRecastData(items: readonly SItem[]): boolean {
    return items.some(({ recastMergeData }) => mergeEntriesOf(recastMergeData).length > 0);
  }

  // Pieces

  /** What can be cast anew: worn, carried, and not yet fused. */
  getRecastLists(): SItem[][] {
    const bag = BagModel.ins();
    return [bag.getMergeListBody(), bag.getMergeEqupListPack(), bag.getMergeEquipListPack()].map((items) =>
      items.filter(({ mergeData }) => mergeEntriesOf(mergeData).length > 0),
    );
  }

  // Red points

  /** Something in the pack can be fused into what is worn. */
  hasMergeRed(): boolean {
    if (!isFurnaceOpen(2, 0) || !isPageOpen()) return false;
    const materials = BagModel.ins().getMergeEquipListPack();
    if (materials.length === 0) return false;
    const slots = new Set(
      BagModel.ins()
        .getContainerList(BagModel.ID_EQUIP)
        .filter(isFusable)
        .map(({ partIndex }) => partIndex),
    );
    return materials.some(({ partIndex }) => slots.has(partIndex));
  }

  getRecastRed(): boolean {
    if (!isPageOpen()) return false;
    return this.getRecastLists().some(
      (items) => this.hasRecastData(items) || (this.marksRecast && this.getCanRecast(items)),
    );
  }

  /** The player wants to see what he can pay to have cast anew. */
  get marksRecast(): boolean {
    return Storage.get(RED_KEY) !== 'no';
  }

  set marksRecast(isOn: boolean) {
    Storage.set(RED_KEY, isOn ? 'ok' : 'no');
  }
}

/** Ordinary equipment into which nothing has been melted yet. */
export const isFusable = ({ configId, mergeData }: SItem): boolean =>
  BagModel.ins().isEquipCanStren(configId) && isBlank(mergeData);

export const recastCosts = ({ normalWashNeed, coinNeed }: FusionEquipWashRow): Cost[] => [
  normalWashNeed,
  [ItemConst.JIN_BI, coinNeed],
];
