import { BossKind } from '../tables/bossKinds';
import type { FeatureTables } from '../tables/FeatureTables';
import {
  COLD_IRON,
  FIRE_STONE,
  GILDED_ARMOUR,
  IRON,
  JADE,
  SMALL_POTION,
  SWAN_SWORD,
  TONIC,
} from '../tables/itemIds';
import { spentIn, thing, Use } from '../tables/itemRows';
import { GOLD, INGOTS } from '../tables/money';
import { barIcon, opens } from '../tables/openingRows';
import type { Activity, Amount, Creature, Scene } from '../tables/rows';
import { TOWN } from '../tables/scenes';
import { FLOOR_HERD, floors, PEERLESS } from './peerless';

/** The daily window, and the list of what the server offers. */
const DAILY = 605;
const LIST = 56;
const PREVIEW = 513;
const EVERY_DAY = [0, 1, 2, 3, 4, 5, 6];
const FOREST_MAP = 102;
const ARENA_MAP = 103;
const SPRING_MAP = 104;
const SPRING = 59;

/** Scenes of the activities, by the route that leads there. */
export const grounds: Readonly<Record<number, readonly number[]>> = {
  101: [461, 462, 463],
  106: [SPRING],
  113: [51],
  115: [60],
  118: PEERLESS,
};

/** What the spring leaves to who bathes to the end. */
export const springGift: readonly Amount[] = [
  [TONIC, 5],
  [SMALL_POTION, 5],
];

const kinds: readonly (Omit<Activity, 'id' | 'time'> & { id?: number; route: number })[] = [
  {
    route: 101,
    name: '深渊裂隙',
    pic: 'chasm',
    level: 10,
    scene: 461,
    cell: [25, 34],
    text: '地底裂隙通往三层深渊，越往下妖物越凶，所藏也越丰。每往下一层需要三张深渊入场券，第三层有深渊之主坐镇。',
    notice: '深渊裂隙已经开启，勇士们，前去一探究竟！',
    rewards: [
      [GOLD, 2000],
      [FIRE_STONE, 2],
      [IRON, 1],
    ],
  },
  {
    route: 106,
    name: '灵泉沐浴',
    pic: 'spring',
    level: 10,
    scene: SPRING,
    cell: [25, 38],
    text: '城外灵泉涌出，泡在泉中即可不断获得经验。站上泉眼，所得成倍。泡到泉水退去，另有灵药相赠。',
    notice: '灵泉涌出，快来沐浴，静坐也能增长修为！',
    rewards: springGift,
  },
  {
    route: 115,
    name: '灵猪献瑞',
    pic: 'pigs',
    level: 10,
    scene: 60,
    cell: [54, 72],
    text: '金毛灵猪成群下山，击败它们可得大量金币。灵猪散尽之时，火羽灵狐便会现身。',
    notice: '金毛灵猪下山了，错过要等下一回！',
    rewards: [
      [GOLD, 5000],
      [INGOTS, 10],
    ],
  },
  {
    id: 112,
    route: 113,
    name: '藏宝谷',
    pic: 'valley',
    level: 10,
    scene: 51,
    cell: [54, 72],
    text: '谷中迷雾弥漫，人与妖皆不露真名。前人遗宝由青蛇守护，击败它们，宝物归你所有。',
    notice: '藏宝谷的迷雾已经散开，寻宝正当其时！',
    rewards: [
      [INGOTS, 20],
      [JADE, 1],
      [GILDED_ARMOUR, 1],
    ],
  },
  {
    route: 118,
    name: '无双塔',
    pic: 'tower',
    level: 10,
    scene: PEERLESS[0],
    cell: [25, 34],
    text: '十层高塔，层层皆有强敌。每层击败六名守卫即可登上更高一层，登得越高，离开时所得越多。',
    notice: '无双塔门已开，谁能登临绝顶？',
    rewards: [
      [GILDED_ARMOUR, 1],
      [GOLD, 8500],
      [FIRE_STONE, 5],
    ],
  },
];
/** What takes place in each tenth minute of an hour. */
const HOUR = [...kinds, kinds[1]];

/** One of them begins every ten minutes, and lasts for eight. */
const EVERY = 10;
const LASTS = 8;
const DAY = 1440;
/** Rounds that aren't held every day, by the minute of the day: the chasm at 23:00, and the valley at 23:30. */
const LAST_ROUNDS: Readonly<Record<number, readonly number[]>> = { 1380: [2, 4, 6], 1410: [1, 3, 5] };
const clock = (minute: number) => [Math.floor(minute / 60), minute % 60] as const;

/**
 * The first round of a day has the number by which others know the activity. Numbers go up to 255, and those from 100
 * to 129 are such.
 */
const idOf = (i: number) => (i < kinds.length ? (kinds[i].id ?? kinds[i].route) : i < 100 ? i : i + 30);
const rounds = Array.from({ length: DAY / EVERY }, (_, i): Activity => {
  const kind = HOUR[i % HOUR.length];
  const weekdays = LAST_ROUNDS[i * EVERY];
  return { ...kind, id: idOf(i), weekdays, time: [...clock(i * EVERY), ...clock(i * EVERY + LASTS)] };
});

const scene = (entry: number, areaName: string, screenId: number, repopX: number, repopY: number): Scene => ({
  entry,
  areaName,
  screenId,
  repopX,
  repopY,
  pkMode: [0],
  level: 1,
});

const wild = (entry: number, name: string, look: number, level: number, hp: number, attack: number) => ({
  entry,
  name,
  look,
  level,
  hp,
  attack,
  isWild: true,
});

/** Opens by itself when the raid is over. */
const RAID_BOX = 10_148;
/** Three of them lead from a layer of the chasm to the next. */
export const TICKETS = [18_121, 18_122] as const;
export const TICKETS_EACH = 3;

