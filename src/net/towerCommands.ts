import { settings } from './settings';

/** Commands of the sky tower, by their place behind the first: requests, and what the server tells under them. */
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

/** The number that the server has given a command of the tower. */
export const commandOf = (place: number): number => settings.towerCommands + place;

/** Those who enter: one alone, or a team. */
export const Party = { alone: 1, team: 2 } as const;

/** How it goes in the tower. */
export const TowerState = {
  lostAlone: 3,
  /** A floor is cleared, and the next one waits. */
  cleared: 1,
  wonAlone: 2,
  lostTogether: 4,
  wonTogether: 5,
  /** Nobody of the team stands any more; somebody does again. */
  allFallen: 7,
  risen: 8,
} as const;

/** Why somebody isn't let in, or gets no reward; 0 when he is or does. */
export const TowerRefusal = {
  none: 0,
  missing: 1,
  tooLow: 2,
  used: 3,
  elsewhere: 4,
  climbed: 5,
  /** The pack has no room, as the player has been told. */
  full: 6,
} as const;
