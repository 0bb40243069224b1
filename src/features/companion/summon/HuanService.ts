import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { BagEvent } from '../../../model/item/events';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';
import { HuanModel } from './HuanModel';

const SUMMON_TAB = 2;

/** Asks the server about the summon slots. Only its list says what is in them. */
export class HuanService extends BaseService {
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

  /** Puts a talisman into a slot. @returns whether it was asked for. */
  putIn(slot: number, itemId: number): boolean {
    return this.sendToServer(this.filling, this.getBytes().writeInt32(slot).writeInt32(itemId));
  }

  /** Buys a slot. */
  buySlot(slot: number): void {
    this.sendToServer(Commands.C2652, this.getBytes().writeInt32(slot));
  }

  /** Takes out what has hatched. */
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
    const { isUseHuanPop } = model;
    model.isUseHuanPop = false;
    if (payload.readByte() !== 0) return;
    this.notify(BagEvent.HUAN_SHENG_OK);
    if (isUseHuanPop) ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_BAG, { tab: SUMMON_TAB });
  }

  private onClaimed(_command: number, payload: GameByteArray): void {
    if (payload.readByte() === 0) this.notify(BagEvent.GET_HUAN_SHENG_REWARD);
  }
}
