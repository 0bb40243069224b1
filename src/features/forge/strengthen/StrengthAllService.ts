import { operationEvents } from '../../../core/events/operationEvents';
import { StrengthEvent } from '../../../core/events/StrengthEvent';
import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { parseObject, rowsOf } from '../../../core/parseJson';
import { Page, StrengthenModel } from '../../../model/equipment/StrengthenModel';
import { MyDetailService } from '../../../model/role/MyDetailService';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';

/** Sends the requests for strengthening and quenching slots, and handles the server's answers. */
export class StrengthAllService extends BaseService {
  /** Numbers of the pages for which the client already checks for red dots. */
  private readonly startedPages = new Set<number>();
  /** Requests to strengthen a slot. The player must see the new price before he raises the next level. */
  private readonly strengthening = this.question(Commands.C2633, 'oneAtATime');

  constructor() {
    super();
    // The player must see the new price before he raises the next level.
    this.question(Commands.C2630, 'oneAtATime');
    this.regNetMsg(Commands.C2632, this.onStrengthened);
    this.regNetMsg(Commands.C2633, this.onStrengthenResult);
    this.regNetMsg(Commands.C2629, this.onQuenched);
    this.regNetMsg(Commands.C2630, this.onQuenchResult);
    const model = StrengthenModel.ins();
    this.observe(MyDetailService.UPDATE_ROLE_ONE_EQUIP, () => model.checkQuenchRedStarted());
    this.observe(MyDetailService.MYDETAIL_INFO_UPDATE, () => {
      this.startRedDots(Page.strengthen, () => model.checkStrenthRedStarted());
      this.startRedDots(Page.quench, () => model.checkQuenchRedStarted());
    });
  }

  /** Asks for the strengthening levels of all slots. */
  askForLevels(): void {
    this.sendToServer(Commands.C2632);
  }

  /** Asks for the quenching levels of all slots. */
  askForQuenching(): void {
    this.sendToServer(Commands.C2629);
  }

  /** Whether a request to strengthen a slot waits for its answer. */
  get isStrengthening(): boolean {
    return this.strengthening.isWaiting();
  }

  /** Strengthens a slot. Luck items raise the chance of success. Returns false if another request is still open. */
  strengthen(slot: number, luckItems: number): boolean {
    return this.sendToServer(this.strengthening, this.getBytes().writeInt32(slot).writeUint32(luckItems));
  }

  /** Quenches a slot. Returns false if another request is still open. */
  quench(id: number): boolean {
    return this.sendToServer(Commands.C2630, this.getBytes().writeInt32(id));
  }

  /** Calls `check` once, when the player may open a page for the first time. */
  private startRedDots(page: number, check: () => void): void {
    if (this.startedPages.has(page)) return;
    if (!ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_MODULE_NEW_STRENTH, page)) return;
    this.startedPages.add(page);
    check();
  }

  private onStrengthened(_command: number, payload: GameByteArray): void {
    const intensify = parseObject(payload.readUTFString())?.intensify;
    for (const [slot, level = 0] of rowsOf(intensify)) StrengthenModel.ins().setStrenLv(slot, level);
    StrengthenModel.ins().checkStrenthRedStarted();
    this.notify(StrengthEvent.STRENGTH_INFO_BACK);
    this.notify(operationEvents.THE_RED_UPDATE);
  }

  private onStrengthenResult(_command: number, payload: GameByteArray): void {
    const result = payload.readInt32();
    if (result === 0) {
      StrengthenModel.ins().setStrenLv(payload.readInt32(), payload.readInt32());
      StrengthenModel.ins().checkStrenthRedStarted();
    }
    this.notify(StrengthEvent.STRENGTH_UP_LEVEL_BACK, result);
  }

  private onQuenched(_command: number, payload: GameByteArray): void {
    const quench = parseObject(payload.readUTFString())?.quench;
    for (const [id, level = 0] of rowsOf(quench)) StrengthenModel.ins().setQuechLv(id, level);
    StrengthenModel.ins().checkQuenchRedStarted();
    this.notify(StrengthEvent.QUENCHING_INFO_BACK);
    this.notify(operationEvents.THE_RED_UPDATE);
  }

  private onQuenchResult(_command: number, payload: GameByteArray): void {
    this.notify(StrengthEvent.QUENCHING_UP_LEVEL_BACK, payload.readInt32());
  }
}
