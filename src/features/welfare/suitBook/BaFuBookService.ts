import { ActivityEvent } from '../../../core/events/ActivityEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import { BaFuBookModel } from './BaFuBookModel';

/** Asks for the gift of the book of suits, and takes it. */
export class BaFuBookService extends BaseService {
  constructor() {
    super();
    this.question(Commands.C2527, 'oneAtATime', Commands.C2527, Commands.C2526);
    this.regNetMsg(Commands.C2526, (_command, payload) => {
      BaFuBookModel.ins().setGainData(payload.readInt32());
      this.notify(ActivityEvent.GAIN_BAFU_AWARD);
      this.notify(operationEvents.ACTIVITY_RED_UPDATE);
    });
    this.ignoreReplies(Commands.C2527);
  }

  askForBook(): void {
    this.sendToServer(Commands.C2526);
  }

  claim(): void {
    this.sendToServer(Commands.C2527);
  }
}
