import { GConst } from '../../../core/GConst';
import type { HeroStarRow } from '../../../model/companion/heroTables';
import { columnOf } from '../../../model/item/attributes';

interface AttackColumns {
  label: string;
  min: string;
  max: string;
}

/** The attack that companions give to each job, with the columns of its lowest and highest value. */
const ATTACKS: Record<number, AttackColumns> = {
  1: { label: '物攻加成：', min: 'minAttack', max: 'maxAttack' },
  2: { label: '魔攻加成：', min: 'minMagicAttack', max: 'maxMagicAttack' },
  3: { label: '道攻加成：', min: 'minTao', max: 'maxTao' },
};

/**
 * The columns of special attributes, each with the number of the picture that names it. If a companion has several, the
 * last one is shown.
 */
const SPECIAL: readonly (readonly [column: string, label: number])[] = [
  ['dropProb', 1],
  ['damageDec', 2],
  ['damageAdd', 3],
  ['cutCoefficient', 4],
  ['playerDamageDec', 5],
  ['crit', 6],
  ['monsterDamageAdd', 7],
  ['monsterDamageDec', 8],
  ['defenceIgnore', 9],
  ['magicDefenceIgnore', 9],
  ['playerDamageAdd', 10],
];

/** The special attribute of a companion. */
export interface SpecialAttribute {
  /** Number of the picture that names the attribute, from 1. */
  label: number;
  now: string;
  /** The value at the next star; empty for none. */
  next: string;
}

const range = (row: HeroStarRow, min: string, max: string) => `${columnOf(row, min)}-${columnOf(row, max)}`;

/** Name of the attack for the player's job. */
export const attackLabel = (): string => ATTACKS[GConst.MYJOB]?.label ?? '';

/** The attack that a star gives to the player's job. */
export function attackText(row: HeroStarRow): string {
  const columns = ATTACKS[GConst.MYJOB];
  return columns ? range(row, columns.min, columns.max) : '';
}

export const defenceText = (row: HeroStarRow): string => range(row, 'minDefence', 'maxDefence');
export const growthText = ({ grow }: HeroStarRow): string => `${grow / 10_000}`;

/** The special attribute that a star gives; null for none. */
export function specialOf(row: HeroStarRow, next: HeroStarRow | undefined): SpecialAttribute | null {
  const special = SPECIAL.findLast(([column]) => columnOf(row, column) > 0);
  if (!special) return null;
  const [column, label] = special;
  const percentAt = (star: HeroStarRow) => `${columnOf(star, column) / 100}%`;
  return { label, now: percentAt(row), next: next ? percentAt(next) : '' };
}
