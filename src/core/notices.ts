/** A button of a question. */
interface Choice {
  label: string;
  run: () => void;
  /** Number of seconds after which the choice is made automatically. The button shows a countdown. */
  seconds?: number;
  /** Whether closing the question makes this choice, too. */
  isDefault?: boolean;
}

/**
 * Shows texts and questions to the player. Every layer can call these functions. They do nothing here: `MsgTipManager`
 * replaces all of them when the client starts.
 */
export const notices = {
  /** Shows a line in the middle of the screen. */
  tip(_text: string): void {},
  /** Shows a line after 40 ms. Use it when another line is about to appear, which would replace this one. */
  tipSoon(_text: string): void {},
  /** Shows a message in one of the styles of `MessageType`. */
  message(_text: string, _type: number): void {},
  /** Shows a text that runs along the upper edge of the screen. */
  marquee(_text: string): void {},
  /** Starts a broadcast of the broadcast table if `action` is 0. Any other `action` stops it. */
  broadcast(_entry: number, _action: number): void {},
  /** Asks a question with an OK and a cancel button. OK calls `onSure` as a method of `owner`. */
  confirm(_text: string, _owner: object, _onSure: () => void): void {},
  /** Shows a text in a window with an OK button. */
  alert(_text: string): void {},
  /** Calls `ask`, which opens a question. Waits until the player is neither reading nor fighting. */
  whenCalm(_owner: object, ask: () => void): void {
    ask();
  },
  /**
   * Asks a question with two buttons. Closing it does nothing, unless `cancel` is the default. If `text` is a function,
   * it is called every second, so that the question can show a countdown.
   */
  choose(
    _text: string | (() => string),
    _owner: object,
    _sure: Choice,
    _cancel: Choice,
    _title = '',
  ): void {},
  /** Hides the question of this owner if it is open. */
  withdraw(_owner: object): void {},
  /**
   * Shows a text with one button. Closing the window does the same as the button, and no other question can replace it.
   * An empty text says that the connection is lost.
   */
  mustConfirm(_text: string, _choice: Choice): void {},
  /** Shows a text with one button. Closing the window does nothing. */
  offer(_text: string, _owner: object, _choice: Choice, _title = ''): void {},
  /** Shows a new item of the bag, with a button to wear or use it. */
  newItem(_item: { id: number; configId: number; num: number }): void {},
  /** Shows an item that the player doesn't have, with the ways to get it. */
  missingItem(_itemId: number): void {},
  /** Shows that a function of the game has opened. */
  newFunction(_function: number): void {},
  /** Whether `newFunction` was called for this function of the game, but its picture hasn't been shown yet. */
  isFunctionWaiting: (_function: number): boolean => false,
  /**
   * Shows or hides the notice that the bag is full. `snooze` means that the player has looked into the bag: a notice
   * that was visible then stays hidden for ten minutes.
   */
  bagFull(_isFull: boolean, _snooze = false): void {},
  /**
   * Lets a picture fly from a place on the stage to `to`, where it has the size `scale`. Does nothing if `to` is null.
   */
  flyPicture(_url: string, _x: number, _y: number, _to: { x: number; y: number } | null, _scale = 1): void {},
  /** Lets the picture of an item fly from a place on the stage into the bag. */
  flyItem(_itemId: number, _x: number, _y: number, _scale = 1): void {},
};
