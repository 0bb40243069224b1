import { ShopEvent } from '../../../core/events/ShopEvent';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';
import { MarketCfgModel } from './MarketCfgModel';

/** Buys in the market, and hears how often the player still may. */
export class MarketService extends BaseService {
  constructor() {
    super();
    // The counts follow by themselves, though not after a refusal; the next piece may cost more.
    this.question(Commands.C2807, 'oncePerSubject', Commands.C2807, Commands.C2806);
    this.regNetMsg(Commands.C2806, this.onCounts);
    this.ignoreReplies(Commands.C2807);
  }

  onBuyData(): void {
    this.sendToServer(Commands.C2806);
  }

  onsendBuyItem(id: number): void {
    this.sendToServer(Commands.C2807, this.getBytes().writeUint32(id));
  }

  private onCounts(_command: number, payload: GameByteArray): void {
    const read = () => [payload.readInt32(), payload.readInt32()] as const;
    MarketCfgModel.ins().buyData = new Map(payload.readList(payload.readInt32(), read));
    this.notify(ShopEvent.SHOP_DATA_UPDATE);
  }
}
