/** A button of a question. */
interface Choice {
  label: string;
  run: () => void;
  /** The choice is taken by itself after so many seconds; its button counts them. */
  seconds?: number;
  /** Closing the dialog takes it. */
  isDefault?: boolean;
}

/**
 * How the frame speaks to the player. The notice service of the main interface takes these over; until
 * then nothing is shown.
 */
export const notices = {
  /** A line in the middle of the screen. */
  tip(_text: string): void {},
  /** The same a moment later, so that it isn't taken away by what happens now. */
  tipSoon(_text: string): void {},
  /** A floating message of one of the kinds that the message window knows. */
  message(_text: string, _kind: number): void {},
  /** A text that runs along the upper edge. */
  marquee(_text: string): void {},
  /** Starts (0) or ends a broadcast of the table. */
  broadcast(_entry: number, _action: number): void {},
  /** Asks the player something; `onSure` is called on its owner. */
  confirm(_text: string, _owner: object, _onSure: () => void): void {},
  /** Says something that he should have read. */
  acknowledge(_text: string): void {},
  /** Asks something that nobody waits for: not before the player has closed what he reads. */
  whenCalm(_owner: object, ask: () => void): void {
    ask();
  },
  /**
   * Lets the player choose between two ways; closing the dialog takes the second if that is the default, and else
   * neither. A text that changes is given as a function: it is read again each second.
   */
  choose(
    _text: string | (() => string),
    _owner: object,
    _sure: Choice,
    _cancel: Choice,
    _title = '',
  ): void {},
  /** Takes back the owner's question, if it is the one that shows. */
  withdraw(_owner: object): void {},
  /** Says what only one way leads on from: closing takes it too, and no other question takes its place. */
  insist(_text: string, _choice: Choice): void {},
  /** Offers the player one thing to do. */
  offer(_text: string, _owner: object, _choice: Choice, _title = ''): void {},
  /** Offers an item that has come into the bag. */
  newItem(_item: { id: number; configId: number; num: number }): void {},
  /** Shows a kind of item that the player lacks, with the ways to get it. */
  lacking(_itemId: number): void {},
  /** Announces a function of the game that has opened; and whether it already waits for that. */
  newFunction(_function: number): void {},
  isFunctionWaiting: (_function: number): boolean => false,
  /** The bag is full or has room again; `snooze` when the player looks into it. */
  bagFull(_isFull: boolean, _snooze = false): void {},
  /** A picture flies to its place, where it has the size `scale`; without a place nothing flies. */
  flyPicture(_url: string, _x: number, _y: number, _to: { x: number; y: number } | null, _scale = 1): void {},
  /** An item's picture flies from a place on the stage into the bag. */
  flyItem(_itemId: number, _x: number, _y: number, _scale = 1): void {},
};
