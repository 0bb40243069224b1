import { eventName } from '../Observer';

/** The secret realm of the companions. */
export const HeroCopyEvent = {
  UPDATE_FACE_INFO: eventName('update_face_info'),
};
