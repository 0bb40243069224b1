import type { RecycleSettings } from '../settings/RecycleSettings';

/** Settings of features that are not there yet: saving must not lose them. */
const kept: { other: object; recycling: RecycleSettings } = {
  other: {},
  recycling: { isAuto: false, isPremium: false, isSet: false },
};

/** What the items keep among the stored settings: as it came, until they own it. */
export const bag = {
  getOtherLocal: (): object => kept.other,
  initLocalStorage: (other: object): void => {
    kept.other = other;
  },
  getLogcal: (): RecycleSettings => ({ ...kept.recycling, isSet: true }),
  initLocal: (recycling: RecycleSettings): void => {
    kept.recycling = recycling;
  },
};