/** What runs about the pasture, and what comes when all have fallen. */
export const pig: Creature = {
  entry: 2135,
  name: '金毛灵猪',
  look: 2006,
  level: 10,
  hp: 240,
  attack: 0,
  drops: Array(12).fill(1019000),
};
export const firefox: Creature = {
  entry: 2136,
  name: '火羽灵狐',
  look: 2201,
  level: 20,
  hp: 3600,
  attack: 0,
  drops: [...Array(10).fill(1019095), JADE, GILDED_ARMOUR],
  lord: { type: BossKind.activity, bars: 3 },
};

/** Where the spring gives more, and how much. */
export const springs: readonly (readonly [x: number, y: number, times: number])[] = [
  [22, 36, 5],
  [28, 36, 5],
  [20, 33, 3],
  [31, 34, 3],
  [25, 35, 3],
  [18, 30, 2],
  [33, 31, 2],
  [26, 27, 2],
];
/** What shows them, by how much they give. */
export const SOURCES: Readonly<Record<number, number>> = { 5: 806, 3: 807, 2: 808 };
/** Who bathes wears this: men, and women. */
export const BATHING = [1007, 1017] as const;

const STEAM = [
  [16, 34],
  [22, 25],
  [30, 26],
  [35, 33],
  [22, 39],
  [29, 39],
];

/** Who waits in each scene, and how many. */
export const herds: Readonly<Record<number, readonly (readonly [creature: Creature, count: number])[]>> = {
  461: [[{ ...wild(2131, '深渊骸卒', 2003, 20, 260, 8), drops: [GOLD, TICKETS[0], FIRE_STONE] }, 16]],
  462: [[{ ...wild(2132, '深渊巨魔', 2004, 32, 900, 16), drops: [GOLD, TICKETS[1], JADE, IRON] }, 16]],
  463: [
    [
      {
        ...wild(2133, '深渊之主', 2007, 45, 9000, 36),
        drops: [INGOTS, INGOTS, INGOTS, COLD_IRON, SWAN_SWORD, GILDED_ARMOUR],
        lord: { type: BossKind.activity, bars: 5 },
      },
      1,
    ],
  ],
  51: [[{ ...wild(2134, '守宝青蛇', 2005, 22, 320, 9), drops: [GOLD, INGOTS, RAID_BOX, GILDED_ARMOUR] }, 22]],
  60: [[pig, 14]],
  ...Object.fromEntries(PEERLESS.map((floor, i) => [floor, [[floors[i], FLOOR_HERD] as const]])),
};

/** The calendar of the day, with what takes place again and again. */
export const dayTables: FeatureTables = {
  activities: rounds,
  openings: [
    barIcon(DAILY, '日常', 3, 5),
    // With the level that activities ask for: it announces nothing that a newcomer can't join.
    opens(DAILY, '活动日历', 10, 3),
    opens(LIST, '每日活动', 1),
    barIcon(PREVIEW, '跨服预告', 12, 60),
  ],
  townspeople: [{ id: 12_049, scene: TOWN, x: 84, y: 103, name: '活动使者', look: 1781, window: LIST }],
  notices: {
    activity_tips: '活动尚未开启',
    activity_tips1: '需要达到{0}转{1}级',
    activity_tips2: '需要达到{0}转',
    activity_tips3: '需要达到{0}级',
    activity_tips4: '活动今日已结束',
    activity_tips5: '每周{0}开启',
  },
  creatures: [firefox, ...Object.values(herds).flatMap((herd) => herd.map(([creature]) => creature))],
  boxes: {
    [RAID_BOX]: {
      text: '打开后可获得以下物品',
      rewards: [
        [GOLD, 600],
        [JADE, 1],
      ],
    },
  },
  items: [
    thing(RAID_BOX, '谷中宝匣', 126, 4, '藏宝谷的遗宝，活动结束时自动打开', {
      subtype: Use.openBox,
    }),
    thing(TICKETS[0], '深渊二层入场券', 128, 3, '三张可从深渊一层前往二层', spentIn(LIST)),
    thing(TICKETS[1], '深渊三层入场券', 129, 4, '三张可从深渊二层前往三层', spentIn(LIST)),
  ],
  scenes: [
    scene(461, '深渊一层', ARENA_MAP, 25, 42),
    scene(462, '深渊二层', FOREST_MAP, 64, 83),
    scene(463, '深渊三层', ARENA_MAP, 25, 42),
    scene(SPRING, '灵泉', SPRING_MAP, 25, 43),
    scene(51, '藏宝谷', FOREST_MAP, 64, 83),
    scene(60, '灵猪牧场', FOREST_MAP, 64, 83),
  ],
  rows: {
    // What servers will play together later.
    KuaFuNotice: [
      [1, 8, EVERY_DAY, '20,0', '21,0', 'flags', 1, 0, 0],
      [2, 12, EVERY_DAY, '20,0', '21,0', 'arena', 2, 0, 0],
      [3, 15, [6], '20,0', '21,0', 'siege', 3, 0, 0],
    ],
    SceneEffect: [
      ...springs.map(([x, y, times], i) => [591 + i, SOURCES[times], x, y, SPRING, times]),
      ...STEAM.map(([x, y], i) => [581 + i, 805, x, y, SPRING, 0]),
    ],
    PlayerPanelTrans: [
      [101, 33, 461, [[25, 42]], 0],
      [102, 194, SPRING, [[25, 43]], 0],
      [103, 192, 60, [[64, 83]], 0],
      [104, 32, 51, [[64, 83]], 0],
      [105, 77, 462, [[64, 83]], 0],
      [106, 78, 463, [[25, 42]], 0],
    ],
  },
};
