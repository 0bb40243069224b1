import { attributes } from '../tables/attributes';
import {
  gear,
  guards,
  pieceNames,
  pieceStats,
  Slot,
  type Stats,
  strikes,
  TIMELESS,
} from '../tables/equipment';
import type { FeatureTables } from '../tables/FeatureTables';
import { type Item, spentIn, thing, Use } from '../tables/itemRows';
import { BY_DAY, opens } from '../tables/openingRows';
import { type Gain, powerText } from '../tables/powers';
import type { Amount } from '../tables/rows';
import { TOWN } from '../tables/scenes';
import { table, tableOfRecords } from '../tables/table';

/** An attribute that was fused into a piece: its number in `attributes` from 1, its level from 1 to 5, and its value. */
export type Melted = [attribute: number, level: number, value: number];

const SLOTS = ['武器', '衣服', '头盔', '项链', '手镯', '护手', '戒指', '指环', '腰带', '靴子'];
const slots = SLOTS.map((_name, i) => i + 1);
const COLUMNS = attributes.map(([column]) => column);
/** The number of an attribute, from 1. */
const numberOf = (column: string) => COLUMNS.indexOf(column) + 1;

// Fusing jades into pieces

/** The attributes that a jade can give, and the value of each level. Those with a `job` help only that job. */
const ENTRIES: readonly { column: string; name: string; step: number; job?: number }[] = [
  { column: 'maxAttack', name: '锋锐', step: 4, job: 1 },
  { column: 'maxMagicAttack', name: '灵慧', step: 4, job: 2 },
  { column: 'maxTao', name: '道心', step: 4, job: 3 },
  { column: 'maxDefence', name: '坚甲', step: 5 },
  { column: 'hp', name: '长生', step: 50 },
  { column: 'crit', name: '会心', step: 100 },
  { column: 'critHurt', name: '破军', step: 200 },
  { column: 'monsterDamageAdd', name: '屠戮', step: 100 },
];

/** The lowest level of such an attribute. */
export const LOWEST = 1;
/** The highest level. */
export const HIGHEST = 5;
const isPercent = (column: string) =>
  attributes.some(([name, , , inPercent]) => name === column && inPercent);

/** The two kinds of jades. `entries` is the number of attributes that a jade gives. */
const JADES = [
  { name: '灵玉', quality: 3, entries: 2, icon: 701 },
  { name: '仙玉', quality: 5, entries: 4, icon: 702 },
];
/** The item id of the jade for a slot. `kind` is its position in `JADES`. */
export const jadeOf = (kind: number, slot: number) => 26_000 + kind * 100 + slot;
/** The number of attributes that this jade gives; 0 for other items. */
export const entriesOf = (entry: number): number => JADES[Math.floor((entry - 26_000) / 100)]?.entries ?? 0;

/**
 * Draws different random attributes that help a job, with random levels. High levels are rare. Returns fewer than `count`
 * if there are no more.
 */
export function castEntries(count: number, ownJob: number, chance = Math.random): Melted[] {
  const free = ENTRIES.filter(({ job }) => !job || job === ownJob);
  return Array.from({ length: Math.min(count, free.length) }, () => {
    const [{ column, step }] = free.splice(Math.floor(chance() * free.length), 1);
    const level = Math.min(LOWEST + Math.floor(chance() ** 2 * HIGHEST), HIGHEST);
    return [numberOf(column), level, step * level];
  });
}

/** The price in gold for fusing a jade into a piece, and for taking it out again. */
export const fusionCost = (slot: number): number => 200 + 20 * slot;

/** The item that recasting takes. */
const RUNE = 26_900;

/**
 * The price for recasting a piece with `count` attributes: runes and gold. `locks` are the prices in ingots for keeping
 * one, two or three of the attributes.
 */
export const castingCost = (count: number): { need: Amount; gold: number; locks: readonly number[] } => ({
  need: [RUNE, count],
  gold: 100 * count,
  locks: [10, 30, 60].slice(0, count - 1),
});

// Fate items

