import { ShopEvent } from '../../../core/events/ShopEvent';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';
import { MarketCfgModel } from './MarketCfgModel';

/** Buys in the market, and hears how often the player still may. */
export class MarketService extends BaseService {
  /** Offers that are being bought: the next piece may cost more. */
  private readonly buying = this.requestQueue<number>();

  constructor() {
    super();
    this.regOnce(Commands.C2807);
    this.regNetMsg(Commands.C2806, this.onCounts);
    // The counts follow by themselves, though not after a refusal.
    this.regNetMsg(Commands.C2807, () => this.buying.answered());
  }

  onBuyData(): void {
    this.sendToServer(Commands.C2806);
  }

  onsendBuyItem(id: number): void {
    if (this.buying.isAbout(id)) return;
    if (this.sendToServer(Commands.C2807, this.getBytes().writeUint32(id))) this.buying.add(id);
  }

  private onCounts(_command: number, payload: GameByteArray): void {
    const read = () => [payload.readInt32(), payload.readInt32()] as const;
    MarketCfgModel.ins().buyData = new Map(payload.readList(payload.readInt32(), read));
    this.buying.clear();
    this.notify(ShopEvent.SHOP_DATA_UPDATE);
  }
}
