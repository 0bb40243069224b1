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

/** The window of daily activities. */
const DAILY = 605;
/** The list of activities that the server offers. */
const LIST = 56;
/** The window that announces activities of several servers. */
const PREVIEW = 513;
const EVERY_DAY = [0, 1, 2, 3, 4, 5, 6];
const FOREST_MAP = 102;
const ARENA_MAP = 103;
const SPRING_MAP = 104;
const SPRING = 59;

/** The scenes of the activities, by the route that the client takes there. */
export const grounds: Readonly<Record<number, readonly number[]>> = {
  101: [461, 462, 463],
  106: [SPRING],
  113: [51],
  115: [60],
  118: PEERLESS,
};

/** The gift for players who stay in the hot spring until the end. */
export const springGift: readonly Amount[] = [
  [TONIC, 5],
  [SMALL_POTION, 5],
];

/** The kinds of activities, without their times. */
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
/** The six activities of an hour, in their order. The hot spring comes twice. */
const HOUR = [...kinds, kinds[1]];

/** Minutes from the beginning of one activity to that of the next. */
const EVERY = 10;
/** Minutes that an activity lasts. */
const LASTS = 8;
/** Minutes of a day. */
const DAY = 1440;
/**
 * Weekdays of the activities that aren't held every day, by the minute of the day: the last chasm (23:00) and the last
 * valley (23:30).
 */
const LAST_ROUNDS: Readonly<Record<number, readonly number[]>> = { 1380: [2, 4, 6], 1410: [1, 3, 5] };
/** The hour and the minute of the hour, from a minute of the day. */
const clock = (minute: number) => [Math.floor(minute / 60), minute % 60] as const;

/** Ids from 100 to 129 are reserved for the first activity of each kind. */
const FIRST_RESERVED = 100;
const RESERVED = 30;

/**
 * The id of the activity at this position of the day. The first activity of each kind has the id by which the client
 * knows it. All ids are below 256.
 */
function idOf(position: number): number {
  if (position < kinds.length) return kinds[position].id ?? kinds[position].route;
  return position < FIRST_RESERVED ? position : position + RESERVED;
}

/** All activities of a day. */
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

/**
 * Places in the part of the forest map where the monsters of the activities live. An automatic fight goes to one of them if
 * it sees no monster. From these places together, the player sees that whole part.
 */
const HERD_PLACES = [
  [50, 70],
  [68, 70],
  [50, 88],
  [68, 88],
];

const wild = (entry: number, name: string, look: number, level: number, hp: number, attack: number) => ({
  entry,
  name,
  look,
  level,
  hp,
  attack,
  isWild: true,
});

/** A box from the valley of treasure. It opens automatically when the activity ends. */
const RAID_BOX = 10_148;
/** The tickets for the second and the third layer of the chasm. */
export const TICKETS = [18_121, 18_122] as const;
/** How many tickets a player needs for a layer. */
export const TICKETS_EACH = 3;

/** The pigs on the pasture. */
export const pig: Creature = {
  entry: 2135,
  name: '金毛灵猪',
  look: 2006,
  level: 10,
  hp: 240,
  attack: 0,
  drops: Array(12).fill(1019000),
};
/** The boss that appears when all pigs are dead. */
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

/** Cells of the hot spring at which players get several times as much experience. */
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
/** The effects that mark these cells, by the factor. */
export const SOURCES: Readonly<Record<number, number>> = { 5: 806, 3: 807, 2: 808 };
/** The looks of bathing players: men, then women. */
export const BATHING = [1007, 1017] as const;

/** Cells with steam. */
const STEAM = [
  [16, 34],
  [22, 25],
  [30, 26],
  [35, 33],
  [22, 39],
  [29, 39],
];

/** The monsters of each scene, and how many there are. */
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

/** The activities that are held every hour, and the calendar that lists them. */
export const dayTables: FeatureTables = {
  activities: rounds,
  openings: [
    barIcon(DAILY, '日常', 3, 5),
    // The calendar opens at the level that the activities need.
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
    { ...scene(462, '深渊二层', FOREST_MAP, 64, 83), hangUpLsit: HERD_PLACES },
    scene(463, '深渊三层', ARENA_MAP, 25, 42),
    scene(SPRING, '灵泉', SPRING_MAP, 25, 43),
    { ...scene(51, '藏宝谷', FOREST_MAP, 64, 83), hangUpLsit: HERD_PLACES },
    { ...scene(60, '灵猪牧场', FOREST_MAP, 64, 83), hangUpLsit: HERD_PLACES },
  ],
  rows: {
    // Announcements of later activities of several servers.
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
