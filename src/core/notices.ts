/**
 * How the frame speaks to the player. The notice service of the main interface takes these over; until
 * then nothing is shown.
 */
export const notices = {
  /** A line in the middle of the screen. */
  tip(_text: string): void {},
  /** A floating message of one of the kinds that the message window knows. */
  message(_text: string, _kind: number): void {},
  /** Asks the player something; `onSure` is called on its owner. */
  confirm(_text: string, _owner: object, _onSure: () => void, _type = 0): void {},
  /** An item's picture flies from a place on the stage into the bag. */
  flyItem(_itemId: number, _x: number, _y: number, _scale = 1): void {},
};
