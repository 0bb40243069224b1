/** A value that a feature stores among the player's settings. */
interface Kept {
  /** Returns the value that must be stored. */
  read(): unknown;
  /** Takes the stored value; `undefined` if there is none. */
  restore(value: unknown): void;
}

/**
 * Makes an entry that only keeps the stored value, until the feature that uses the value replaces the entry. Without
 * it, saving would lose the value.
 */
function held(value: unknown): Kept {
  let current = value;
  return {
    read: () => current,
    restore: (stored) => {
      current = stored ?? current;
    },
  };
}

/** The values that features store among the player's settings, by their keys. */
export const otherSettings: Record<string, Kept> = {
  /** The quick phrases that the player has written for the chat. */
  chatEdit: held([]),
  /** The highest level of the branded suit (a set of equipment) that the player was told about. */
  lastYaoShuangLv: held(0),
  /** Ids of the game's features that the player was told about when they opened. */
  systemFunOpen: held(''),
  /** The day on which the player turned off the notice about first drops. */
  firstDropTodayTip: held(0),
};

/** All values that must be stored. */
export const readOthers = (): Record<string, unknown> =>
  Object.fromEntries(Object.entries(otherSettings).map(([key, { read }]) => [key, read()]));

/** Gives the stored values to the features. */
export function restoreOthers(stored: Record<string, unknown>): void {
  for (const [key, { restore }] of Object.entries(otherSettings)) restore(stored[key]);
}
