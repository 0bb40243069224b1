/*
 * Sends the requests of two shops and handles the server's answers, which arrive as JSON text. The
 * request methods change no offers or counts themselves: they wait for an answer, and
 * `postBuyItem` passes it on by its command. Views learn of new data through events.
 */
import { HeroDrawEvent } from '../../../core/events/HeroDrawEvent';
import { ShopEvent } from '../../../core/events/ShopEvent';
import { numberOf, parseObject, rowsOf } from '../../../core/parseJson';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';
import { HeroDrawModel } from '../../companion/draws/HeroDrawModel';
import { ShopModel } from './ShopModel';

/** Speaks for the shop, and for the one of companions. */
export class ShopService extends BaseService {
  /** The companions' offers are being changed: the next time may cost more. */
  private readonly refreshing = this.requestQueue<void>();

  constructor() {
    super();
    // One handler serves all three commands. C2711 matches no branch in it, so the answer to a
    // purchase changes nothing here.
    for (const command of [Commands.C2658, Commands.C2710, Commands.C2711])
      this.regNetMsg(command, this.postBuyItem);
  }

  postBuyItem(command: Commands, payload: GameByteArray): void {
    if (command === Commands.C2710) this.onLimits(payload.readUTFString());
    if (command === Commands.C2658) this.onDrawShop(payload.readUTFString());
    // What was bought comes as items, money and limits.
  }

  onsendBuyItem(id: number, count = 1): void {
    // Carries no price, just the id and the count as two unsigned 32-bit integers.
    this.sendToServer(Commands.C2711, this.getBytes().writeUint32(id).writeUint32(count));
  }

  /** Asks for the companions' shop, buys there, and has its offers changed. */
  reqCMD2658(): void {
    this.sendToServer(Commands.C2658);
  }

  reqCMD2659(id: number): void {
    this.sendToServer(Commands.C2659, this.getBytes().writeUint32(id));
  }

  reqCMD2660(): void {
    // While an earlier request is unanswered, another one is dropped and not sent later.
    // `onDrawShop` ends the wait.
    if (!this.refreshing.addAlone()) return;
    this.sendToServer(Commands.C2660);
  }

  private onLimits(text: string): void {
    const { limit } = parseObject(text) ?? {};
    const counts = (Array.isArray(limit) ? limit : []) as [id: number, count: number][];
    // Replaces the whole map, so an offer that the server no longer lists loses its old count.
    // Zeros are left out: `[[3, 0], [4, 2]]` becomes a map with 4 alone. Without a list, the map
    // is empty.
    ShopModel.ins().limiShop = new Map(counts.filter(([, count]) => count !== 0));
    this.notify(ShopEvent.SHOP_DATA_UPDATE);
  }

  private onDrawShop(text: string): void {
    const fields = parseObject(text);
    // Comes before the check of the text, because an unreadable answer would otherwise block
    // further refreshes.
    this.refreshing.clear();
    if (!fields) return;
    const { ins: draws } = HeroDrawModel;
    draws.callFreeTime = numberOf(fields.free_time);
    draws.shopFreeTime = numberOf(fields.shop_free_time);
    draws.shopRefreshNum = numberOf(fields.refresh_num);
    if (fields.shop) draws.shopList = rowsOf(fields.shop).map(([id, bought]) => [id, bought ?? 0]);
    this.notify(HeroDrawEvent.UPDATE_DRAW_TOTAL_INFO);
  }
}
