import { bonusOf } from '../base/bag';
import type { Role } from '../base/records';
import { maxHpOf, shareOf } from '../base/roles';
import { Kind, type Thing } from '../base/things';

/** What players of each job strike with. */
const BLOWS = ['', 'Attack', 'MagicAttack', 'Tao'];
/** So much defence keeps off half of a blow. */
const HALVES = 300;
/** Each point of luck makes the highest attack so much likelier. */
const BY_LUCK = 0.04;
/** Who has less of his life is nearly dead. */
export const NEARLY_DEAD = 0.3;
/** What a soul takes from the blows of monsters that it keeps down. */
const SUBDUED = 0.1;
/** Further away than this a blow comes from afar. */
const NEAR = 2;

const mean = (role: Role, column: string): number =>
  (bonusOf(role, `min${column}`) + bonusOf(role, `max${column}`)) / 2;

export const rollChance = (role: Role, power: string): boolean => Math.random() < shareOf(role, power);

/** What a player's attributes add to his blows: points, and shares of the whole. */
export interface Strength {
  attack: number;
  critical: number;
  criticalDamage: number;
  /** How likely he strikes as hard as he can. */
  luck: number;
}

const NONE: Strength = { attack: 0, critical: 0, criticalDamage: 0, luck: 0 };

export const strengthOf = (role: Role | null | undefined): Strength =>
  role
    ? {
        // Companions in the line help with each blow.
        attack: mean(role, BLOWS[role.job]) + bonusOf(role, 'hurt'),
        critical: shareOf(role, 'crit'),
        criticalDamage: shareOf(role, 'critHurt'),
        luck: bonusOf(role, 'luck') * BY_LUCK,
      }
    : NONE;

/** The part of his life that somebody has left. */
export const healthShare = (one: Thing | Role): number =>
  one.hp / ('maxhp' in one ? one.maxhp : maxHpOf(one));

/** By how much a player strikes somebody harder for what that is: a monster, a boss, or nearly dead. */
export const bonusAgainst = (role: Role, target: Thing | Role): number =>
  ('kind' in target && target.kind === Kind.Monster ? shareOf(role, 'monsterDamageAdd') : 0) +
  ('kind' in target && target.bosstype ? shareOf(role, 'bossDamageAdd') : 0) +
  (healthShare(target) < NEARLY_DEAD ? shareOf(role, 'finishing') : 0);

/** How a blow comes to a player. */
export interface IncomingAttack {
  isMagic: boolean;
  isCritical: boolean;
  /** The monster that strikes. */
  monster: Thing | undefined;
  /** Cells between the two. */
  distance: number;
}

/** The part of a blow that a player's defence lets through. */
export function shareThroughDefence(
  role: Role,
  { isMagic, isCritical, monster, distance }: IncomingAttack,
): number {
  if (rollChance(role, 'block')) return 0;
  const [column, add] = isMagic ? ['MagicDefence', 'magicDefenceAdd'] : ['Defence', 'defenceAdd'];
  const armour = mean(role, column) * (1 + shareOf(role, add));
  const less = [
    monster ? shareOf(role, 'monsterDamageDec') : 0,
    monster && monster.level <= bonusOf(role, 'subdueLevel') ? SUBDUED : 0,
    isCritical ? shareOf(role, 'antiCritHurt') : 0,
    distance > NEAR ? shareOf(role, 'farDamageDec') : 0,
  ];
  return less.reduce((part, share) => part * Math.max(1 - share, 0), HALVES / (HALVES + armour));
}
