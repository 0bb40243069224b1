import { ATTACKS, columnOf } from './attributes';

/** Columns of the item table that tell how good a piece is. */
export type Strength =
  | 'maxAttack'
  | 'maxMagicAttack'
  | 'maxTao'
  | 'maxDefence'
  | 'critHurt'
  | 'minAttack'
  | 'minDefence'
  | 'crit'
  | 'hp'
  | 'monsterDamageAdd'
  | 'monsterParalysis'
  | 'monsterSubRecovery'
  | 'attackSpeed';
type Weights = readonly (readonly [Strength, number])[];
/** How much more of a property a piece has than what is worn. */
type Surplus = (column: Strength) => number;

const WARRIOR = 1;
const [FIRST_GOD_SLOT, LAST_GOD_SLOT] = [13, 16];

const BODY: Weights = [
  ['maxDefence', 2],
  ['critHurt', 1],
  ['minAttack', 1],
  ['minDefence', 1],
  ['crit', 1],
  ['hp', 0.2],
];
/** Counts for god equipment only. */
const HUNT: Weights = [
  ['monsterDamageAdd', 1],
  ['monsterParalysis', 1],
  ['monsterSubRecovery', 1],
  ['attackSpeed', 1],
];

export const isGodSlot = (slot: number) => slot >= FIRST_GOD_SLOT && slot <= LAST_GOD_SLOT;

/** Measured against the weakest of those worn in its place that have any. */
export function surplusOf(row: object, worn: readonly object[], column: Strength): number {
  const values = worn.map((one) => columnOf(one, column)).filter((value) => value > 0);
  return columnOf(row, column) - (values.length > 0 ? Math.min(...values) : 0);
}

const sum = (surplus: Surplus, weights: Weights): number =>
  weights.reduce((all, [column, weight]) => all + weight * surplus(column), 0);

/** How much more a piece is worth to a job than what is worn, all in all. */
export const gainOf = (job: number, surplus: Surplus): number =>
  sum(surplus, [[ATTACKS[job], 2], ...BODY, ...HUNT]);

const hits = (row: object): boolean => Object.values(ATTACKS).some((column) => columnOf(row, column) > 0);

/** Whether a piece beats what somebody of a job wears in its place; client and server ask the same. */
export function isStronger(row: object, job: number, surplus: Surplus): boolean {
  const strike: Weights = [[ATTACKS[job], 2]];
  const isWarrior = job === WARRIOR;
  if (isGodSlot(columnOf(row, 'inventorytype')))
    return sum(surplus, [...(isWarrior ? strike : []), ...BODY, ...HUNT]) > 0;
  // Magicians and taoists go by their attack, but for what is made to hit with by nobody.
  return sum(surplus, isWarrior || !hits(row) ? [...strike, ...BODY] : strike) > 0;
}
