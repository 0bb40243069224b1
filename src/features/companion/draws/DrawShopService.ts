import { HeroDrawEvent } from '../../../core/events/HeroDrawEvent';
import { numberOf, parseObject, rowsOf } from '../../../core/parseJson';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import { HeroDrawModel } from './HeroDrawModel';

/** Speaks for the shop of companions. */
export class DrawShopService extends BaseService {
  constructor() {
    super();
    this.question(Commands.C2659, 'oncePerSubject', Commands.C2658);
    // The next change of offers may cost more.
    this.question(Commands.C2660, 'oneAtATime', Commands.C2658);
    this.regNetMsg(Commands.C2658, (_command, payload) => this.onDrawShop(payload.readUTFString()));
  }

  /** Asks for the shop, buys there, and has its offers changed. */
  askForOffers(): void {
    this.sendToServer(Commands.C2658);
  }

  buy(id: number): void {
    this.sendToServer(Commands.C2659, this.getBytes().writeUint32(id));
  }

  changeOffers(): void {
    this.sendToServer(Commands.C2660);
  }

  private onDrawShop(text: string): void {
    const fields = parseObject(text);
    if (!fields) return;
    const draws = HeroDrawModel.ins();
    draws.callFreeTime = numberOf(fields.free_time);
    draws.shopFreeTime = numberOf(fields.shop_free_time);
    draws.shopRefreshNum = numberOf(fields.refresh_num);
    if (fields.shop) draws.shopList = rowsOf(fields.shop).map(([id, bought]) => [id, bought ?? 0]);
    this.notify(HeroDrawEvent.UPDATE_DRAW_TOTAL_INFO);
  }
}
