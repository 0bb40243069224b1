import type { Duel, Exchange } from '../../../src/features/activity/mines/records';
import type { Role } from '../base/records';
import { looksOf, maxHpOf, recordOf } from '../base/roles';

const BLOWS = 4;

const powerOf = (role: Role) => Number(recordOf(role).power) || 1;

/** Decides a fight between two by their power and some luck, and tells it blow by blow. */
export function fight(one: Role, other: Role): { duel: Duel; isWon: boolean } {
  const [power1, power2] = [powerOf(one), powerOf(other)];
  const isWon = Math.random() < Math.min(Math.max(power1 / (power1 + power2), 0.25), 0.9);
  const [maxhp1, maxhp2] = [maxHpOf(one), maxHpOf(other)];
  // The winner keeps a part of his strength.
  const kept = 0.2 + Math.random() * 0.5;
  const [hp1, hp2] = isWon ? [Math.ceil(maxhp1 * kept), 0] : [0, Math.ceil(maxhp2 * kept)];
  const after = (most: number, end: number, blow: number) =>
    Math.round(most - ((most - end) * (blow + 1)) / BLOWS);
  const atk = Array.from({ length: BLOWS }, (_, i): Exchange => {
    const [own, enemy] = [after(maxhp1, hp1, i), after(maxhp2, hp2, i)];
    return [own, after(maxhp1, hp1, i - 1) - own, enemy, enemy - after(maxhp2, hp2, i - 1)];
  });
  const { clothtid: cloth = 0, swordid: sword = 0 } = looksOf(other);
  return {
    duel: { atk, power1, power2, name: other.name, maxhp1, maxhp2, hp1, hp2, cloth, sword },
    isWon,
  };
}
