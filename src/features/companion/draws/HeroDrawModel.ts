import { BaseClass } from '../../../core/BaseClass';
import { ConfigData, type Table } from '../../../core/ConfigData';
import { ItemConst } from '../../../core/constants/ItemConst';
import { notices } from '../../../core/notices';
import { serverNow } from '../../../core/serverDate';
import { BagModel } from '../../../model/item/BagModel';
import { type Cost, isEnough } from '../../../model/item/cost';
import { RoleModel } from '../../../model/role/RoleModel';
import { ShopModel } from '../../../model/trade/ShopModel';
import { ShopService } from '../../../model/trade/ShopService';
import { canPay } from '../../../ui/costs';

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    /** What a draw costs, by its kind. */
    HeroZhaoHuanCost: Table<{ item: Cost }>;
    /** Who can be drawn, and how rare. */
    HeroShow: Table<{ id: number; type: number }>;
  }
}

/** An offer of the companions' shop, and whether it has been bought. */
export type DrawShopOffer = readonly [id: number, bought: number];

/** Draws of one companion, and of many. */
export const DrawKind = { none: 0, single: 1, multi: 2 } as const;
export type DrawKind = (typeof DrawKind)[keyof typeof DrawKind];

/** A draw that waits for its things is forgotten after that. */
const LONGEST_WAIT = 10;
const PURSES: Record<number, { name: string; money: number }> = {
  1: { name: '金币', money: ItemConst.JIN_BI },
  2: { name: '元宝', money: ItemConst.YUAN_BAO },
};

/** When companions can be drawn for nothing, and what their shop offers. */
export class HeroDrawModel extends BaseClass {
  callFreeTime = 0;
  shopFreeTime = 0;
  shopRefreshNum = 0;
  shopList: readonly DrawShopOffer[] = [];
  /** The draw that follows once its things have been bought. */
  useCurrencyBuyDraw: DrawKind = DrawKind.none;
  private waitsUntil = 0;

  costOf(kind: number): Cost {
    return ConfigData.ins().HeroZhaoHuanCost[kind]?.item ?? [0, 0];
  }

  isOpenFreeDraw(): boolean {
    return RoleModel.ins().info.zslevel >= 1;
  }

  isFree(kind: number): boolean {
    return kind === DrawKind.single && this.isOpenFreeDraw() && this.callFreeTime <= serverNow();
  }

  /** Offers to buy what a draw still takes. */
  showBuyItemConfirm(kind: DrawKind): void {
    const [item, needed] = this.costOf(kind);
    const offer = ShopModel.ins().getShopByItemID(item);
    const purse = PURSES[offer?.costType ?? 0];
    if (!offer || !purse) return;
    const count = Math.max(needed - BagModel.ins().getItemCount(item), 1);
    const total = offer.cost * count;
    const name = ConfigData.ins().ItemCfg[item]?.name1 ?? '';
    if (!canPay([[purse.money, total]])) return;
    notices.confirm(`${name}不足，是否花费${total}${purse.name}购买${count}个${name}`, this, () => {
      this.useCurrencyBuyDraw = kind;
      this.waitsUntil = serverNow() + LONGEST_WAIT;
      ShopService.ins().onsendBuyItem(offer.id, count);
    });
  }

  /** The draw whose things have come by now; it is handed out once. */
  takeWaiting(): DrawKind {
    const { useCurrencyBuyDraw: kind } = this;
    if (kind === DrawKind.none) return kind;
    if (serverNow() > this.waitsUntil) {
      this.useCurrencyBuyDraw = DrawKind.none;
      return DrawKind.none;
    }
    if (!isEnough(this.costOf(kind))) return DrawKind.none;
    this.useCurrencyBuyDraw = DrawKind.none;
    return kind;
  }
}
