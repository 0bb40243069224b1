/** Pets and companions. */
export const companion = {
  /** Tells about the companion that a talisman calls. */
  alertHuanTips: (_companion: number): void => {},
};
