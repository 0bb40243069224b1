import type { DisplayNode } from '../../engine';

/** Tasks and what leads new players. */
export const task = {
  /** Arms or cancels the task's own run. */
  autoDoMainTask: (_on: boolean): void => {},
  awakeAutoTask: (): void => {},
  isPickCardItem: (_itemId: number) => false,
  /** Whether the guide that offers a look at a later item is due. */
  isPreviewGuide: () => false,
  /** Shows that guide; false when it isn't due. */
  showPreviewGuide: () => false,
  /** Offers a look at a later item. */
  showPreview: (): void => {},
  /** Leads through the summon slots. */
  showSummonGuide: (): void => {},
  /** An item was picked up from the ground. */
  checkPickItem: (_itemId: number): void => {},
  /** Tells the server that the player looked into a panel. */
  sendOpenPanel: (_panel: number, _value: number): void => {},
  /** Points an arrow at something; the function that comes back takes it away. */
  showArrow:
    (_target: DisplayNode, _direction: number): (() => void) =>
    () => {},
};
