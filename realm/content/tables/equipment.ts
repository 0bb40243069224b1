import {
  BONE_AXE,
  FLAME_BLADE,
  GILDED_ARMOUR,
  IRON_HELMET,
  LAVA_BLADE,
  LEATHER_BOOTS,
  RUBY_RING,
  SWAN_SWORD,
} from './itemIds';
import type { Cell } from './table';

/** The slots of ordinary equipment, which are its values of `inventorytype`. */
export const Slot = {
  weapon: 1,
  dress: 2,
  helmet: 3,
  necklace: 4,
  bracelet: 5,
  gauntlet: 6,
  ring: 7,
  fingerRing: 8,
  belt: 9,
  boots: 10,
  medal: 11,
} as const;

/** Attributes by their columns. A range such as the attack has a column for its minimum and one for its maximum. */
export type Stats = Record<string, number>;

/** The row of a piece of equipment in the table of items. */
export interface Gear {
  [column: string]: Cell | undefined;
  entry: number;
  name1: string;
  displayId: number;
  quality: number;
}

/** Complete sets up to this grade can be melted into an equipment soul. */
export const MELTING_STAGE = 3;

// Subtypes of equipment.
/** Pieces of the sets that can be melted into an equipment soul. */
const ORDINARY = 9;
/** Pieces that can't be melted. They can hold a fate item instead. */
export const TIMELESS = 0;
const ACCESSORY = 7;

const range = (name: string, from: number, to: number): Stats => ({
  [`min${name}`]: from,
  [`max${name}`]: to,
});

/** The same attack for all three jobs. Every piece needs some, because the client compares pieces by the job's attack. */
export const strikes = (from: number, to: number): Stats => ({
  ...range('Attack', from, to),
  ...range('MagicAttack', from, to),
  ...range('Tao', from, to),
});

/** The same defence against physical and magical damage. */
export const guards = (from: number, to: number): Stats => ({
  ...range('Defence', from, to),
  ...range('MagicDefence', from, to),
});

/** The sets of equipment. `power` multiplies the attributes of the pieces; `turn` is the reincarnation level they need. */
export const TIERS = [
  { name: '青铜', level: 1, quality: 1, power: 1, turn: 0 },
  { name: '精铁', level: 10, quality: 2, power: 2.2, turn: 0 },
  { name: '玄冥', level: 20, quality: 3, power: 4, turn: 0 },
  { name: '紫霄', level: 35, quality: 4, power: 7, turn: 1 },
  { name: '赤焰', level: 50, quality: 5, power: 11, turn: 2 },
  { name: '天神', level: 80, quality: 6, power: 17, turn: 3 },
] as const;

/** The grade of a piece that players can wear from this level on. */
const stageAt = (level: number): number => TIERS.filter((tier) => tier.level <= level).length;

/** Makes the row of a piece. Without a `job` all jobs can wear it. `stats` contains the attributes and other columns. */
export const gear = (
  entry: number,
  name1: string,
  displayId: number,
  { slot, job = 0, level, quality }: { slot: number; job?: number; level: number; quality: number },
  stats: Partial<Gear>,
): Gear => ({
  entry,
  name1,
  displayId,
  quality,
  type: 1,
  subtype: slot < Slot.medal && stageAt(level) <= MELTING_STAGE ? ORDINARY : TIMELESS,
  inventorytype: slot,
  allowableclass: job,
  requiredlevel: level,
  itemlevel: level,
  advance: stageAt(level),
  displayId2: slot === Slot.weapon || slot === Slot.dress ? displayId : 0,
  isStrengthen: 1,
  ...stats,
});

/** The columns of a piece that players can wear from a reincarnation level on. Such pieces belong to a suit. */
const forTurn = (turn: number): Partial<Gear> => ({
  spquiredlevel: turn,
  level: turn,
  flags: turn > 0 ? 2 : 0,
});

