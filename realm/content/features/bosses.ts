import { BossKind } from '../tables/bossKinds';
import type { FeatureTables } from '../tables/FeatureTables';
import { stanceIn } from '../tables/heights';
import { spentIn, thing } from '../tables/itemRows';
import { opens } from '../tables/openingRows';
import type { Amount, Creature } from '../tables/rows';
import { FOREST, TOWN } from '../tables/scenes';
import { table, tableOfRecords } from '../tables/table';

const ARENA = { screenId: 103, repopX: 25, repopY: 42, flags: 1 };

/** Where everybody fights alone. */
export const LAIR = 838;
/** What a fight there costs, and what doing without one costs besides. */
export const CHALLENGE = 14_101;
export const SWEEP = 14_102;
export const SWEEP_COST = 2;
const LEVEL = 1;
const TURN = 2;

/** The kind of a boss whom everybody fights alone. The first three are common bosses. */
function kindOf(place: number, [limit, value]: readonly [kind: number, value: number]): number {
  if (limit === TURN) return BossKind.turn + value;
  return place < 3 ? BossKind.common : BossKind.turn;
}

/** Bosses whom everybody fights alone: what they ask for, and what they always bring. */
export const ownBosses: readonly {
  id: number;
  creature: Creature;
  limit: readonly [kind: number, value: number];
  seconds: number;
  rewards: readonly Amount[];
}[] = (
  [
    [2201, '独眼苍狼', 2008, 12, 900, 7, [LEVEL, 5], [1019000, 800], [12001, 2], [20_004, 1], [10038, 5]],
    [2202, '荒原猪魁', 2006, 25, 2600, 14, [LEVEL, 20], [1019000, 2000], [12002, 2], [20_005, 1], [15200, 2]],
    [
      2203,
      '碧潭蛇君',
      2005,
      42,
      6800,
      26,
      [LEVEL, 40],
      [1019000, 4000],
      [15200, 3],
      [20_006, 1],
      [20_104, 1],
    ],
    [
      2204,
      '无名骸将',
      2003,
      62,
      14_000,
      40,
      [LEVEL, 60],
      [1019095, 60],
      [15201, 2],
      [20_007, 1],
      [20_301, 1],
    ],
    [2205, '山岳巨魔', 2004, 82, 26_000, 62, [LEVEL, 80], [1019095, 120], [15201, 4], [15200, 6], [10033, 1]],
    [2206, '焚天残影', 2007, 95, 42_000, 84, [TURN, 3], [1019095, 260], [15201, 8], [15200, 10], [10033, 3]],
  ] as const
).map(([entry, name, look, level, hp, attack, limit, ...rewards], i) => ({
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

/** Brings back an entry to a world boss. */
export const WORLD_TOKEN = 14_103;
export const WORLD_ENTRIES = 3;
/** Ingots for coming to life on the spot beside a world boss. */
export const WORLD_REVIVAL = 20;
/** The state of the main task that is about one of these bosses, and where he lives. */
const TASK = 34;
const TASK_HALL = 842;

/** Jewels for attack and for life that bosses leave to players who have turned. */
const JEWELS: readonly Amount[] = [
  [120_001, 1],
  [120_003, 1],
  [120_009, 1],
];

/** Bosses whom all fight together: what they ask for, and what their owner and the others get. */
export const worldBosses: readonly {
  id: number;
  scene: number;
  hall: string;
  creature: Creature;
  level: number;
  turn: number;
  forOwner: readonly Amount[];
  forOthers: readonly Amount[];
}[] = (
  [
    ['赤炎谷', '赤炎山君', 2008, 38, 18_000, 16, 10, 0, 600],
    ['玄骨冢', '玄骨妖帅', 2003, 58, 52_000, 40, 40, 0, 2400],
    ['焚天殿', '焚天魔尊', 2007, 90, 140_000, 80, 70, 2, 8000],
  ] as const
).map(([hall, name, look, grade, hp, attack, level, turn, gold], i) => ({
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
    [1019000, gold * 4],
    [1019095, 40 * (i + 1)],
    [20_005 + i, 1],
    [15_201, 2 + i * 2],
    [20_104, 1],
    ...(turn > 0 ? JEWELS : []),
  ],
  forOthers: [
    [1019000, gold],
    [12_002, 1 + i],
  ],
}));

/** Where bosses live together, and what it takes to be let in. */
export const HOME = 1001;
const HOME_WINDOW = 509;
/** The hall of bosses, and its page of those whom everybody fights alone. */
const BOSSES = 320;
const OWN = 2;
export const HOME_KILLS = 3;
export const HOME_TURN = 0;
export const HOME_ENTRIES = 2;

/** The dress and the weapon for who has turned three times, with the mightiest two. */
const HEAVENLY = [[], [], [20_105], [20_008]];

export const homeBosses: readonly { id: number; creature: Creature; x: number; y: number }[] = (
  [
    ['归巢狼尊', 2008, 14, 24],
    ['归巢蛇君', 2005, 36, 24],
    ['归巢骸王', 2003, 15, 38],
    ['归巢巨魔', 2004, 35, 38],
  ] as const
).map(([name, look, x, y], i) => ({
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
    drops: [1019000, 1019095, 12_002, 15_200 + (i % 2), 20_004 + i, ...(HEAVENLY[i] ?? [])],
    lord: { type: 1, bars: 2 },
  },
}));

/** Bosses that stand in halls of their own. */
export const bossTables: FeatureTables = {
  tables: {
    BossPerson: table(
      'index taskId limitType limitValue monsterName level mod bossFightXY countdown itemCost mopCost dropShow',
      ownBosses.map(({ id, creature: { name, level, look }, limit, seconds, rewards }) => [
        ...[id, 0, ...limit, name, level, look, stanceIn(look)],
        ...[seconds, [CHALLENGE, 1], [SWEEP, SWEEP_COST], rewards],
      ]),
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
