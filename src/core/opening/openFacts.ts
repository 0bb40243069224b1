/** What the opening rules ask of features, with the answers of a client without them. */
export const openFacts = {
  /** Level and turn level of the own role. */
  level: (): number => 0,
  zslevel: (): number => 0,
  /** The main task that the player stands at. */
  mainTaskId: (): number => 0,
  /** The main task with that type and state; nothing when no row describes one. */
  taskIdOf: (_type: number, _state: number): number | undefined => undefined,
  /** A reward of the first seven days can still be claimed. */
  hasSevenDayReward: (): boolean => false,
  /** The publisher's platform. */
  plat: (): string => '',
};
