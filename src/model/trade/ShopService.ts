import { ShopEvent } from '../../core/events/ShopEvent';
import { parseObject } from '../../core/parseJson';
import { BaseService } from '../../net/BaseService';
import { Commands } from '../../net/Commands';
import { ShopModel } from './ShopModel';

/** Speaks for the shop. */
export class ShopService extends BaseService {
  constructor() {
    super();
    this.question(Commands.C2711, 'oncePerSubject', Commands.C2711, Commands.C2710);
    this.regNetMsg(Commands.C2710, (_command, payload) => this.onLimits(payload.readUTFString()));
    // What was bought comes as items, money and limits.
    this.ignoreReplies(Commands.C2711);
  }

  onsendBuyItem(id: number, count = 1): void {
    this.sendToServer(Commands.C2711, this.getBytes().writeUint32(id).writeUint32(count));
  }

  private onLimits(text: string): void {
    const { limit } = parseObject(text) ?? {};
    const counts = (Array.isArray(limit) ? limit : []) as [id: number, count: number][];
    ShopModel.ins().limiShop = new Map(counts.filter(([, count]) => count !== 0));
    this.notify(ShopEvent.SHOP_DATA_UPDATE);
  }
}
