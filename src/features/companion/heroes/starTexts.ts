import { GConst } from '../../../core/GConst';
import type { HeroStarRow } from '../../../model/companion/heroTables';
import { columnOf } from '../../../model/item/attributes';

/** What a companion adds to the attack of each job: the label and the columns of its range. */
const ATTACKS: Record<number, readonly [label: string, min: string, max: string]> = {
  1: ['物攻加成：', 'minAttack', 'maxAttack'],
  2: ['魔攻加成：', 'minMagicAttack', 'maxMagicAttack'],
  3: ['道攻加成：', 'minTao', 'maxTao'],
};

/** Special attributes, and the page of the label that names each. Of several the last one shows. */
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

const range = (row: HeroStarRow, min: string, max: string) => `${columnOf(row, min)}-${columnOf(row, max)}`;

export const attackLabel = (): string => ATTACKS[GConst.MYJOB]?.[0] ?? '';

export function attackText(row: HeroStarRow): string {
  const [, min, max] = ATTACKS[GConst.MYJOB] ?? [];
  return min && max ? range(row, min, max) : '';
}

export const defenceText = (row: HeroStarRow): string => range(row, 'minDefence', 'maxDefence');
export const growthText = ({ grow }: HeroStarRow): string => `${grow / 10_000}`;

/** The special attribute of a star, with its value at that star and the next. */
export function specialOf(row: HeroStarRow, next: HeroStarRow | undefined) {
  const found = SPECIAL.findLast(([column]) => columnOf(row, column) > 0);
  if (!found) return null;
  const [column, label] = found;
  const textOf = (one: HeroStarRow) => `${columnOf(one, column) / 100}%`;
  return { label, now: textOf(row), next: next ? textOf(next) : '' };
}
