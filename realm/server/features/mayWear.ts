import type { Item } from '../../content/tables/itemRows';
import type { Role } from '../base/records';

/** Whether a piece of equipment is for a player's profession, level and reincarnation level. */
export const mayWear = (role: Role, { allowableclass, requiredlevel = 1, spquiredlevel }: Item): boolean =>
  (!allowableclass || allowableclass === role.job) &&
  Number(requiredlevel) <= role.level &&
  (!spquiredlevel || role.turn.level >= Number(spquiredlevel));
