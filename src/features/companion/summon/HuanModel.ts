import { BaseClass } from '../../../core/BaseClass';
import { ConfigData, type Table } from '../../../core/ConfigData';
import { ItemConst } from '../../../core/constants/ItemConst';
import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { BagModel } from '../../../model/item/BagModel';
import type { SItem } from '../../../model/item/SItem';

export interface HuanshenPositionRow {
  /** Number of the slot, from 1. */
  index: number;
  /**
   * What opens the slot. Kind 0: this level. 1: this reincarnation level. 2: this price in ingots. 3: this VIP level.
   * 4: a privilege card.
   */
  open: [kind: number, value: number];
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    /** The summon slots, in which talismans hatch into items. */
    HuanshenPosition: Table<HuanshenPositionRow>;
    /** The item that a talisman hatches into, by the number of its pool. */
    JiangChi: Table<{ item: number }>;
  }
}

/** An open summon slot, in which a talisman can hatch into an item. */
export interface HuanVo {
  /** Number of the slot. */
  pos: number;
  /** The item that is hatching; 0 for an empty slot. */
  itemId: number;
  /** When the item is ready, in Unix seconds. */
  tm: number;
}

/** The tab of the bag window with the summon slots. */
export const SUMMON_TAB = 2;

/** Whether items of this row are talismans, which hatch in summon slots. */
export const isTalisman = ({ type, subtype }: { type: number; subtype: number }): boolean =>
  type === ItemConst.BIG_TYPE_2 && subtype === ItemConst.SUBTYPE_2_6;

/** Stores the summon slots. The player puts a talisman into a slot, and takes out an item when it has hatched. */
export class HuanModel extends BaseClass {
  /** Whether the last talisman was used from its menu in the bag. Then the answer opens the summon slots. */
  isUseHuanPop = false;
  private readonly zhaoAry = new Map<number, HuanVo>();
  private _haunList: HuanshenPositionRow[] | null = null;

  /** All slots, also those that aren't open. */
  getHuanPosList(): readonly HuanshenPositionRow[] {
    this._haunList ??= Object.values(ConfigData.ins().HuanshenPosition).sort((a, b) => a.index - b.index);
    return this._haunList;
  }

  /** Whether a slot is open: the server sends only open slots. */
  thePosIsOpen(slot: number): boolean {
    return this.zhaoAry.has(slot);
  }

  getZhaoByPos(slot: number): HuanVo | undefined {
    return this.zhaoAry.get(slot);
  }

  clearZhaoAry(): void {
    this.zhaoAry.clear();
  }

  /** Adds an open slot. `pool` is the number of a row of `JiangChi`, or 0 for an empty slot. */
  setZhaoData(pos: number, pool: number, tm: number): void {
    this.zhaoAry.set(pos, { pos, itemId: ConfigData.ins().JiangChi[pool]?.item ?? 0, tm });
  }

  /** The talismans in the bag. */
  getHaunBag(): SItem[] {
    return BagModel.ins()
      .getContainerList(BagModel.ID_PACK)
      .filter(({ getLocalInfo: row }) => row && isTalisman(row));
  }

  /** Number of the first empty slot; −1 for none. */
  hasKong(): number {
    return this.slots.find(({ itemId }) => itemId === 0)?.pos ?? -1;
  }

  /** The slot whose item is ready first. Undefined when all slots are empty. */
  getMainZhao(): HuanVo | undefined {
    return this.slots.filter(({ itemId }) => itemId > 0).sort((a, b) => a.tm - b.tm)[0];
  }

  /** Whether an item has hatched, so that the player can take it out. */
  hasReward(): boolean {
    const { serverTime } = GConst.MY_LOGIN_INFO;
    return this.slots.some(({ itemId, tm }) => itemId > 0 && tm <= serverTime);
  }

  /** Whether the player can put a talisman into a slot or (with `withReward`) take out an item. */
  hasRed(withReward = true): boolean {
    if (!ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_MODULE_BAG, SUMMON_TAB)) return false;
    if (withReward && this.hasReward()) return true;
    return this.getHaunBag().length > 0 && this.hasKong() > 0;
  }

  /** The open slots in their order. */
  private get slots(): HuanVo[] {
    return [...this.zhaoAry.values()].sort((a, b) => a.pos - b.pos);
  }
}