/** Items that can be fused into the piece of one slot, and give it a special ability. */
export const fates: readonly {
  item: number;
  name: string;
  slot: number;
  icon: number;
  power: Gain;
  attr: Melted[];
}[] = [
  {
    item: 26_301,
    name: '命运·破军',
    slot: Slot.weapon,
    icon: 703,
    power: ['thunder', 800],
    attr: [
      [numberOf('crit'), 5, 600],
      [numberOf('critHurt'), 5, 1500],
      [numberOf('monsterDamageAdd'), 5, 500],
    ],
  },
  {
    item: 26_302,
    name: '命运·长生',
    slot: Slot.dress,
    icon: 704,
    power: ['mending', 200],
    attr: [
      [numberOf('hp'), 5, 800],
      [numberOf('minDefence'), 5, 15],
      [numberOf('maxDefence'), 5, 30],
    ],
  },
  {
    item: 26_307,
    name: '命运·鸿运',
    slot: Slot.ring,
    icon: 705,
    power: ['fortune', 1000],
    attr: [
      [numberOf('luck'), 5, 2],
      [numberOf('crit'), 5, 400],
    ],
  },
];

// Jewels

const JEWELS = [
  { column: 'maxAttack', name: '攻击宝石', step: 6, icon: 706 },
  { column: 'maxDefence', name: '防御宝石', step: 6, icon: 707 },
  { column: 'hp', name: '生命宝石', step: 80, icon: 708 },
  { column: 'crit', name: '暴击宝石', step: 80, icon: 709 },
  { column: 'critHurt', name: '暴伤宝石', step: 150, icon: 710 },
  { column: 'defenceIgnore', name: '穿透宝石', step: 60, icon: 711 },
];
const JEWEL_LEVELS = [1, 2, 3, 4, 5];
/** The `subtype` of jewels. */
const JEWEL = 30;
/** Pieces that can hold jewels. */
const POSITIONS = 9;
/** Holes for jewels in each piece. */
const HOLES = 4;
/** All jewels. `kind` is the kind of jewel, from 1. */
const jewels = JEWEL_LEVELS.flatMap((level) =>
  JEWELS.map(({ column, name, step, icon }, kind): Item & { kind: number } => ({
    ...thing(
      120_000 + (level - 1) * JEWELS.length + kind + 1,
      `${level}级${name}`,
      icon * 100 + level,
      level + 1,
      '收在宝石背包中，流光溢彩',
      {
        type: 2,
        subtype: JEWEL,
        pageLanguage: 1,
        itemlevel: level,
        [column]: step * level,
      },
    ),
    kind: kind + 1,
  })),
);

// Equipment souls

/** The number of the soul into which the page of ordinary equipment can be melted. */
export const SOUL = 9;
const soulStats: Stats = { hp: 1500, ...strikes(60, 120), ...guards(40, 80), crit: 300 };
const soulSpecial: readonly (readonly [string, number])[] = [['monsterDamageAdd', 800]];
/** The value that the soul adds to an attribute. */
export const soulBonus = (column: string): number =>
  (soulStats[column] ?? 0) + (soulSpecial.find(([name]) => name === column)?.[1] ?? 0);
/** The box that players get together with the soul. It contains the spirit equipment that they wear afterwards. */
export const SPIRIT_BOX = 10_204;
/** The looks of the weapon and of the dress. */
const LOOKS = [310_013, 1004];
const PICTURES = [118, 120, 731, 741, 742, 743, 733, 744, 745, 732];
/** The power of the set: more than 玄冥 and less than 紫霄, see `TIERS`. */
const SPIRIT_POWER = 6;
const spiritStats = (slot: number): Stats => {
  if (slot === Slot.weapon) return { ...strikes(40, 80), crit: 300 };
  if (slot === Slot.dress) return { hp: 260, ...strikes(4, 12), ...guards(18, 36) };
  return pieceStats(slot, SPIRIT_POWER);
};
const spiritGear = slots.map((slot) =>
  gear(
    22_700 + slot,
    `灵${pieceNames[slot] ?? SLOTS[slot - 1]}`,
    PICTURES[slot - 1],
    { slot, level: 20, quality: 5 },
    {
      displayId2: LOOKS[slot - 1] ?? 0,
      subtype: TIMELESS,
      advance: 4,
      ...spiritStats(slot),
    },
  ),
);

const FUSER = 12_021;
const FURNACE = 9;
const JEWEL_BAG = 62;
const INSURANCE = 515;
const FROM_LEVEL = 10;
/** The day of the server from which players can insure equipment. A new practice server begins on day 4. */
const INSURANCE_DAY = 5;
const LAST_DAY = 9999;

