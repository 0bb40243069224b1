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
    /** The price of each kind of draw. The key is a value of `DrawKind`. */
    HeroZhaoHuanCost: Table<{ item: Cost }>;
    /** The companions that can be drawn. `type` is the grade: 1 is the rarest. */
    HeroShow: Table<{ id: number; type: number }>;
  }
}

/** An offer of the companions' shop. `bought` is 0 until the player has bought it. */
export type DrawShopOffer = readonly [id: number, bought: number];

/** `single` draws one item, `multi` draws several at once. */
export const DrawKind = { none: 0, single: 1, multi: 2 } as const;
export type DrawKind = (typeof DrawKind)[keyof typeof DrawKind];

/** After this many seconds, a draw no longer waits for the items that were bought for it. */
const LONGEST_WAIT = 10;
/** The money for which the shop sells draw items, by the offer's `costType`. */
const MONEY: Record<number, { name: string; item: number }> = {
  1: { name: '金币', item: ItemConst.JIN_BI },
  2: { name: '元宝', item: ItemConst.YUAN_BAO },
};

/** Stores when the next draw is free, and what the companions' shop offers. */
export class HeroDrawModel extends BaseClass {
  /** Time of the next free draw, in Unix seconds. */
  callFreeTime = 0;
  /** Time of the next free refresh of the shop, in Unix seconds. */
  shopFreeTime = 0;
  /** How many times the player has refreshed the shop. */
  shopRefreshNum = 0;
  shopList: readonly DrawShopOffer[] = [];
  /** The draw that is sent as soon as the items that the player has bought for it arrive. */
  useCurrencyBuyDraw: DrawKind = DrawKind.none;
  /** Until when `useCurrencyBuyDraw` waits for its items, in Unix seconds. */
  private waitsUntil = 0;
  /** The item that the player has bought for a draw, as long as it is on its way; 0 for none. */
  private comingItem = 0;

  costOf(kind: number): Cost {
    return ConfigData.ins().HeroZhaoHuanCost[kind]?.item ?? [0, 0];
  }

  /** Whether the player's reincarnation level is high enough for free draws. */
  isOpenFreeDraw(): boolean {
    return RoleModel.ins().info.zslevel >= 1;
  }

  /** Whether a draw of this kind costs nothing now. */
  isFree(kind: number): boolean {
    return kind === DrawKind.single && this.isOpenFreeDraw() && this.callFreeTime <= serverNow();
  }

  /**
   * Offers to buy the items that are missing for a draw. After the purchase, the draw waits for them. While bought items
   * are on their way, the player can't buy more: he would pay twice.
   */
  showBuyItemConfirm(kind: DrawKind): void {
    const [item, needed] = this.costOf(kind);
    if (this.comingItem === item && serverNow() <= this.waitsUntil) {
      notices.tip('请不要频繁点击');
      return;
    }
    const offer = ShopModel.ins().getShopByItemID(item);
    const money = MONEY[offer?.costType ?? 0];
    if (!offer || !money) return;
    const count = Math.max(needed - BagModel.ins().getItemCount(item), 1);
    const total = offer.cost * count;
    const name = ConfigData.ins().ItemCfg[item]?.name1 ?? '';
    if (!canPay([[money.item, total]])) return;
    notices.confirm(`${name}不足，是否花费${total}${money.name}购买${count}个${name}`, this, () => {
      this.useCurrencyBuyDraw = kind;
      this.waitsUntil = serverNow() + LONGEST_WAIT;
      this.comingItem = item;
      ShopService.ins().onsendBuyItem(offer.id, count);
    });
  }

  /** Call this when an item has come into the bag. */
  noteArrival(item: number): void {
    if (item === this.comingItem) this.comingItem = 0;
  }

  /**
   * Returns the waiting draw if its items have arrived, and forgets it, so that it is sent only once. Returns
   * `DrawKind.none` if no draw waits or its items are still missing.
   */
  takeWaiting(): DrawKind {
    const kind = this.useCurrencyBuyDraw;
    if (kind === DrawKind.none) return DrawKind.none;
    const isTooLate = serverNow() > this.waitsUntil;
    if (!isTooLate && !isEnough(this.costOf(kind))) return DrawKind.none;
    this.useCurrencyBuyDraw = DrawKind.none;
    return isTooLate ? DrawKind.none : kind;
  }
}
