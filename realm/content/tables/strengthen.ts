import { attributes } from './attributes';
import { guards, type Stats, strikes } from './equipment';
import { type Power, powerText } from './powers';
import type { Amount } from './rows';
import { table } from './table';

export const STRENGTHEN_TOP = 20;
const QUENCH_TOP = 15;
const LUCK_STONES = [14_008, 14_002];
const IRON = 15_200;
const COLD_IRON = 15_201;
/** Levels at which the better material is asked for. */
const BETTER_LUCK = 10;
const BETTER_IRON = 5;
/** Levels of quenching that make one of the skill in a piece, and what that is worth. */
const SKILL_STEP = 5;
const SKILL_GAIN = 400;

/** What a luck item adds to the chance, in hundredths of a percent, every three levels. */
const RATES = [5000, 3400, 2500, 2000, 1500, 1200, 1000];

/** What each level adds to a slot, by the slot. */
const STRENGTHENED: Record<number, Stats> = {
  1: { ...strikes(2, 5), crit: 20, critHurt: 50, monsterDamageAdd: 30 },
  2: { hp: 40, ...strikes(0, 1), ...guards(1, 3) },
  3: { hp: 25, ...strikes(0, 1), ...guards(1, 2), crit: 10 },
  4: { ...strikes(1, 3), crit: 30, critHurt: 40, hp: 10 },
  5: { ...strikes(1, 2), ...guards(1, 2), hp: 10 },
  6: { ...strikes(0, 1), ...guards(1, 2), crit: 25 },
  7: { ...strikes(1, 3), crit: 15, critHurt: 60, hp: 10 },
  8: { ...strikes(1, 3), crit: 10, critHurt: 80, monsterDamageAdd: 20 },
  9: { hp: 30, ...strikes(0, 1), ...guards(1, 2) },
  10: { hp: 20, ...strikes(0, 1), ...guards(1, 3), attackSpeed: 20 },
};

/** The same for the pieces that are quenched, with the skill that grows in them. */
export const quenched: readonly { id: number; stats: Stats; skill: string; power: Power }[] = [
  {
    id: 1,
    stats: { hp: 80, ...strikes(0, 1), ...guards(2, 4) },
    skill: '遮天',
    power: 'farDamageDec',
  },
  {
    id: 2,
    stats: { hp: 50, ...strikes(0, 1), ...guards(3, 7) },
    skill: '铁壁',
    power: 'block',
  },
  {
    id: 3,
    stats: { ...strikes(2, 4), crit: 40, critHurt: 60, hp: 30 },
    skill: '明镜',
    power: 'damageReflex',
  },
  {
    id: 4,
    stats: { hp: 120, ...strikes(1, 2), ...guards(1, 3) },
    skill: '润泽',
    power: 'harvest',
  },
  {
    id: 5,
    stats: { ...strikes(1, 3), crit: 20, critHurt: 120, monsterDamageAdd: 40 },
    skill: '追命',
    power: 'finishing',
  },
  {
    id: 6,
    stats: { ...strikes(3, 6), hp: 60, crit: 20, monsterDamageAdd: 50 },
    skill: '神威',
    power: 'doubling',
  },
];

export const strengthenCost = (level: number): { itemId: number; gold: number; rate: number } =>
  level < STRENGTHEN_TOP
    ? {
        itemId: LUCK_STONES[level < BETTER_LUCK ? 0 : 1],
        gold: 50 * (level + 1),
        rate: RATES[Math.floor(level / 3)],
      }
    : { itemId: 0, gold: 0, rate: 0 };

export const quenchCost = (level: number): { items: readonly Amount[]; gold: number } => {
  if (level >= QUENCH_TOP) return { items: [], gold: 0 };
  const better: readonly Amount[] = level < BETTER_IRON ? [] : [[COLD_IRON, level - BETTER_IRON + 1]];
  return { items: [[IRON, level + 1], ...better], gold: 100 * (level + 1) };
};

const QUENCH_POWERS = quenched.map(({ power }) => power);
const COLUMNS = attributes.map(([column]) => column);
const levels = (top: number) => Array.from({ length: top + 1 }, (_, level) => level);
const cells = (stats: Stats, level: number) => COLUMNS.map((column) => (stats[column] ?? 0) * level);

export const strengthenTables = {
  EquipStrengthen: table(
    `key equipment luckItem goldCost luckRate ${COLUMNS.join(' ')}`,
    Object.entries(STRENGTHENED).flatMap(([slot, stats]) =>
      levels(STRENGTHEN_TOP).map((level) => {
        const { itemId, gold, rate } = strengthenCost(level);
        return [Number(slot) * 1000 + level, Number(slot), itemId, gold, rate, ...cells(stats, level)];
      }),
    ),
  ),
  EquipQuench: table(
    `key id level goldCost costItem skillLv skillName text inshow ${[...COLUMNS, ...QUENCH_POWERS].join(' ')}`,
    quenched.flatMap(({ id, stats, skill, power }) =>
      levels(QUENCH_TOP).map((level) => {
        const { items, gold } = quenchCost(level);
        const step = Math.floor(level / SKILL_STEP);
        return [
          ...[id * 1000 + level, id, level, gold, items, step > 0 ? [9000 + id, step] : []],
          ...[step > 0 ? `${skill} ${step}级` : '', step > 0 ? powerText([power, step * SKILL_GAIN]) : ''],
          ...[8000 + id, ...cells(stats, level)],
          ...QUENCH_POWERS.map((one) => (one === power ? step * SKILL_GAIN : 0)),
        ];
      }),
    ),
  ),
  /** Levels that single pieces carry themselves. */
  EquipEnchantInfo: table(
    `key equipment star item num consume ${COLUMNS.join(' ')}`,
    Object.entries(STRENGTHENED).flatMap(([slot, stats]) =>
      levels(STRENGTHEN_TOP).map((star) => [
        ...[Number(slot) * 1000 + star, Number(slot), star, 0, 0, 0, ...cells(stats, star)],
      ]),
    ),
  ),
};
