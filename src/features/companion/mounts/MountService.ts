import { MountRideEvent } from '../../../core/events/MountRideEvent';
import { MountModel } from '../../../model/companion/MountModel';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';

/** Lets the player mount and dismount. */
export class MountService extends BaseService {
  constructor() {
    super();
    this.regOnce(Commands.C2577);
    // The answer isn't needed, because `C2578` reports the change.
    this.ignoreReplies(Commands.C2577);
    this.regNetMsg(Commands.C2578, this.onState);
  }

  /** With state 1 the player mounts, with 0 he dismounts. */
  ride(state = 0): void {
    this.sendToServer(Commands.C2577, this.getBytes().writeInt32(state));
  }

  private onState(_command: number, payload: GameByteArray): void {
    MountModel.ins().mountState = payload.readInt32();
    this.notify(MountRideEvent.ON_MOUNT_CHANAGE_RIDE_STATE);
  }
}
