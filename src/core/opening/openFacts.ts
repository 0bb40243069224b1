/**
 * Facts about the player that the opening rules need. The features that know them replace these functions with
 * `provide`; until then the answers are those for a new player.
 */
export const openFacts = {
  /** The player's level. */
  level: (): number => 0,
  /** The player's reincarnation level. */
  zslevel: (): number => 0,
  /** Id of the player's main task. */
  mainTaskId: (): number => 0,
  /** Returns the id of the main task with a certain type and state; `undefined` if there is none. */
  taskIdOf: (_type: number, _state: number): number | undefined => undefined,
  /** Whether the player can still claim a reward for the first seven days. */
  hasSevenDayReward: (): boolean => false,
  /** The publisher's platform. */
  plat: (): string => '',
};