/** Fusing equipment with jades and fate items, jewels, and equipment souls. */
export const fusionTables: FeatureTables = {
  tables: {
    FusionEquip: tableOfRecords(slots.map((slot) => ({ slot, cost: fusionCost(slot) }))),
    FusionEquipEntry: tableOfRecords(
      ENTRIES.map(({ column, name }, i) => ({
        id: i + 1,
        type: numberOf(column),
        name,
        ratioType: isPercent(column) ? 1 : 0,
      })),
    ),
    FusionEquipWash: tableOfRecords(
      slots.flatMap((slot) =>
        JADES.map(({ entries }) => {
          const { need, gold, locks } = castingCost(entries);
          return {
            id: slot * 10 + entries,
            type: slot,
            grade: entries,
            normalWashNeed: need,
            coinNeed: gold,
            lockNeed: locks,
          };
        }),
      ),
    ),
    FateEquip: tableOfRecords(
      fates.map(({ item, power }, i) => ({
        id: i + 1,
        item,
        skillDes: powerText(power).replace(/\d+%/, '<font color="#5fd35f">$&</font>'),
      })),
    ),
    JewelType: tableOfRecords(jewels.map(({ entry, kind }) => ({ id: entry, jewelType: kind }))),
    SetJewel: tableOfRecords(
      Array.from({ length: POSITIONS * HOLES }, (_, i) => ({
        id: i + 1,
        positionId: Math.floor(i / HOLES) + 1,
        holeId: (i % HOLES) + 1,
        jewelType: (i % JEWELS.length) + 1,
      })),
    ),
    EquipSoul: table(`subtype special ${COLUMNS.join(' ')}`, [
      [SOUL, soulSpecial, ...COLUMNS.map((column) => soulStats[column] ?? 0)],
    ]),
  },
  items: [
    ...JADES.flatMap(({ name, quality, icon }, kind) =>
      slots.map((slot) =>
        thing(
          jadeOf(kind, slot),
          `${name}·${SLOTS[slot - 1]}`,
          icon * 100 + slot,
          quality,
          `在神炉中融入${SLOTS[slot - 1]}，使其获得玉中的属性`,
          {
            type: 2,
            inventorytype: slot,
            pageLanguage: 1,
          },
        ),
      ),
    ),
    ...fates.map(({ item, name, slot, icon }) =>
      thing(item, name, icon, 7, `使用后可融入${SLOTS[slot - 1]}`, {
        type: 2,
        subtype: 5,
        inventorytype: slot,
        pageLanguage: 1,
      }),
    ),
    thing(RUNE, '洗练符', 712, 4, '在神炉中洗练融合属性时消耗', spentIn(FURNACE, 4)),
    ...jewels.map(({ kind, ...item }) => item as Item),
    ...spiritGear,
    thing(SPIRIT_BOX, '灵装匣', 127, 5, '魂装融合后，由灵气凝成的一套装备', {
      subtype: Use.openBox,
    }),
  ],
  boxes: {
    [SPIRIT_BOX]: {
      text: '打开后可获得以下装备',
      rewards: spiritGear.map(({ entry }): Amount => [entry, 1]),
    },
  },
  forGold: [...slots.map((slot) => [jadeOf(0, slot), 300] as const), [RUNE, 80]],
  forIngots: [
    ...slots.map((slot) => [jadeOf(1, slot), 60] as const),
    ...fates.map(({ item }) => [item, 200, 1, 3] as const),
  ],
  openings: [
    opens(FURNACE, '融合', FROM_LEVEL, 4),
    { ...opens(INSURANCE, '装备保险', 1), openType: BY_DAY, needValue: [INSURANCE_DAY, LAST_DAY] },
  ],
  townspeople: [
    { id: FUSER, scene: TOWN, x: 95, y: 109, name: '融玉匠', look: 1780, window: FURNACE },
    { id: 12_022, scene: TOWN, x: 95, y: 113, name: '镖局掌柜', look: 1782, window: INSURANCE },
    { id: 12_023, scene: TOWN, x: 96, y: 117, name: '宝石保管人', look: 1779, window: JEWEL_BAG },
  ],
  sideTasks: [
    {
      state: 1610,
      name: '玉入兵刃',
      text: `在<font color='#5fd35f'>神炉</font>中把灵玉融入武器 <font color='#5fd35f'>{0}/{1}</font>`,
      goal: { kind: 'deed', deed: 'fuse', count: 1, opens: `${FURNACE}_4` },
      exp: 3000,
      rewards: [
        [RUNE, 5],
        [jadeOf(0, Slot.dress), 1],
      ],
      after: 210,
    },
  ],
  notices: {
    equipSoul_tips:
      '集齐全套{0}阶装备，可将其融为一魂，永久获得魂之属性。<br>装备将会消失，{0}阶及以下不能再穿',
    jewel_attr_job1: '攻击',
    jewel_attr_job2: '魔攻',
    jewel_attr_job3: '道术',
  },
};
