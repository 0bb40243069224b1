import { operationEvents } from '../../../core/events/operationEvents';
import { StuntEvent } from '../../../core/events/StuntEvent';
import { VipEvent } from '../../../core/events/VipEvent';
import { parseObject, rowsOf } from '../../../core/parseJson';
import { StuntModel } from '../../../model/role/StuntModel';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';

/** The answer for success: here it is 1, although it is 0 in most answers. */
const DONE = 1;
/** Messages about older stunts, which the client doesn't show. */
const UNUSED = [Commands.C3585, Commands.C3586, Commands.C3587, Commands.C3588];

/** Sends the requests for the four symbols (powers that the player can raise), and handles the server's answers. */
export class StuntService extends BaseService {
  constructor() {
    super();
    this.regOnce(Commands.C2500);
    this.regNetMsg(Commands.C2500, this.onRaised);
    this.regNetMsg(Commands.C2501, this.onStunts);
    this.ignoreReplies(...UNUSED);
  }

  /** Raises one of the four symbols by one level. */
  raise(id: number): void {
    this.sendToServer(Commands.C2500, this.getBytes().writeInt32(id));
  }

  askForSymbols(): void {
    this.sendToServer(Commands.C2501);
  }

  private onRaised(_command: number, payload: GameByteArray): void {
    if (payload.readInt32() === DONE) this.notify(StuntEvent.STUNT_LEVEL_UPDATE);
  }

  private onStunts(_command: number, payload: GameByteArray): void {
    const stunt = parseObject(payload.readUTFString())?.stunt;
    if (Array.isArray(stunt)) {
      for (const [id, level = 0] of rowsOf(stunt)) StuntModel.ins().updateStuntData(id, level);
      this.notify(StuntEvent.STUNT_MANA_UPDATE);
    }
    this.notify(operationEvents.THE_RED_UPDATE);
    this.notify(operationEvents.ACTIVITY_RED_UPDATE);
    this.notify(VipEvent.GET_VIP_INFO);
  }
}
