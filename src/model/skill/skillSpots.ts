interface Spot {
  x: number;
  y: number;
}

/** Places on the stage between which the icons of skills fly. */
export const skillSpots = {
  /** What was clicked last among the own skills, and among those of companions. */
  CLICK_POS: null as Spot | null,
  CLICK_POS_HERO: null as Spot | null,
  /** Slots of the plan that shows, by their position from 1; those of companions by their quick key. */
  Q_UI_POSS: {} as Record<number, Spot | undefined>,
  /** Slots of the skill bar, by their position from 1. */
  QSKILL_POS: {} as Record<number, Spot | undefined>,
};
