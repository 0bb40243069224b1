import { eventName } from '../Observer';

/** Pets. */
export const PetEvent = {
  UPDATE_PET_CREATE_INFO: eventName('UPDATE_PET_CREATE_INFO'),
  UPDATE_PET_SKIN_INFO: eventName('UPDATE_PET_SKIN_INFO'),
  /** Which pets there are, or which of them shows, has changed. */
  UPDATE_LIMITED_PET: eventName('update_limited_pet'),
};
