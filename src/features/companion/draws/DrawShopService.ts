import { HeroDrawEvent } from '../../../core/events/HeroDrawEvent';
import { numberOf, parseObject, rowsOf } from '../../../core/parseJson';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';
import { HeroDrawModel } from './HeroDrawModel';

/** Sends the requests of the companions' shop, and stores its offers. */
export class DrawShopService extends BaseService {
  constructor() {
    super();
    this.question(Commands.C2659, 'oncePerSubject', Commands.C2658);
    // One at a time, because the next refresh may cost more.
    this.question(Commands.C2660, 'oneAtATime', Commands.C2658);
    this.regNetMsg(Commands.C2658, this.onOffers);
  }

  askForOffers(): void {
    this.sendToServer(Commands.C2658);
  }

  buy(id: number): void {
    this.sendToServer(Commands.C2659, this.getBytes().writeUint32(id));
  }

  /** Asks the server to replace the offers of the shop. */
  changeOffers(): void {
    this.sendToServer(Commands.C2660);
  }

  private onOffers(_command: number, payload: GameByteArray): void {
    const fields = parseObject(payload.readUTFString());
    if (!fields) return;
    const draws = HeroDrawModel.ins();
    draws.callFreeTime = numberOf(fields.free_time);
    draws.shopFreeTime = numberOf(fields.shop_free_time);
    draws.shopRefreshNum = numberOf(fields.refresh_num);
    if (fields.shop) draws.shopList = rowsOf(fields.shop).map(([id, bought]) => [id, bought ?? 0]);
    this.notify(HeroDrawEvent.UPDATE_DRAW_TOTAL_INFO);
  }
}
