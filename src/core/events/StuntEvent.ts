import { eventName } from '../Observer';

/** The four symbols. */
export const StuntEvent = {
  STUNT_MANA_UPDATE: eventName('STUNT_MANA_UPDATE'),
  STUNT_LEVEL_UPDATE: eventName('STUNT_LEVEL_UPDATE'),
};

/** Magic weapons. */
export const MagicWeaponEvent = {
  MAGIC_WEAPON_LEVEL_UPDATE: eventName('MAGIC_WEAPON_LEVEL_UPDATE'),
  MAGIC_WEAPON_DATA_REFRESH: eventName('MAGIC_WEAPON_DATA_REFRESH'),
};
