/** Which of the player's equipment is recycled, and whether this happens automatically. */
export interface RecycleSettings {
  /** Kinds of items that are recycled. */
  types?: readonly number[];
  /** Single items that are recycled. `binding` is 1 for bound items, 0 for others. */
  items?: readonly (readonly [itemId: number, binding: number])[];
  /** Whether items are recycled automatically. */
  isAuto: boolean;
  /** Whether items with additional attributes are recycled, too. */
  isPremium: boolean;
  /** Whether the player has changed these settings. If not, the defaults are used. */
  isSet: boolean;
}
