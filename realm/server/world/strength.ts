import { bonusOf } from '../base/bag';
import type { Role } from '../base/records';

/** What players of each job strike with. */
const BLOWS = ['', 'Attack', 'MagicAttack', 'Tao'];
/** Attributes in percent count in hundredths of it. */
const WHOLE = 10_000;
/** So much defence keeps off half of a blow. */
const HALVES = 300;

const mean = (role: Role, column: string): number =>
  (bonusOf(role, `min${column}`) + bonusOf(role, `max${column}`)) / 2;

/** What a player's attributes add to his blows: points, and shares of the whole. */
export interface Strength {
  attack: number;
  critical: number;
  criticalDamage: number;
  againstMonsters: number;
}

const NONE: Strength = { attack: 0, critical: 0, criticalDamage: 0, againstMonsters: 0 };

export const strengthOf = (role: Role | null | undefined): Strength =>
  role
    ? {
        attack: mean(role, BLOWS[role.job]),
        critical: bonusOf(role, 'crit') / WHOLE,
        criticalDamage: bonusOf(role, 'critHurt') / WHOLE,
        againstMonsters: bonusOf(role, 'monsterDamageAdd') / WHOLE,
      }
    : NONE;

/** The part of a blow that a player's defence lets through. */
export const throughArmour = (role: Role): number => HALVES / (HALVES + mean(role, 'Defence'));
