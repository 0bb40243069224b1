import { eventName } from '../Observer';

/** The player levels up four symbols to get more attributes. */
export const StuntEvent = {
  /** The levels of the four symbols have arrived. */
  STUNT_MANA_UPDATE: eventName('STUNT_MANA_UPDATE'),
  /** One of the four symbols has a new level. */
  STUNT_LEVEL_UPDATE: eventName('STUNT_LEVEL_UPDATE'),
};

/** The player's magic weapons. */
export const MagicWeaponEvent = {
  /** A magic weapon has a new level. */
  MAGIC_WEAPON_LEVEL_UPDATE: eventName('MAGIC_WEAPON_LEVEL_UPDATE'),
  /** The list of magic weapons has arrived. */
  MAGIC_WEAPON_DATA_REFRESH: eventName('MAGIC_WEAPON_DATA_REFRESH'),
};
