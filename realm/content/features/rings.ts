import { type Gear, gear, guards, type Stats, strikes, suitStats } from '../tables/equipment';
import type { FeatureTables } from '../tables/FeatureTables';
import { spentIn, thing } from '../tables/itemRows';
import { opens } from '../tables/openingRows';
import { type Gain, powerText } from '../tables/powers';
import type { Recipe } from '../tables/rows';
import { FOR_GOLD, FOR_INGOTS, toShop } from '../tables/ways';

/** The highest grade of special rings and pearls. */
export const RING_TOP = 10;
/** Grades up to this one are normal. The grades above are called holy. */
const NORMAL = 5;
const grades = Array.from({ length: RING_TOP }, (_, i) => i + 1);
/** The first of the six slots for special rings. */
export const FIRST_RING = 68;
/** The first of the six slots for pearls. */
export const FIRST_PEARL = 74;
/** The `subtype` of special rings. */
export const RING = 12;
/** The `subtype` of pearls. */
export const PEARL = 13;
/** The material for higher grades. */
const STONE = 30_001;
const WINDOW = 604;

/** The item id of the ring or pearl for a slot. */
export const ringEntry = (grade: number, slot: number): number => 30_000 + grade * 100 + slot;

/** A ring or a pearl. */
interface Piece {
  name: string;
  /** The attributes that each grade gives. */
  stats: Stats;
  /** The ability of a ring, with the value that each grade adds. Pearls have none. */
  power?: Gain;
}

const RINGS: readonly Piece[] = [
  { name: '定身戒', stats: strikes(3, 8), power: ['paralysis', 100] },
  { name: '护心戒', stats: guards(3, 7), power: ['lastStand', 300] },
  { name: '回生戒', stats: { hp: 120 }, power: ['harvest', 100] },
  { name: '追风戒', stats: { ...strikes(1, 4), crit: 40 }, power: ['speedAdd', 100] },
  { name: '嗜血戒', stats: { ...strikes(2, 5), hp: 40 }, power: ['suck', 100] },
  { name: '破军戒', stats: { ...strikes(2, 6), critHurt: 100 }, power: ['bossDamageAdd', 200] },
];
const PEARLS: readonly Piece[] = [
  { name: '天灵珠', stats: strikes(2, 6) },
  { name: '地灵珠', stats: guards(2, 6) },
  { name: '水灵珠', stats: { hp: 90 } },
  { name: '火灵珠', stats: { ...strikes(1, 3), crit: 30 } },
  { name: '风灵珠', stats: { ...guards(1, 3), hp: 30 } },
  { name: '雷灵珠', stats: { ...strikes(1, 3), critHurt: 80 } },
];
const all = [...RINGS, ...PEARLS];

const isHoly = (grade: number) => grade > NORMAL;
const titleOf = (grade: number, name: string) => (isHoly(grade) ? `神圣·${name}` : name);

const pieces = grades.flatMap((grade) =>
  all.map(({ name, stats, power }, i): Gear => {
    const slot = FIRST_RING + i;
    const icon = 980 + i;
    const quality = isHoly(grade) ? 8 : Math.min(grade + 2, 7);
    return gear(
      ringEntry(grade, slot),
      titleOf(grade, name),
      icon,
      { slot, level: 1, quality },
      {
        ...Object.fromEntries(
          [...Object.entries(stats), ...(power ? [power] : [])].map(([column, value]) => [
            column,
            value * grade,
          ]),
        ),
        subtype: power ? RING : PEARL,
        advance: grade,
        suitType: power ? 0 : 3,
        isStrengthen: 0,
        displayId2: icon,
        description: power ? powerText([power[0], power[1] * grade]) : '',
      },
    );
  }),
);

/** The recipes. Each grade needs the piece of the grade before it, and stones. */
const recipes = grades.slice(1).flatMap((grade) =>
  all.map(({ name, power }, i): Recipe => {
    const slot = FIRST_RING + i;
    return {
      target: ringEntry(grade, slot),
      page: 2,
      gold: 200 * grade,
      group: [power ? 14 : 15, (power ? 1400 : 1500) + i],
      groupName: [power ? '特戒' : '灵珠', name],
      materials: [
        [ringEntry(grade - 1, slot), 1],
        [STONE, grade],
      ],
      next: grade < RING_TOP ? ringEntry(grade + 1, slot) : 0,
    };
  }),
);

/** Rows of `EquipSuitInfo` for the suit of pearls have this id plus the grade. */
export const PEARL_SUIT = 300;

/** Special rings and pearls. */
export const ringTables: FeatureTables = {
  items: [
    ...pieces,
    thing(STONE, '戒灵石', 992, 5, '在神炉中用来提升特戒与灵珠', { type: 2, ...spentIn(WINDOW) }),
  ],
  recipes,
  forGold: [...PEARLS.map((_pearl, i) => [ringEntry(1, FIRST_PEARL + i), 400] as const), [STONE, 150]],
  forIngots: RINGS.map((_ring, i) => [ringEntry(1, FIRST_RING + i), 80] as const),
  openings: [opens(WINDOW, '特戒', 5)],
  rows: {
    CommonParams: [
      // The normal grades, the holy grades, and the names of the pearls and the rings.
      [62, grades.slice(0, NORMAL), []],
      [63, grades.slice(NORMAL), []],
      [64, [], PEARLS.map(({ name }) => name)],
      [97, [], RINGS.map(({ name }) => name)],
    ],
    EquipSuitInfo: grades.map((grade) => [PEARL_SUIT + grade, 3, grade, ...Object.values(suitStats(grade))]),
    ItemWay: all.map((_piece, i) => {
      const slot = FIRST_RING + i;
      const first = ringEntry(1, slot);
      const shop = toShop(i < RINGS.length ? FOR_INGOTS : FOR_GOLD, first);
      return [slot, [shop], '商城购买', ['shop'], [0], [first]];
    }),
  },
};
