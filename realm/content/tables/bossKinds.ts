/** Kinds of bosses. The health bar of a boss names his kind. */
export const BossKind = {
  common: 1,
  /** Add the reincarnation level that players need for the fight, from 0 to 12. */
  turn: 2,
  super: 15,
  activity: 16,
} as const;

/** The frame of the health bar of such a boss, from 2 to 5. (1 is a bar without layers, with a percentage.) */
export function frameOf(kind: number): number {
  if (kind >= BossKind.activity) return 5;
  if (kind >= BossKind.super) return 4;
  return kind > BossKind.turn ? 3 : 2;
}
