import { settings } from './settings';

/**
 * The commands of the sky tower. Their numbers differ between servers, but always follow each other. These values are
 * added to `settings.towerCommands`.
 */
export const TowerCommand = {
  enter: 0,
  ranks: 1,
  leave: 2,
  choose: 3,
  record: 4,
  state: 5,
  buffs: 6,
  claim: 7,
} as const;

/** Returns the number of a tower command on the operator's server: `towerCommand(TowerCommand.enter)`. */
export const towerCommand = (offset: number): number => settings.towerCommands + offset;

/** Whether a player enters the tower alone or with his team. */
export const Party = { alone: 1, team: 2 } as const;

/** What has happened in the tower. */
export const TowerState = {
  /** A floor is cleared, and the next one is open. */
  cleared: 1,
  wonAlone: 2,
  lostAlone: 3,
  lostTogether: 4,
  wonTogether: 5,
  /** All members of the team are dead. */
  allFallen: 7,
  /** A member of the team has revived. */
  risen: 8,
} as const;

/** Why a player can't enter the tower or claim a reward. */
export const TowerRefusal = {
  /** The player can enter or claim. */
  none: 0,
  missing: 1,
  tooLow: 2,
  used: 3,
  elsewhere: 4,
  climbed: 5,
  /** His bag is full. The server has told him already. */
  full: 6,
} as const;
