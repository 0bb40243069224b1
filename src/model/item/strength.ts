import { ATTACKS, columnOf } from './attributes';

/** Columns of the item table by which pieces are compared. */
export type StrengthColumn =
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
/** Columns with their weights. A difference in a column counts as many times as its weight says. */
type Weights = readonly (readonly [StrengthColumn, number])[];
/** Returns how much more of an attribute a piece has than the worn one; below 0 if it has less. */
export type Advantage = (column: StrengthColumn) => number;

const WARRIOR = 1;
const FIRST_GOD_SLOT = 13;
const LAST_GOD_SLOT = 16;

/** Attributes that can count besides the attack of the job. */
const BODY: Weights = [
  ['maxDefence', 2],
  ['critHurt', 1],
  ['minAttack', 1],
  ['minDefence', 1],
  ['crit', 1],
  ['hp', 0.2],
];
/** Attributes that help in fights against monsters. `isStronger` counts them only for god equipment. */
const HUNT: Weights = [
  ['monsterDamageAdd', 1],
  ['monsterParalysis', 1],
  ['monsterSubRecovery', 1],
  ['attackSpeed', 1],
];

const attackOf = (job: number): Weights => [[ATTACKS[job], 2]];

/** Whether a slot takes god equipment. */
export const isGodSlot = (slot: number) => slot >= FIRST_GOD_SLOT && slot <= LAST_GOD_SLOT;

/** How much more of an attribute a piece has than the weakest of the worn pieces that have this attribute at all. */
export function advantageOver(worn: readonly object[], row: object, column: StrengthColumn): number {
  const values = worn.map((piece) => columnOf(piece, column)).filter((value) => value > 0);
  const weakest = values.length > 0 ? Math.min(...values) : 0;
  return columnOf(row, column) - weakest;
}

const sum = (advantage: Advantage, weights: Weights): number =>
  weights.reduce((total, [column, weight]) => total + weight * advantage(column), 0);

/** Compares a piece with the worn one by all attributes that matter to a job. Above 0 if the piece is better. */
export const totalAdvantage = (job: number, advantage: Advantage): number =>
  sum(advantage, [...attackOf(job), ...BODY, ...HUNT]);

const hasAttack = (row: object): boolean =>
  Object.values(ATTACKS).some((column) => columnOf(row, column) > 0);

/** Whether a piece is better for a job than the worn one. The practice server uses this function, too. */
export function isStronger(row: object, job: number, advantage: Advantage): boolean {
  return sum(advantage, weightsFor(row, job)) > 0;
}

function weightsFor(row: object, job: number): Weights {
  const isWarrior = job === WARRIOR;
  if (isGodSlot(columnOf(row, 'inventorytype')))
    return isWarrior ? [...attackOf(job), ...BODY, ...HUNT] : [...BODY, ...HUNT];
  // For mages and taoists, only the attack of their job counts, unless the piece has no attack at all.
  if (isWarrior || !hasAttack(row)) return [...attackOf(job), ...BODY];
  return attackOf(job);
}
