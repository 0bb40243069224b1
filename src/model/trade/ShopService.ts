import { ShopEvent } from '../../core/events/ShopEvent';
import { parseObject } from '../../core/parseJson';
import { BaseService } from '../../net/BaseService';
import { Commands } from '../../net/Commands';
import { ShopModel } from './ShopModel';

/** Buys from the shop, and receives how many of its limited offers the player has bought. */
export class ShopService extends BaseService {
  constructor() {
    super();
    this.question(Commands.C2711, 'oncePerSubject', Commands.C2711, Commands.C2710);
    this.regNetMsg(Commands.C2710, (_command, payload) => this.onLimits(payload.readUTFString()));
    // The bought items, the price and the new limits arrive with other commands.
    this.ignoreReplies(Commands.C2711);
  }

  onsendBuyItem(id: number, count = 1): void {
    this.sendToServer(Commands.C2711, this.getBytes().writeUint32(id).writeUint32(count));
  }

  /** The server sends the id of each limited offer, and how many of it the player has bought. */
  private onLimits(text: string): void {
    const limit = parseObject(text)?.limit;
    const counts = (Array.isArray(limit) ? limit : []) as [id: number, count: number][];
    ShopModel.ins().limiShop = new Map(counts.filter(([, count]) => count !== 0));
    this.notify(ShopEvent.SHOP_DATA_UPDATE);
  }
}
