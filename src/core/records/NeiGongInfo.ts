/** The inner power of the player, and what it adds to his attributes. */
export class NeiGongInfo {
  level = 0;
  /** The amount of inner power. */
  interValue = 0;
  interRecover = 0;
  /** Less damage taken. The player's record has the same value in `interreduce`. */
  damageMinus = 0;
  /** More damage dealt. */
  damageAdd = 0;
}
