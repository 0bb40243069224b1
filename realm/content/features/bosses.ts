import { BossKind } from '../tables/bossKinds';
import type { FeatureTables } from '../tables/FeatureTables';
import { stanceIn } from '../tables/heights';
import {
  BONE_AXE,
  COLD_IRON,
  FIRE_STONE,
  FLAME_BLADE,
  GILDED_ARMOUR,
  IRON,
  JADE,
  LARGE_EXPERIENCE_PILL,
  LAVA_BLADE,
  RUBY_RING,
  SMALL_POTION,
  SWAN_SWORD,
} from '../tables/itemIds';
import { spentIn, thing } from '../tables/itemRows';
import { GOLD, INGOTS } from '../tables/money';
import { opens } from '../tables/openingRows';
import type { Amount, Creature } from '../tables/rows';
import { FOREST, TOWN } from '../tables/scenes';
import { table, tableOfRecords } from '../tables/table';

const ARENA = { screenId: 103, repopX: 25, repopY: 42, flags: 1 };

/** The dungeon in which each player fights his own boss. */
export const LAIR = 838;
/** The item that a player needs for a fight there. */
export const CHALLENGE = 14_101;
/** The item with which a player gets the reward without a fight, if he has beaten the boss before. */
export const SWEEP = 14_102;
/** How many of the second item this takes. */
export const SWEEP_COST = 2;

// Kinds of limits.
const LEVEL = 1;
const TURN = 2;

/** The kind of an own boss, by its place in the list and its limit. The first three are common bosses. */
function kindOf(place: number, [limit, value]: readonly [kind: number, value: number]): number {
  if (limit === TURN) return BossKind.turn + value;
  return place < 3 ? BossKind.common : BossKind.turn;
}

/** The own bosses: every player fights them alone. */
export const ownBosses: readonly {
  id: number;
  creature: Creature;
  /** The level or reincarnation level that the player needs. */
  limit: readonly [kind: number, value: number];
  /** The time for the fight. */
  seconds: number;
  rewards: readonly Amount[];
}[] = (
  [
    {
      entry: 2201,
      name: '独眼苍狼',
      look: 2008,
      level: 12,
      hp: 900,
      attack: 7,
      limit: [LEVEL, 5],
      rewards: [
        [GOLD, 800],
        [FIRE_STONE, 2],
        [BONE_AXE, 1],
        [SMALL_POTION, 5],
      ],
    },
    {
      entry: 2202,
      name: '荒原猪魁',
      look: 2006,
      level: 25,
      hp: 2600,
      attack: 14,
      limit: [LEVEL, 20],
      rewards: [
        [GOLD, 2000],
        [JADE, 2],
        [LAVA_BLADE, 1],
        [IRON, 2],
      ],
    },
    {
      entry: 2203,
      name: '碧潭蛇君',
      look: 2005,
      level: 42,
      hp: 6800,
      attack: 26,
      limit: [LEVEL, 40],
      rewards: [
        [GOLD, 4000],
        [IRON, 3],
        [SWAN_SWORD, 1],
        [GILDED_ARMOUR, 1],
      ],
    },
    {
      entry: 2204,
      name: '无名骸将',
      look: 2003,
      level: 62,
      hp: 14_000,
      attack: 40,
      limit: [LEVEL, 60],
      rewards: [
        [INGOTS, 60],
        [COLD_IRON, 2],
        [FLAME_BLADE, 1],
        [RUBY_RING, 1],
      ],
    },
    {
      entry: 2205,
      name: '山岳巨魔',
      look: 2004,
      level: 82,
      hp: 26_000,
      attack: 62,
      limit: [LEVEL, 80],
      rewards: [
        [INGOTS, 120],
        [COLD_IRON, 4],
        [IRON, 6],
        [LARGE_EXPERIENCE_PILL, 1],
      ],
    },
    {
      entry: 2206,
      name: '焚天残影',
      look: 2007,
      level: 95,
      hp: 42_000,
      attack: 84,
      limit: [TURN, 3],
      rewards: [
        [INGOTS, 260],
        [COLD_IRON, 8],
        [IRON, 10],
        [LARGE_EXPERIENCE_PILL, 3],
      ],
    },
  ] as const
).map(({ entry, name, look, level, hp, attack, limit, rewards }, i) => ({
  id: i + 1,
  creature: {
    entry,
    name,
    look,
    level,
    hp,
    attack,
    drops: [],
    lord: { type: kindOf(i, limit), bars: i + 1 },
  },
  limit,
  seconds: 180,
  rewards,
}));