/** The pieces that every set has, by their slots: the name, the picture, and the attributes for the power of the set. */
const PIECES: Record<number, { name: string; icon: number; stats: (power: number) => Stats }> = {
  [Slot.helmet]: {
    name: '战盔',
    icon: 31,
    stats: (by) => ({ ...strikes(0, by), ...guards(1 * by, 3 * by), hp: 12 * by }),
  },
  [Slot.necklace]: {
    name: '项链',
    icon: 41,
    stats: (by) => ({ ...strikes(1 * by, 4 * by), luck: by > 6 ? 1 : 0 }),
  },
  [Slot.bracelet]: {
    name: '手镯',
    icon: 42,
    stats: (by) => ({ ...strikes(0, 2 * by), ...guards(1 * by, 2 * by) }),
  },
  [Slot.gauntlet]: {
    name: '护手',
    icon: 43,
    stats: (by) => ({ ...strikes(0, by), ...guards(1 * by, 2 * by), crit: 20 * by }),
  },
  [Slot.ring]: { name: '戒指', icon: 33, stats: (by) => ({ ...strikes(1 * by, 3 * by), crit: 30 * by }) },
  [Slot.fingerRing]: {
    name: '指环',
    icon: 44,
    stats: (by) => ({ ...strikes(1 * by, 3 * by), critHurt: 50 * by }),
  },
  [Slot.belt]: {
    name: '腰带',
    icon: 45,
    stats: (by) => ({ ...strikes(0, by), ...guards(1 * by, 2 * by), hp: 20 * by }),
  },
  [Slot.boots]: {
    name: '战靴',
    icon: 32,
    stats: (by) => ({ ...strikes(0, by), ...guards(0, 2 * by), hp: 10 * by }),
  },
};

export const pieceNames = Object.fromEntries(Object.entries(PIECES).map(([slot, { name }]) => [slot, name]));

const rounded = (stats: Stats): Stats =>
  Object.fromEntries(Object.entries(stats).map(([name, value]) => [name, Math.round(value)]));

/** The attributes of the piece for a slot in a set of this power. */
export const pieceStats = (slot: number, power: number): Stats => rounded(PIECES[slot].stats(power));

/** The special attributes of the two strongest sets. */
const special = (quality: number): Stats => (quality >= 5 ? { monsterDamageAdd: quality * 50 } : {});

/** The position in `TIERS` of the first set for a reincarnation level; -1 if there is none. */
export const tierOf = (turn: number): number => TIERS.findIndex((tier) => tier.turn === turn);

/** The picture of a piece in the colours of its set. */
export const tierIcon = (tier: number, icon: number): number => (tier + 1) * 100 + icon;
/** The id of a set's piece for a slot. `tier` is the position of the set in `TIERS`. */
export const tierEntry = (tier: number, slot: number): number => 22_000 + (tier + 1) * 100 + slot;

const sets = TIERS.flatMap(({ name, level, quality, power, turn }, tier) =>
  Object.entries(PIECES).map(([slot, piece]) =>
    gear(
      tierEntry(tier, Number(slot)),
      `${name}${piece.name}`,
      tierIcon(tier, piece.icon),
      { slot: Number(slot), level, quality },
      {
        ...pieceStats(Number(slot), power),
        ...special(quality),
        ...forTurn(turn),
      },
    ),
  ),
);

/** The accessories, by their slots. Their attributes grow with the grade. */
const ACCESSORIES: Record<number, { name: string; icon: number; stats: (stage: number) => Stats }> = {
  22: {
    name: '斗笠',
    icon: 51,
    stats: (stage) => ({ hp: 60 * stage, ...strikes(0, stage), ...guards(2 * stage, 4 * stage) }),
  },
  23: {
    name: '盾牌',
    icon: 52,
    stats: (stage) => ({ ...strikes(0, stage), ...guards(4 * stage, 9 * stage) }),
  },
  24: { name: '灵镜', icon: 53, stats: (stage) => ({ ...strikes(2 * stage, 5 * stage), crit: 60 * stage }) },
  25: { name: '玉佩', icon: 54, stats: (stage) => ({ hp: 120 * stage, ...strikes(0, stage), luck: 1 }) },
  26: {
    name: '斩杀令',
    icon: 55,
    stats: (stage) => ({ ...strikes(0, 2 * stage), critHurt: 200 * stage, zhansha: 100 * stage }),
  },
  27: { name: '神石', icon: 56, stats: (stage) => ({ ...strikes(3 * stage, 8 * stage), hp: 50 * stage }) },
};
/** Pairs of slots whose accessories are a suit. The first pair is suit type 1. */
export const accessorySuits = [
  [22, 23],
  [24, 25],
] as const;

/** The names of the three grades of accessories. */
const STAGE_NAMES = ['', '灵木', '寒玉', '龙纹'];

const accessories = [1, 2, 3].flatMap((stage) =>
  Object.entries(ACCESSORIES).map(([slot, { name, icon, stats }]) =>
    gear(
      23_000 + stage * 100 + Number(slot),
      `${STAGE_NAMES[stage]}${name}`,
      (stage - 1) * 100 + icon,
      { slot: Number(slot), level: stage * 10, quality: stage + 2 },
      {
        ...stats(stage),
        subtype: ACCESSORY,
        advance: stage,
        suitType: accessorySuits.findIndex((pair) => pair.some((other) => other === Number(slot))) + 1,
        isStrengthen: 0,
      },
    ),
  ),
);

