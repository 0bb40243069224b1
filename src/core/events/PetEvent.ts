import { eventName } from '../Observer';

/** Pets. */
export const PetEvent = {
  /** The list of pets has arrived. */
  UPDATE_PET_CREATE_INFO: eventName('UPDATE_PET_CREATE_INFO'),
  /** The list of pet skins has arrived. */
  UPDATE_PET_SKIN_INFO: eventName('UPDATE_PET_SKIN_INFO'),
  /** The player has got or lost a pet, or shows another one. */
  UPDATE_LIMITED_PET: eventName('update_limited_pet'),
};
