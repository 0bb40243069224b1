import { eventName } from '../Observer';

/** Pets. */
export const PetEvent = {
  UPDATE_LIMITED_PET: eventName('update_limited_pet'),
};
