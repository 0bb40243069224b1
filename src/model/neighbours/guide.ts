import type { DisplayNode } from '../../engine';

/** The guide that leads a new player. */
export const guide = {
  /** Hangs a guide's bubble on something, unless the player has seen it; takes it away again. */
  showAt: (_target: DisplayNode, _kind: number): void => {},
  hideGuide: (_kind: number): void => {},
  /** A step holds the player until it is done. */
  isForceGuide: () => false,
  clearAll: (): void => {},
  showGuide: (_step: number): void => {},
  changeConPos: (_kind: number): void => {},
};
