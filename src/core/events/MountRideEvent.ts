import { eventName } from '../Observer';

/** Mounts. */
export const MountRideEvent = {
  /** The player has mounted or dismounted. */
  ON_MOUNT_CHANAGE_RIDE_STATE: eventName('on_mount_chanage_ride_state'),
};
