/** The main window. */
export const hud = {
  /** Experience flies from a point of the stage into its bar. */
  showExpEffect1: (_from: { x: number; y: number }): void => {},
  /** Shows the worn pieces around a slot that was just filled. */
  showEquipAlert: (_slot: number): void => {},
  /** Where the icon of a window stands on the stage; nothing while it isn't there. */
  placeOfIcon: (_window: number): { x: number; y: number } | undefined => undefined,
};
