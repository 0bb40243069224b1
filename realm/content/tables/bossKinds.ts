/** Kinds of bosses. The health bar of a boss names its kind. */
export const BossKind = {
  common: 1,
  /** Add the reincarnation level that players need for the fight, from 0 to 12. */
  turn: 2,
  super: 15,
  activity: 16,
} as const;

/** The frame of the health bar for a kind of boss, from 2 to 5. Frame 1 is for bosses with a single bar. */
export function frameOf(kind: number): number {
  if (kind >= BossKind.activity) return 5;
  if (kind >= BossKind.super) return 4;
  return kind > BossKind.turn ? 3 : 2;
}
