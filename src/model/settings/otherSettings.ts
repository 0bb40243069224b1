/** A value that a feature keeps among the player's stored settings. */
interface Kept {
  read(): unknown;
  restore(value: unknown): void;
}

/** Holds a stored value for a feature that isn't there, so that saving doesn't lose it. */
function held(value: unknown): Kept {
  let now = value;
  return {
    read: () => now,
    restore: (stored) => {
      now = stored ?? now;
    },
  };
}

/** What several features keep in the settings document, each under its key. */
export const otherSettings: Record<string, Kept> = {
  /** The player's own quick phrases. */
  chatEdit: held([]),
  /** The highest level of the branded set that was announced. */
  lastYaoShuangLv: held(0),
  /** Functions whose opening was announced. */
  systemFunOpen: held(''),
  /** The day on which the player silenced the notice of first drops. */
  firstDropTodayTip: held(0),
};

export const readOthers = (): Record<string, unknown> =>
  Object.fromEntries(Object.entries(otherSettings).map(([key, { read }]) => [key, read()]));

/** Hands what was stored back to the features. */
export function restoreOthers(stored: Record<string, unknown>): void {
  for (const [key, { restore }] of Object.entries(otherSettings)) restore(stored[key]);
}
