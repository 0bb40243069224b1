import { ShopEvent } from '../../../core/events/ShopEvent';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';
import { MarketCfgModel } from './MarketCfgModel';

/** Sends the purchases in the market, and stores how often the player may still buy each offer. */
export class MarketService extends BaseService {
  constructor() {
    super();
    // After a purchase, the next one costs more. So the same offer can't be bought again before the new numbers (C2806)
    // have arrived, or a refusal (C2807).
    this.question(Commands.C2807, 'oncePerSubject', Commands.C2807, Commands.C2806);
    this.regNetMsg(Commands.C2806, this.onCounts);
    this.ignoreReplies(Commands.C2807);
  }

  /** Asks how often the player may still buy each offer. */
  onBuyData(): void {
    this.sendToServer(Commands.C2806);
  }

  onsendBuyItem(id: number): void {
    this.sendToServer(Commands.C2807, this.getBytes().writeUint32(id));
  }

  private onCounts(_command: number, payload: GameByteArray): void {
    const readEntry = () => [payload.readInt32(), payload.readInt32()] as const;
    MarketCfgModel.ins().buyData = new Map(payload.readList(payload.readInt32(), readEntry));
    this.notify(ShopEvent.SHOP_DATA_UPDATE);
  }
}