/** The attributes that a suit of accessories or pearls gives, by its grade. */
export const suitStats = (grade: number): Stats => ({ ...strikes(10 * grade, 25 * grade), hp: 200 * grade });
const SUIT_COLUMNS = Object.keys(suitStats(1));
/**
 * The attributes that each bonus of a set gives. A player who puts on a piece of the next set loses a bonus of the old
 * one. The new piece must be worth more than this loss, so the bonuses are small.
 */
export const setBonus = (turn: number): Stats => ({ ...strikes(2 * turn, 3 + 3 * turn), hp: 100 * turn });
/** The attacks of warriors, mages and taoists. */
const STRIKES = ['Attack', 'MagicAttack', 'Tao'];
/** Whether the column is the minimum or maximum of another job's attack. */
const isForeign = (column: string, job: number): boolean =>
  STRIKES.some((name, i) => i !== job - 1 && column.slice(3) === name);

/** The reincarnation levels whose sets are suits. */
export const SUIT_TURNS = TIERS.map(({ turn }) => turn).filter((turn) => turn > 0);
/** The numbers of pairs of pieces that give a bonus. A set has four pairs, without the weapon and the dress. */
export const SUIT_PAIRS = [2, 3, 4];
/** The id of the row with the bonus for these pairs. */
export const suitKey = (turn: number, job: number, pairs: number): number => turn * 100 + job * 10 + pairs;

/** The tables of the bonuses that suits give. */
export const suits = {
  /** Bonuses of the sets, by the reincarnation level, the job and the number of pairs. */
  turn: {
    columns: `id career reincarnation suitCpNum ${SUIT_COLUMNS.join(' ')}`,
    rows: SUIT_TURNS.flatMap((turn) =>
      [1, 2, 3].flatMap((job) =>
        SUIT_PAIRS.map((pairs) => [
          suitKey(turn, job, pairs),
          job,
          turn,
          pairs,
          ...Object.entries(setBonus(turn)).map(([name, value]) => (isForeign(name, job) ? 0 : value)),
        ]),
      ),
    ),
  },
  /** Bonuses of the accessories, by the type of the suit and the grade. */
  accessory: {
    columns: `id suitType suitAdvance ${SUIT_COLUMNS.join(' ')}`,
    rows: [1, 2].flatMap((type) =>
      [1, 2, 3].map((stage) => [type * 10 + stage, type, stage, ...Object.values(suitStats(stage))]),
    ),
  },
};

/** Simple pieces that belong to no set. Beginners find them and buy them. */
export const plainGear: readonly Gear[] = [
  gear(
    IRON_HELMET,
    '铁盔',
    31,
    { slot: Slot.helmet, level: 1, quality: 2 },
    { ...strikes(0, 1), ...guards(1, 2), hp: 8 },
  ),
  gear(RUBY_RING, '红玉戒指', 33, { slot: Slot.ring, level: 10, quality: 4 }, { ...strikes(3, 8), crit: 90 }),
  gear(LEATHER_BOOTS, '皮靴', 32, { slot: Slot.boots, level: 1, quality: 1 }, { maxDefence: 2 }),
];

