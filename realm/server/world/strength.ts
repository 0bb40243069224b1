import { bonusOf } from '../base/bag';
import type { Role } from '../base/records';
import { maxHpOf, shareOf } from '../base/roles';
import { Kind, type Thing } from '../base/things';

/** The attribute with which each profession attacks, by the number of the profession. */
const ATTACKS = ['', 'Attack', 'MagicAttack', 'Tao'];
/** This much defence halves the damage. */
const HALVING_DEFENCE = 300;
/** Each point of luck adds this much to the chance of the highest damage. */
const CHANCE_BY_LUCK = 0.04;
/** A target with a smaller share of its health is nearly dead. */
export const NEARLY_DEAD = 0.3;
/** Share of the damage that is prevented when a soul subdues the attacking monster. */
const SUBDUED = 0.1;
/** An attack from farther away than this many cells counts as ranged. */
const NEAR_CELLS = 2;

/** The middle between the least and the most that an attribute gives. */
const mean = (role: Role, column: string): number =>
  (bonusOf(role, `min${column}`) + bonusOf(role, `max${column}`)) / 2;

/** Decides at random whether one of the player's powers takes effect. Its attribute is the chance. */
export const rollChance = (role: Role, power: string): boolean => Math.random() < shareOf(role, power);

/** What a player's attributes add to his attacks. */
export interface Strength {
  /** Points of damage. */
  attack: number;
  /** Chance of a critical hit, from 0 to 1. */
  critical: number;
  /** Share of the damage that a critical hit adds. */
  criticalDamage: number;
  /** Chance of the highest damage, from 0 to 1. */
  luck: number;
}

const NONE: Strength = { attack: 0, critical: 0, criticalDamage: 0, luck: 0 };

/** The strength of a player. Computer players, who have no role, get nothing. */
export function strengthOf(role: Role | null | undefined): Strength {
  if (!role) return NONE;
  return {
    // 'hurt' is the damage that the companions add.
    attack: mean(role, ATTACKS[role.job]) + bonusOf(role, 'hurt'),
    critical: shareOf(role, 'crit'),
    criticalDamage: shareOf(role, 'critHurt'),
    luck: bonusOf(role, 'luck') * CHANCE_BY_LUCK,
  };
}

/** The share of its health that a target still has, from 0 to 1. */
export const healthShare = (target: Thing | Role): number =>
  target.hp / ('maxhp' in target ? target.maxhp : maxHpOf(target));

/** The share of damage that a player adds against monsters, bosses, and targets that are nearly dead. */
export function bonusAgainst(role: Role, target: Thing | Role): number {
  let bonus = 0;
  if ('kind' in target && target.kind === Kind.Monster) bonus += shareOf(role, 'monsterDamageAdd');
  if ('kind' in target && target.bosstype) bonus += shareOf(role, 'bossDamageAdd');
  if (healthShare(target) < NEARLY_DEAD) bonus += shareOf(role, 'finishing');
  return bonus;
}

/** An attack on a player. */
export interface IncomingAttack {
  isMagic: boolean;
  isCritical: boolean;
  /** The attacking monster; `undefined` when a player or companion attacks. */
  monster: Thing | undefined;
  /** Cells between the attacker and the player. */
  distance: number;
}

/** The share of the damage that a player's defence lets through, from 0 to 1. It is 0 when he blocks the attack. */
export function shareThroughDefence(role: Role, attack: IncomingAttack): number {
  if (rollChance(role, 'block')) return 0;
  const { isMagic, isCritical, monster, distance } = attack;
  const [column, increase] = isMagic ? ['MagicDefence', 'magicDefenceAdd'] : ['Defence', 'defenceAdd'];
  const defence = mean(role, column) * (1 + shareOf(role, increase));
  const prevented: number[] = [];
  if (monster) prevented.push(shareOf(role, 'monsterDamageDec'));
  if (monster && monster.level <= bonusOf(role, 'subdueLevel')) prevented.push(SUBDUED);
  if (isCritical) prevented.push(shareOf(role, 'antiCritHurt'));
  if (distance > NEAR_CELLS) prevented.push(shareOf(role, 'farDamageDec'));
  const share = HALVING_DEFENCE / (HALVING_DEFENCE + defence);
  return prevented.reduce((rest, part) => rest * Math.max(1 - part, 0), share);
}