/** The item that gives a player another entry to a world boss. */
export const WORLD_TOKEN = 14_103;
/** The entries that a player has each day. */
export const WORLD_ENTRIES = 3;
/** The price for a revival beside a world boss, in ingots. */
export const WORLD_REVIVAL = 20;
/** The state of the main task about a world boss. */
const TASK = 34;
/** The scene of this boss. */
const TASK_HALL = 842;

/** Jewels for attack and health, which bosses for reincarnated players give. */
const JEWELS: readonly Amount[] = [
  [120_001, 1],
  [120_003, 1],
  [120_009, 1],
];

/** The world bosses: all players fight them together. */
export const worldBosses: readonly {
  id: number;
  scene: number;
  /** The name of the scene. */
  hall: string;
  creature: Creature;
  /** The level that players need. */
  level: number;
  /** The reincarnation level that players need. */
  turn: number;
  /** The reward for the player who owns the boss. */
  forOwner: readonly Amount[];
  /** The reward for all other players who fight it. */
  forOthers: readonly Amount[];
}[] = (
  [
    {
      hall: '赤炎谷',
      name: '赤炎山君',
      look: 2008,
      grade: 38,
      hp: 18_000,
      attack: 16,
      level: 10,
      turn: 0,
      gold: 600,
    },
    {
      hall: '玄骨冢',
      name: '玄骨妖帅',
      look: 2003,
      grade: 58,
      hp: 52_000,
      attack: 40,
      level: 40,
      turn: 0,
      gold: 2400,
    },
    {
      hall: '焚天殿',
      name: '焚天魔尊',
      look: 2007,
      grade: 90,
      hp: 140_000,
      attack: 80,
      level: 70,
      turn: 2,
      gold: 8000,
    },
  ] as const
).map(({ hall, name, look, grade, hp, attack, level, turn, gold }, i) => ({
  id: i + 1,
  scene: 841 + i,
  hall,
  level,
  turn,
  creature: {
    entry: 2211 + i,
    name,
    look,
    level: grade,
    hp,
    attack,
    drops: [],
    isWild: true,
    lord: { type: BossKind.turn + turn, bars: 4 + i * 2 },
  },
  forOwner: [
    [GOLD, gold * 4],
    [INGOTS, 40 * (i + 1)],
    [20_005 + i, 1],
    [COLD_IRON, 2 + i * 2],
    [GILDED_ARMOUR, 1],
    ...(turn > 0 ? JEWELS : []),
  ],
  forOthers: [
    [GOLD, gold],
    [JADE, 1 + i],
  ],
}));

/** The home of the bosses: a dungeon with four bosses. */
export const HOME = 1001;
const HOME_WINDOW = 509;
/** The bosses that a player must kill on the same day before he can enter. */
export const HOME_KILLS = 3;
/** The reincarnation level that he needs. */
export const HOME_TURN = 0;
/** How often he can enter in a day. */
export const HOME_ENTRIES = 2;

/** The window of bosses. */
const BOSSES = 320;
/** Its page with the own bosses. */
const OWN = 2;

/** Additional drops of each of the four bosses: the last two drop a dress and a weapon for reincarnation level 3. */
const HEAVENLY = [[], [], [20_105], [20_008]];

/** The bosses in the home of the bosses. */
export const homeBosses: readonly { id: number; creature: Creature; x: number; y: number }[] = (
  [
    { name: '归巢狼尊', look: 2008, x: 14, y: 24 },
    { name: '归巢蛇君', look: 2005, x: 36, y: 24 },
    { name: '归巢骸王', look: 2003, x: 15, y: 38 },
    { name: '归巢巨魔', look: 2004, x: 35, y: 38 },
  ] as const
).map(({ name, look, x, y }, i) => ({
  id: i + 1,
  x,
  y,
  creature: {
    entry: 2221 + i,
    name,
    look,
    level: 40 + i * 4,
    hp: 5200 + i * 1400,
    attack: 20 + i * 4,
    drops: [GOLD, INGOTS, JADE, IRON + (i % 2), BONE_AXE + i, ...(HEAVENLY[i] ?? [])],
    lord: { type: 1, bars: 2 },
  },
}));

