import type { DisplayNode } from '../../engine';

/** Tasks and what leads new players. */
export const task = {
  isPickCardItem: (_itemId: number) => false,
  /** An item was picked up from the ground. */
  checkPickItem: (_itemId: number): void => {},
  /** Points an arrow at something; the function that comes back takes it away. */
  showArrow:
    (_target: DisplayNode, _direction: number): (() => void) =>
    () => {},
};
