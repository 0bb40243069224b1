import { MountRideEvent } from '../../../core/events/MountRideEvent';
import { MountModel } from '../../../model/companion/MountModel';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';

/** Mounts and dismounts. */
export class MountService extends BaseService {
  constructor() {
    super();
    this.regOnce(Commands.C2577);
    this.ignoreReplies(Commands.C2577);
    this.regNetMsg(Commands.C2578, (_command, payload) => {
      MountModel.ins().mountState = payload.readInt32();
      this.notify(MountRideEvent.ON_MOUNT_CHANAGE_RIDE_STATE);
    });
  }

  /** 1 mounts, 0 dismounts. */
  ride(state = 0): void {
    this.sendToServer(Commands.C2577, this.getBytes().writeInt32(state));
  }
}
