/** A point on the stage. */
interface Spot {
  x: number;
  y: number;
}

/** Points between which the icons of skills fly. The windows set them. */
export const skillSpots = {
  /** The player's skill that was clicked last. */
  CLICK_POS: null as Spot | null,
  /** The companion's skill that was clicked last. */
  CLICK_POS_HERO: null as Spot | null,
  /** Slots of the plan in the window: for skills by their number from 1, for companions' skills by their quick key. */
  Q_UI_POSS: {} as Record<number, Spot | undefined>,
  /** Slots of the skill bar, by their number from 1. */
  QSKILL_POS: {} as Record<number, Spot | undefined>,
};
