/** The own role's inner power and what it does. */
export class NeiGongInfo {
  level = 0;
  interValue = 0;
  interRecover = 0;
  /** Also stands in the role's record, as `interreduce`. */
  damageMinus = 0;
  damageAdd = 0;
}
