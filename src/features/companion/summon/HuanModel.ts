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
  /** What opens it, and how much of that. */
  open: [kind: number, value: number];
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    HuanshenPosition: Table<HuanshenPositionRow>;
    JiangChi: Table<{ item: number }>;
  }
}

/** A summon slot as the server lists it. */
export interface HuanVo {
  pos: number;
  /** What hatches; 0 for nothing. */
  itemId: number;
  /** When it is ready, in server seconds. */
  tm: number;
}

const SUMMON_TAB = 2;

/** Keeps the summon slots, in which talismans hatch. */
export class HuanModel extends BaseClass {
  /** The last talisman was used from its menu: the answer opens the slots. */
  isUseHuanPop = false;
  private readonly zhaoAry = new Map<number, HuanVo>();
  private _haunList: HuanshenPositionRow[] | null = null;

  /** All slots, open or not. */
  getHuanPosList(): readonly HuanshenPositionRow[] {
    this._haunList ??= Object.values(ConfigData.ins().HuanshenPosition).sort((a, b) => a.index - b.index);
    return this._haunList;
  }

  /** The server lists only slots that were bought or came with a privilege. */
  thePosIsOpen(slot: number): boolean {
    return this.zhaoAry.has(slot);
  }

  getZhaoByPos(slot: number): HuanVo | undefined {
    return this.zhaoAry.get(slot);
  }

  clearZhaoAry(): void {
    this.zhaoAry.clear();
  }

  setZhaoData(pos: number, pool: number, tm: number): void {
    this.zhaoAry.set(pos, { pos, itemId: ConfigData.ins().JiangChi[pool]?.item ?? 0, tm });
  }

  /** The talismans in the pack. */
  getHaunBag(): SItem[] {
    return BagModel.ins()
      .getContainerList(BagModel.ID_PACK)
      .filter(({ getLocalInfo: row }) => {
        return row?.type === ItemConst.BIG_TYPE_2 && row.subtype === ItemConst.SUBTYPE_2_6;
      });
  }

  /** The first slot that waits for a talisman; −1 for none. */
  hasKong(): number {
    return this.slots.find(({ itemId }) => itemId === 0)?.pos ?? -1;
  }

  /** The slot that is ready first. */
  getMainZhao(): HuanVo | undefined {
    return this.slots.filter(({ itemId }) => itemId > 0).sort((a, b) => a.tm - b.tm)[0];
  }

  hasReward(): boolean {
    const { serverTime } = GConst.MY_LOGIN_INFO;
    return this.slots.some(({ itemId, tm }) => itemId > 0 && tm <= serverTime);
  }

  /** Something can be taken out, unless that doesn't count, or put in. */
  hasRed(withReward = true): boolean {
    if (!ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_MODULE_BAG, SUMMON_TAB)) return false;
    return (withReward && this.hasReward()) || (this.getHaunBag().length > 0 && this.hasKong() > 0);
  }

  private get slots(): HuanVo[] {
    return [...this.zhaoAry.values()].sort((a, b) => a.pos - b.pos);
  }
}