/** Weapons and dresses. Players see them on their figures. */
const worn: readonly Gear[] = [
  gear(20001, '新手长剑', 310011, { slot: Slot.weapon, job: 1, level: 1, quality: 1 }, range('Attack', 4, 9)),
  gear(
    20002,
    '桃木法杖',
    310012,
    { slot: Slot.weapon, job: 2, level: 1, quality: 1 },
    range('MagicAttack', 4, 9),
  ),
  gear(20003, '青玉剑', 310013, { slot: Slot.weapon, job: 3, level: 1, quality: 2 }, range('Tao', 4, 9)),
  gear(
    BONE_AXE,
    '碎骨战斧',
    310014,
    { slot: Slot.weapon, level: 15, quality: 3 },
    { ...strikes(12, 24), crit: 100 },
  ),
  gear(
    LAVA_BLADE,
    '熔岩大刀',
    310015,
    { slot: Slot.weapon, level: 30, quality: 5 },
    { ...strikes(30, 62), crit: 250 },
  ),
  gear(
    SWAN_SWORD,
    '惊鸿',
    115,
    { slot: Slot.weapon, level: 40, quality: 6 },
    {
      displayId2: 310_013,
      subtype: TIMELESS,
      ...strikes(44, 90),
      crit: 400,
      attackSpeed: 500,
      monsterDamageAdd: 300,
      description: '剑出如惊鸿照影，见者只觉寒光一闪。',
    },
  ),
  gear(
    FLAME_BLADE,
    '焚天',
    116,
    { slot: Slot.weapon, level: 50, quality: 7 },
    {
      displayId2: 310_015,
      subtype: TIMELESS,
      ...strikes(60, 130),
      crit: 600,
      critHurt: 1500,
      monsterDamageAdd: 800,
      equipDes: '刀身封着一缕不灭的天火',
      description: '上古凶兵，持之者心神常为烈焰所扰。',
    },
  ),
  gear(
    20008,
    '天神之怒',
    117,
    { slot: Slot.weapon, level: 80, quality: 6 },
    {
      displayId2: 310_013,
      ...strikes(110, 210),
      crit: 800,
      critHurt: 1500,
      monsterDamageAdd: 800,
      ...forTurn(3),
    },
  ),
  gear(
    20101,
    '赤甲',
    1001,
    { slot: Slot.dress, job: 1, level: 1, quality: 2 },
    { hp: 40, ...strikes(0, 1), ...guards(3, 6) },
  ),
  gear(
    20102,
    '蓝袍',
    1002,
    { slot: Slot.dress, job: 2, level: 1, quality: 2 },
    { hp: 20, ...strikes(0, 1), ...guards(1, 3) },
  ),
  gear(
    20103,
    '道袍',
    1003,
    { slot: Slot.dress, job: 3, level: 1, quality: 2 },
    { hp: 30, ...strikes(0, 1), ...guards(2, 4) },
  ),
  gear(
    GILDED_ARMOUR,
    '鎏金战甲',
    1004,
    { slot: Slot.dress, level: 30, quality: 5 },
    {
      hp: 200,
      ...strikes(2, 8),
      ...guards(15, 30),
    },
  ),
  gear(
    20105,
    '天神战甲',
    119,
    { slot: Slot.dress, level: 80, quality: 6 },
    {
      displayId2: 1004,
      hp: 600,
      ...strikes(8, 24),
      ...guards(40, 80),
      ...forTurn(3),
    },
  ),
];

/** The 25 levels of the medal: five metals with five steps each. Every level is an item, whose tip describes it. */
export const medals = ['铜', '银', '金', '玉', '龙'].flatMap((metal, tier) =>
  ['一', '二', '三', '四', '五'].map((step, i) => {
    const level = tier * 5 + i + 1;
    return gear(
      24_000 + level,
      `${metal}勋章${step}`,
      6100 + level,
      { slot: Slot.medal, level: 10 + level * 3, quality: tier + 2 },
      {
        ...guards(level, level * 2),
        monsterDamageDec: level * 50,
        isStrengthen: 0,
      },
    );
  }),
);

// Subtypes of mounts and of their equipment.
const MOUNT = 5;
const MOUNT_GEAR = 6;
/** The mounts. `speeds` is how much faster they are in peace and in a fight, in ten-thousandths. */
export const mounts = [
  { id: 25_001, name: '踏云', look: 2101, icon: 64, level: 20, quality: 4, speeds: [3000, 500] },
  { id: 25_002, name: '御剑', look: 2102, icon: 65, level: 40, quality: 6, speeds: [5000, 1000] },
] as const;
/** The equipment of mounts: two grades for each of four slots. */
export const mountGear = ['灵缰', '云鞍', '金镫', '护铃'].flatMap((name, i) =>
  [1, 2].map((step) => ({ id: 25_000 + (18 + i) * 10 + step, name, slot: 18 + i, step })),
);
const riding = [
  ...mounts.map(({ id, name, icon, level, quality, speeds }) =>
    gear(
      id,
      name,
      icon,
      { slot: 17, level, quality },
      {
        subtype: MOUNT,
        isStrengthen: 0,
        hp: level * 20,
        speedAdd: speeds[0],
        ...strikes(level / 4, level / 2),
      },
    ),
  ),
  ...mountGear.map(({ id, name, slot, step }) =>
    gear(
      id,
      `${step > 1 ? '流光' : ''}${name}`,
      (step - 1) * 100 + 48 + slot,
      { slot, level: 20 * step, quality: 2 + step },
      {
        subtype: MOUNT_GEAR,
        isStrengthen: 0,
        hp: 60 * step,
        ...guards(2 * step, 5 * step),
      },
    ),
  ),
];

/** All equipment except `plainGear` and the pieces of the features. */
export const equipment: readonly Gear[] = [...worn, ...sets, ...accessories, ...medals, ...riding];
