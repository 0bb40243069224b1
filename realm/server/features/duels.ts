import type { Duel, Exchange } from '../../../src/features/activity/mines/records';
import type { Role } from '../base/records';
import { looksOf, maxHpOf, recordOf } from '../base/roles';

/** Number of exchanges that the client shows. In each one, both players lose health. */
const EXCHANGES = 4;
/** The player's chance to win against an opponent who is much stronger. */
const LEAST_CHANCE = 0.25;
/** The player's chance to win against an opponent who is much weaker. */
const HIGHEST_CHANCE = 0.9;

const powerOf = (role: Role) => Number(recordOf(role).power) || 1;

/** A player's health after some exchanges: from full health after 0 to `lastHp` after the last one. */
function healthAfter(exchanges: number, maxHp: number, lastHp: number): number {
  return Math.round(maxHp - ((maxHp - lastHp) * exchanges) / EXCHANGES);
}

/** Decides a fight between two players by their power and by luck. The client only plays the result. */
export function fight(player: Role, opponent: Role): { duel: Duel; isWon: boolean } {
  const power1 = powerOf(player);
  const power2 = powerOf(opponent);
  const chance = Math.min(Math.max(power1 / (power1 + power2), LEAST_CHANCE), HIGHEST_CHANCE);
  const isWon = Math.random() < chance;
  const maxhp1 = maxHpOf(player);
  const maxhp2 = maxHpOf(opponent);
  // The winner keeps 20 to 70 % of his health.
  const healthLeft = 0.2 + Math.random() * 0.5;
  const hp1 = isWon ? Math.ceil(maxhp1 * healthLeft) : 0;
  const hp2 = isWon ? 0 : Math.ceil(maxhp2 * healthLeft);
  const atk = Array.from({ length: EXCHANGES }, (_, i): Exchange => {
    const own = healthAfter(i + 1, maxhp1, hp1);
    const enemy = healthAfter(i + 1, maxhp2, hp2);
    return [own, healthAfter(i, maxhp1, hp1) - own, enemy, enemy - healthAfter(i, maxhp2, hp2)];
  });
  const { clothtid: cloth = 0, swordid: sword = 0 } = looksOf(opponent);
  return {
    duel: { atk, power1, power2, name: opponent.name, maxhp1, maxhp2, hp1, hp2, cloth, sword },
    isWon,
  };
}
