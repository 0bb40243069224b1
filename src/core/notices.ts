/**
 * How the frame speaks to the player. The notice service of the main interface takes these over; until
 * then nothing is shown.
 */
export const notices = {
  /** A line in the middle of the screen. */
  tip(_text: string): void {},
};
