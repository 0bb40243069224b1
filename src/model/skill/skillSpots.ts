/** A point on the stage. */
interface Spot {
  x: number;
  y: number;
}

/** Points between which the icons of skills fly. The windows set them. */
export const skillSpots = {
  /** Position of the player's skill that was clicked last. */
  CLICK_POS: null as Spot | null,
  /** Position of the companion's skill that was clicked last. */
  CLICK_POS_HERO: null as Spot | null,
  /**
   * Positions of the slots in the window of skill plans. The key is the slot's number from 1, or for companions' skills
   * the slot's quick key.
   */
  Q_UI_POSS: {} as Record<number, Spot | undefined>,
  /** Positions of the slots of the skill bar, by their number from 1. */
  QSKILL_POS: {} as Record<number, Spot | undefined>,
};
