import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { BagEvent } from '../../../model/item/events';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';
import { HuanModel, SUMMON_TAB } from './HuanModel';

/**
 * Sends the requests for the summon slots. After each change the server sends the list of slots again; the answers
 * themselves only say whether a request was granted.
 */
export class HuanService extends BaseService {
  /** Requests to put a talisman into a slot. */
  private readonly filling = this.question(Commands.C2651, 'oncePerSubject', Commands.C2653);

  constructor() {
    super();
    this.question(Commands.C2652, 'oncePerSubject', Commands.C2650);
    this.regOnce(Commands.C2655);
    this.regNetMsg(Commands.C2650, this.onSlots);
    this.ignoreReplies(Commands.C2652);
    this.regNetMsg(Commands.C2653, this.onFilled);
    this.regNetMsg(Commands.C2655, this.onClaimed);
  }

  askForSlots(): void {
    this.sendToServer(Commands.C2650, this.getBytes());
  }

  /** Puts a talisman into a slot. Returns false if the request wasn't sent. */
  putIn(slot: number, itemId: number): boolean {
    return this.sendToServer(this.filling, this.getBytes().writeInt32(slot).writeInt32(itemId));
  }

  buySlot(slot: number): void {
    this.sendToServer(Commands.C2652, this.getBytes().writeInt32(slot));
  }

  /** Takes the hatched item out of a slot. */
  takeOut(slot: number): void {
    this.sendToServer(Commands.C2655, this.getBytes().writeInt32(slot));
  }

  private onSlots(_command: number, payload: GameByteArray): void {
    const model = HuanModel.ins();
    model.clearZhaoAry();
    for (let left = payload.readInt32(); left > 0; left--)
      model.setZhaoData(payload.readInt32(), payload.readInt32(), payload.readInt32());
    this.notify(BagEvent.UPDATE_HUAN_SHENG_INFO);
  }

  private onFilled(_command: number, payload: GameByteArray): void {
    const model = HuanModel.ins();
    const wasUsedFromBag = model.isUseHuanPop;
    model.isUseHuanPop = false;
    if (payload.readByte() !== 0) return;
    this.notify(BagEvent.HUAN_SHENG_OK);
    if (wasUsedFromBag) ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_BAG, { tab: SUMMON_TAB });
  }

  private onClaimed(_command: number, payload: GameByteArray): void {
    if (payload.readByte() === 0) this.notify(BagEvent.GET_HUAN_SHENG_REWARD);
  }
}
