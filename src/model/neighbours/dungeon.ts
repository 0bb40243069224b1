/** Dungeons and bosses. */
export const dungeon = {
  getMapList: (_npc: number): readonly number[] => [],
  showBossNpc: (_npc: number): void => {},
  /** Summons a boss of the demon hunts. */
  reqCMD3686: (): void => {},
  hasFirstDrop: () => true,
  /** The reward of a first drop is on the screen. */
  isFirstExplodeAlertShowing: () => false,
  reqFirstDrop: (): void => {},
};
