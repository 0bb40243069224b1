import { attributes } from './attributes';
import { guards, type Stats, strikes } from './equipment';
import { COLD_IRON, FORTUNE_STONE, IRON, LUCKY_STONE } from './itemIds';
import { type Power, powerText } from './powers';
import type { Amount } from './rows';
import { tableOfRecords } from './table';

/** The highest level to which slots can be strengthened. */
export const STRENGTHEN_TOP = 20;
/** The highest level to which accessories can be quenched. */
const QUENCH_TOP = 15;

/** From this level on, strengthening needs the better lucky stone. */
const BETTER_LUCK = 10;
/** From this level on, quenching needs cold iron, too. */
const BETTER_IRON = 5;
/** An accessory's skill improves after this number of quenching levels. */
const SKILL_STEP = 5;
/** The value that each level of the skill adds, in hundredths of a percent. */
const SKILL_GAIN = 400;

/** The chance that a lucky stone adds, in hundredths of a percent: one value for every three levels. */
const RATES = [5000, 3400, 2500, 2000, 1500, 1200, 1000];

/** The attributes that each strengthening level gives, by the slot. */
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

/** The accessories that can be quenched: the attributes that each level gives, and the skill that improves with them. */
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

/** The price for the next strengthening level, and the chance that the lucky stone adds. All are 0 at the highest. */
export function strengthenCost(level: number): { itemId: number; gold: number; rate: number } {
  if (level >= STRENGTHEN_TOP) return { itemId: 0, gold: 0, rate: 0 };
  return {
    itemId: level < BETTER_LUCK ? LUCKY_STONE : FORTUNE_STONE,
    gold: 50 * (level + 1),
    rate: RATES[Math.floor(level / 3)],
  };
}

/** The price for the next quenching level; nothing at the highest. */
export const quenchCost = (level: number): { items: readonly Amount[]; gold: number } => {
  if (level >= QUENCH_TOP) return { items: [], gold: 0 };
  const better: readonly Amount[] = level < BETTER_IRON ? [] : [[COLD_IRON, level - BETTER_IRON + 1]];
  return { items: [[IRON, level + 1], ...better], gold: 100 * (level + 1) };
};

const QUENCH_POWERS = quenched.map(({ power }) => power);
const COLUMNS = attributes.map(([column]) => column);

/** All levels from 0 to `top`. */
const levels = (top: number) => Array.from({ length: top + 1 }, (_, level) => level);

/** The columns of all attributes, with the values that a level gives. */
const attributesAt = (stats: Stats, level: number): Record<string, number> =>
  Object.fromEntries(COLUMNS.map((column) => [column, (stats[column] ?? 0) * level]));

export const strengthenTables = {
  EquipStrengthen: tableOfRecords(
    Object.entries(STRENGTHENED).flatMap(([slot, stats]) =>
      levels(STRENGTHEN_TOP).map((level) => {
        const { itemId, gold, rate } = strengthenCost(level);
        return {
          key: Number(slot) * 1000 + level,
          equipment: Number(slot),
          luckItem: itemId,
          goldCost: gold,
          luckRate: rate,
          ...attributesAt(stats, level),
        };
      }),
    ),
  ),
  EquipQuench: tableOfRecords(
    quenched.flatMap(({ id, stats, skill, power }) =>
      levels(QUENCH_TOP).map((level) => {
        const { items, gold } = quenchCost(level);
        const skillLevel = Math.floor(level / SKILL_STEP);
        const hasSkill = skillLevel > 0;
        const gain = skillLevel * SKILL_GAIN;
        return {
          key: id * 1000 + level,
          id,
          level,
          goldCost: gold,
          costItem: items,
          skillLv: hasSkill ? [9000 + id, skillLevel] : [],
          skillName: hasSkill ? `${skill} ${skillLevel}级` : '',
          text: hasSkill ? powerText([power, gain]) : '',
          inshow: 8000 + id,
          ...attributesAt(stats, level),
          ...Object.fromEntries(QUENCH_POWERS.map((name) => [name, name === power ? gain : 0])),
        };
      }),
    ),
  ),
  // The strengthening levels that belong to a single piece and not to its slot.
  EquipEnchantInfo: tableOfRecords(
    Object.entries(STRENGTHENED).flatMap(([slot, stats]) =>
      levels(STRENGTHEN_TOP).map((star) => ({
        key: Number(slot) * 1000 + star,
        equipment: Number(slot),
        star,
        item: 0,
        num: 0,
        consume: 0,
        ...attributesAt(stats, star),
      })),
    ),
  ),
};
