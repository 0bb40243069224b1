import { ActivityEvent } from '../../../core/events/ActivityEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';
import { BaFuBookModel } from './BaFuBookModel';

/** Sends the requests about the gift in the book of suits. Each player gets it once. */
export class BaFuBookService extends BaseService {
  constructor() {
    super();
    this.question(Commands.C2527, 'oneAtATime', Commands.C2527, Commands.C2526);
    this.regNetMsg(Commands.C2526, this.onGiftState);
    // The answer to a claim isn't needed: the server also sends command 2526 with the new state.
    this.ignoreReplies(Commands.C2527);
  }

  /** Asks whether the player has claimed the gift. */
  askForGiftState(): void {
    this.sendToServer(Commands.C2526);
  }

  claim(): void {
    this.sendToServer(Commands.C2527);
  }

  private onGiftState(_command: number, payload: GameByteArray): void {
    BaFuBookModel.ins().setGainData(payload.readInt32());
    this.notify(ActivityEvent.GAIN_BAFU_AWARD);
    this.notify(operationEvents.ACTIVITY_RED_UPDATE);
  }
}
