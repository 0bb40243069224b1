/** Activities and cross-server events. */
export const activity = {
  /** Pays for a cart at somebody; false when there is nothing to pay. */
  showBiaoCheReward: (_npc: number) => false,
  reqYaoShenData: (): void => {},
  setAchieveTime: (_seconds: number): void => {},
};
