/** What the player has recycled: kinds, single items, and whether that happens by itself. */
export interface RecycleSettings {
  types?: readonly number[];
  /** Items, each bound (1) or not (0). */
  items?: readonly (readonly [itemId: number, binding: number])[];
  isAuto: boolean;
  /** Items with extra attributes, too. */
  isPremium: boolean;
  /** The player has chosen; until then the defaults hold. */
  isSet: boolean;
}
