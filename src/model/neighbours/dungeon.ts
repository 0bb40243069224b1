/** Dungeons and bosses. */
export const dungeon = {
  isWorldBossMap: (_scene: number) => false,
  /** The countdown before a stage holds the player. */
  isLock: () => false,
  canTransMap: (_scene: number, _tip: boolean) => true,
  getMapList: (_npc: number): readonly number[] => [],
  showBossNpc: (_npc: number): void => {},
  /** The world boss that a main task is about. */
  getWorldBossData: (_task: number): { mapId: number } | undefined => undefined,
  /** Summons a boss of the demon hunts. */
  reqCMD3686: (): void => {},
  /** Reward for a first killing: −1 not earned, 0 to be taken, 1 taken; and who of its bosses has fallen. */
  getAwardBossRewardState: (_reward: number) => -1,
  isBossKilled: (_reward: number, _entry: number) => false,
  hasFirstDrop: () => true,
  /** The reward of a first drop is on the screen. */
  isFirstExplodeAlertShowing: () => false,
  reqFirstDrop: (): void => {},
  /** The own team has come past the first floor of its tower. */
  hasTowerTeamWon: () => false,
  isTreasureTimed: () => false,
  /** The world boss that has this map. */
  getWorldBossInfo: (_map: number): { index: number } | undefined => undefined,
  /** Asks which members of the guild want help; goes to help one with a boss. */
  reqCMD2707: (): void => {},
  reqCMD2704: (_player: number, _boss: number): void => {},
  /** How the fight with the own boss ended: 0 when it was won. */
  perBossResult: (): number | undefined => undefined,
  leaveTeamTower: (): void => {},
  /** Goes to where teams gather for the sky tower. */
  gatherForTower: (): void => {},
};