/** Own bosses, world bosses and the home of the bosses. */
export const bossTables: FeatureTables = {
  tables: {
    BossPerson: tableOfRecords(
      ownBosses.map(({ id, creature, limit: [limitType, limitValue], seconds, rewards }) => ({
        index: id,
        taskId: 0,
        limitType,
        limitValue,
        monsterName: creature.name,
        level: creature.level,
        mod: creature.look,
        bossFightXY: stanceIn(creature.look),
        countdown: seconds,
        itemCost: [CHALLENGE, 1],
        mopCost: [SWEEP, SWEEP_COST],
        dropShow: rewards,
      })),
    ),
    BossWorld: tableOfRecords(
      worldBosses.map(({ id, scene, level, turn, creature: { name, look, level: grade }, forOwner }) => ({
        index: id,
        mapId: scene,
        taskId: scene === TASK_HALL ? TASK : '',
        limitValue: level,
        limitValue1: turn,
        monsterName: name,
        grade,
        times: WORLD_ENTRIES,
        ownShow: forOwner,
        mod: look,
        bossFightXY: stanceIn(look),
      })),
    ),
    BossHome: tableOfRecords(homeBosses.map(({ id, x, y }) => ({ id, index: id, monX: x, monY: y }))),
    BossPersonGrow: table('id type way icon des', [
      [4, 2, [600, 0], ['furnace'], '曜霜套装'],
      [5, 2, [320, 1], ['boss'], '讨伐霜将'],
      [1, 1, [603, 0], ['furnace'], '强化装备'],
      [2, 1, [320, 0], ['boss'], '讨伐野外领主'],
      [3, 1, [623, 0], ['shop'], '商城选购'],
    ]),
  },
  items: [
    thing(CHALLENGE, '个人挑战令', 960, 3, '挑战个人领主时交出，一战一枚', spentIn(BOSSES, OWN)),
    thing(SWEEP, '扫荡令', 961, 4, '曾击败的个人领主，可凭此令快速通关', spentIn(BOSSES, OWN)),
    thing(WORLD_TOKEN, '世界领主令牌', 962, 5, '使用后可再次前往世界领主所在之地', { subtype: 1011 }),
  ],
  forGold: [
    [CHALLENGE, 300],
    [SWEEP, 500],
    [WORLD_TOKEN, 2000],
  ],
  scenes: [
    { entry: LAIR, areaName: '领主秘窟', ...ARENA },
    { entry: HOME, areaName: '领主之家', ...ARENA },
    ...worldBosses.map(({ scene, hall }) => ({ entry: scene, areaName: hall, ...ARENA })),
  ],
  creatures: [...ownBosses, ...worldBosses, ...homeBosses].map(({ creature }) => creature),
  rows: {
    assembly: [[4, '领主讨伐', [LAIR, HOME, ...worldBosses.map(({ scene }) => scene)]]],
    CommonParams: [
      // For this number of days after the server's start, the page of own bosses has another look.
      [82, [0], []],
      [98, [WORLD_TOKEN], []],
      [109, [WORLD_REVIVAL], []],
    ],
  },
  openings: [opens(HOME_WINDOW, '领主之家', 1), opens(333, '公会协助', 1), opens(355, '破除护盾', 40)],
  townspeople: [
    { id: 12_076, scene: TOWN, x: 76, y: 113, name: '守门老卒', look: 1782, window: HOME_WINDOW },
  ],
  sideTasks: [
    {
      state: 1640,
      name: '林缘悬赏',
      text: "击败悬赏的<font color='#5fd35f'>林缘狼群</font> <font color='#5fd35f'>{0}/{1}</font>",
      goal: { kind: 'kill', entries: [2010, 2011], count: 2, at: [FOREST, 32, 86] },
      exp: 12_000,
      rewards: [
        [CHALLENGE, 3],
        [WORLD_TOKEN, 1],
      ],
      after: 8,
      bounty: 1,
    },
  ],
  notices: {
    brokenTips1: "破除该护盾需要 <font color='#f0c674'>{0}阶</font> 曜霜套装",
    brokenTips2: '当前曜霜套装：{0}阶',
    color_tip: "<font color='{0}'>{1}</font>",
    kill_num: '已讨伐领主 {0}',
    copy_tip10: '剩余领主：{0}',
    copy_tip11: '尚有领主未被击败，离开后次数不予返还，确定离开吗？',
    bossHome_2133_1: '今日进入领主之家的次数已用完',
    bossHome_2133_2: '转生达到{0}转方可进入',
    bossHome_2133_3: '今日需先讨伐{0}位领主',
    bossfight_errTip1: "挑战该领主需要转生达到<font color='#ff5a42'>{0}</font>转",
    bossfight_errTip2: '当前转生：{0}转',
  },
};
