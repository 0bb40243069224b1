import type { FeatureTables } from '../tables/FeatureTables';
import {
  CHOICE_BOX,
  COLD_IRON,
  FIRE_STONE,
  FORTUNE_STONE,
  IRON,
  JADE,
  LARGE_POTION,
  LEOPARD_SOUL,
  LUCKY_STONE,
  MANA_POTION,
  PET_FOOD,
  QINGLUAN_CONTRACT,
  SMALL_POTION,
  STAR_SOUL,
  STARTER_BOX,
} from '../tables/itemIds';
import { GOLD, INGOTS } from '../tables/money';
import { barIcon } from '../tables/openingRows';
import type { Amount } from '../tables/rows';
import { table, tableOfRecords } from '../tables/table';
import { warSouls } from './souls';

/** An investment: the player pays once, and gets a reward at each step that he reaches later. */
interface Investment {
  type: number;
  name: string;
  cost: number;
  /** The last day of the server on which players can buy it. */
  until: number;
  /** Where players make progress: a window, its page, and the page within that. */
  place: readonly [window: number, tab: number, within: number];
  /** The levels or days for which there are rewards. */
  steps: readonly number[];
}

/** The last day of offers that never end, counted from the start of the server. */
const LAST_DAY = 9999;
const GROWTH = 347;
const BRANDED = 600;
const SOUL_STEPS = [0, 1, 3, 5, 8, 12, 16, 20];
/** An investment in a war soul. `type` is the number of the soul. */
const fund = (type: number, cost: number): Investment => ({
  type,
  name: warSouls[type - 1].name,
  cost,
  until: LAST_DAY,
  place: [GROWTH, 2, type - 1],
  steps: SOUL_STEPS,
});

/** All investments: first those in war souls, then the others. */
export const investments: readonly Investment[] = [
  fund(1, 300),
  fund(2, 500),
  fund(3, 800),
  { type: 12, name: '登录投资', cost: 300, until: 30, place: [326, 0, 0], steps: [1, 2, 3, 5, 7, 10, 14] },
  { type: 13, name: '转生投资', cost: 800, until: 30, place: [622, 0, 0], steps: [1, 2, 3, 4, 5, 6] },
  { type: 11, name: '神器投资', cost: 500, until: 30, place: [GROWTH, 1, 0], steps: [1, 3, 6, 10, 20, 40] },
  { type: 14, name: '四象投资', cost: 600, until: 30, place: [BRANDED, 2, 0], steps: [1, 2, 4, 8, 16, 32] },
];

/** The rewards of all investments, step by step. Together they are worth several times the price. */
export const returns = investments.flatMap(({ type, cost, steps }) =>
  steps.map((level, i) => ({
    id: type * 100 + i + 1,
    type,
    level,
    rewards: [
      [INGOTS, Math.round(cost * (0.3 + i * 0.1))],
      [i % 2 ? FORTUNE_STONE : COLD_IRON, 2 + i],
    ] as readonly Amount[],
  })),
);

/** A gift pack that is on sale during the first days. */
interface Pack {
  id: number;
  name: string;
  /** The item whose picture is shown. */
  shown: number;
  contents: readonly Amount[];
  /** How many a player can buy; 0 for any number. */
  limit: number;
  cost: number;
  /** Whether the price is in gold and not in ingots. */
  forGold: boolean;
}

/** The id of the sale of gift packs in `CommercialActivity`. */
const GIFTS = 1001;
export const packs: readonly Pack[] = [
  {
    id: 1,
    name: '新手补给',
    shown: CHOICE_BOX,
    limit: 3,
    cost: 500,
    forGold: true,
    contents: [
      [LARGE_POTION, 20],
      [FIRE_STONE, 5],
    ],
  },
  {
    id: 2,
    name: '强化礼包',
    shown: JADE,
    limit: 2,
    cost: 60,
    forGold: false,
    contents: [
      [FIRE_STONE, 10],
      [JADE, 2],
      [LUCKY_STONE, 20],
    ],
  },
  {
    id: 3,
    name: '幻神礼包',
    shown: QINGLUAN_CONTRACT,
    limit: 1,
    cost: 200,
    forGold: false,
    contents: [
      [QINGLUAN_CONTRACT, 1],
      [STAR_SOUL, 20],
    ],
  },
  {
    id: 4,
    name: '宠物礼包',
    shown: LEOPARD_SOUL,
    limit: 1,
    cost: 120,
    forGold: false,
    contents: [
      [LEOPARD_SOUL, 1],
      [PET_FOOD, 20],
    ],
  },
  {
    id: 5,
    name: '药剂箱',
    shown: STARTER_BOX,
    limit: 0,
    cost: 20,
    forGold: false,
    contents: [
      [SMALL_POTION, 20],
      [LARGE_POTION, 20],
      [MANA_POTION, 10],
    ],
  },
];

/** A reward for recharging. */
export interface Tier {
  id: number;
  /** The ingots that the player must recharge. */
  ingots: number;
  rewards: readonly Amount[];
}

const tiers = (amounts: readonly number[]): Tier[] =>
  amounts.map((ingots, i) => ({
    id: i + 1,
    ingots,
    rewards: [
      [INGOTS, Math.round(ingots / 10)],
      [[LUCKY_STONE, FIRE_STONE, IRON, FORTUNE_STONE, LEOPARD_SOUL, QINGLUAN_CONTRACT][i % 6], 5 + i],
      [JADE, i + 1],
    ],
  }));

/** Rewards for recharging on the same day. */
export const daily = tiers([600, 3000, 9800, 19_800, 32_800, 64_800]);
/** Rewards for recharging within the same seven days. */
export const rounds = tiers([3000, 9800, 32_800, 64_800, 128_800]);

/** Rewards for the number of days on which the player has recharged. */
export const rechargeDays: readonly { id: number; day: number; reward: Amount }[] = [
  { id: 1, day: 1, reward: [FORTUNE_STONE, 5] },
  { id: 2, day: 3, reward: [LEOPARD_SOUL, 2] },
  { id: 3, day: 5, reward: [COLD_IRON, 20] },
  { id: 4, day: 7, reward: [QINGLUAN_CONTRACT, 1] },
  { id: 5, day: 10, reward: [INGOTS, 888] },
  { id: 6, day: 15, reward: [QINGLUAN_CONTRACT, 3] },
];

/** The number that a race compares: the player's level, the level of his souls, or the strengthening levels of his equipment. */
export const Race = { level: 1, soul: 3, strengthened: 11 } as const;

/** A reward of a race, for the first players who reach a level. */
interface RaceStep {
  id: number;
  /** The id of the race in `CommercialActivity`. */
  activity: number;
  /** A value of `Race`. */
  measure: number;
  /** The level that a player must reach. */
  needed: number;
  /** How many players get the reward. */
  quota: number;
  text: string;
  rewards: readonly Amount[];
}

// Ids of the races in `CommercialActivity`.
const LEVELS = 3001;
const STRENGTH = 3012;

/** The rewards of a race, one for each step. */
const raceTo = (activity: number, measure: number, text: string, steps: readonly number[]): RaceStep[] =>
  steps.map((needed, i) => ({
    id: (activity % 100) * 10 + i,
    activity,
    measure,
    needed,
    text,
    quota: [200, 100, 60, 30, 10, 3][i],
    rewards: [
      [INGOTS, 50 * (i + 1)],
      [[LARGE_POTION, FIRE_STONE, LUCKY_STONE, COLD_IRON, FORTUNE_STONE, QINGLUAN_CONTRACT][i], 5 + i],
    ],
  }));

/** The rewards of all races. */
export const raceSteps: readonly RaceStep[] = [
  ...raceTo(LEVELS, Race.level, '等级达到%u级', [10, 20, 35, 50, 70, 90]),
  ...raceTo(STRENGTH, Race.strengthened, '强化总等级达到%u级', [5, 15, 30, 50, 80, 120]),
];

/** Rankings that give rewards after their last day. Players need at least the value `least`. */
export const rankings = [
  {
    type: 1,
    name: '等级榜',
    lastDay: 7,
    least: 10,
    text: '角色等级：%u级',
    about: '先比转生，再比等级，活动结束时名列前茅者将获丰厚奖励',
  },
  {
    type: 19,
    name: '幻神榜',
    lastDay: 10,
    least: 100,
    text: '幻神战力：%u',
    about: '全服幻神战力竞榜，幻神越强排名越高',
  },
] as const;

/** The reward for a place in a ranking: 0 to 2 for the first three players, 3 for the seven players behind them. */
export const prize = (place: number): readonly Amount[] => [
  [INGOTS, [2000, 1200, 800, 300][place]],
  [QINGLUAN_CONTRACT, [5, 3, 2, 1][place]],
  [FORTUNE_STONE, [50, 30, 20, 10][place]],
];

/** A shake of the gold tree. */
interface Shake {
  id: number;
  gold: number;
  /** The price in ingots. */
  price: number;
  /** 2 if the shake gives double gold, otherwise 1. */
  times: number;
}

/** The shakes that a player has in a day. The first two are free, and every fifth gives double gold. */
export const shakes: readonly Shake[] = Array.from({ length: 15 }, (_, i) => {
  const times = (i + 1) % 5 === 0 ? 2 : 1;
  return { id: i + 1, gold: (2000 + i * 400) * times, price: i < 2 ? 0 : 25 + i * 10, times };
});

/** When an activity is held: always from a day on, once for some days, or again and again. */
const TimeType = { from: 0, once: 1, again: 3 } as const;
const { from, once, again } = TimeType;
const icon = { ...barIcon(46, '开服活动', 4, 1), eff: 1, row: 2 };
const ICON = icon.key;

/** Activities of a new server: investments, gift packs, races, rankings and rewards for recharging. */
export const openServerTables: FeatureTables = {
  tables: {
    InvestCost: table(
      'id type name cost limit mid subType tab',
      investments.map(({ type, name, cost, until, place }) => [type, type, name, cost, until, ...place]),
    ),
    SystemInvest: tableOfRecords(
      returns.map(({ id, type, level, rewards }) => ({ id, type, level, reward: rewards })),
    ),
    FabaoGift: tableOfRecords(
      packs.map(({ id, name, shown, contents, limit, cost, forGold }) => ({
        id,
        activityId: GIFTS,
        name,
        reward: [[shown, 1], ...contents],
        limit,
        cost,
        costType: forGold ? 1 : 2,
      })),
    ),
    DailyRecharge: tableOfRecords(
      daily.map(({ id, ingots, rewards }) => ({
        id,
        day: [1, LAST_DAY],
        rmb: ingots,
        items: rewards,
        posterPic: `poster_${((id - 1) % 3) + 1}`,
        greaPic: `tier_${id}`,
      })),
    ),
    DailySumRecharge: tableOfRecords(
      rechargeDays.map(({ id, day, reward }) => ({ id, day, items: [reward] })),
    ),
    CycleRecharge: tableOfRecords(
      rounds.map(({ id, ingots, rewards }) => ({
        id,
        rmb: ingots,
        title: '',
        msg: '',
        activityId: 2020,
        items: rewards,
      })),
    ),
    LevelRank: tableOfRecords(
      raceSteps.map(({ id, activity, measure, needed, quota, text, rewards }) => ({
        id,
        activityId: activity,
        type: measure,
        num: needed,
        quota,
        awardText: text,
        reward: rewards,
      })),
    ),
    KaiFuCompetitionRank: tableOfRecords(
      rankings.flatMap(({ type, about, text, least }) =>
        [0, 1, 2, 3].map((place) => ({
          id: type * 10 + place,
          type,
          instructions: about,
          awardText: text,
          num: least,
          reward: prize(place),
        })),
      ),
    ),
    GoldTree: tableOfRecords(
      shakes.map(({ id, gold, price, times }) => ({ id, reward: gold, vocin: price, exploderate: times })),
    ),
  },
  openings: [icon],
  sales: [
    ...packs.map(({ contents, cost, forGold }) => ({
      goods: contents,
      price: [[forGold ? GOLD : INGOTS, cost] as const],
    })),
    ...shakes.map(({ gold, price }) => ({
      goods: [[GOLD, gold] as const],
      price: [[INGOTS, price] as const],
    })),
  ],
  rows: {
    SystemUpgrade: [[13, '冲级奖励', 'operate,46', []]],
    CommercialActivity: [
      [GIFTS, 1, '开服礼包', 2, once, [1], 14, ICON, []],
      [2001, 2, '战魂基金', 3, from, [1], 0, ICON, []],
      [LEVELS, 3, '冲级竞赛', 1, once, [1], 7, ICON, []],
      [STRENGTH, 12, '强化竞赛', 5, once, [1], 10, ICON, []],
      [2004, 4, '每日充值', 4, from, [1], 0, ICON, []],
      [2006, 6, rankings[0].name, 6, once, [1], rankings[0].lastDay, ICON, []],
      [2011, 11, rankings[1].name, 7, once, [1], rankings[1].lastDay, ICON, []],
      [2020, 20, '循环充值', 8, again, [1, 6], 7, ICON, []],
      [2021, 21, '摇钱树', 9, from, [1], 0, ICON, []],
    ],
  },
};
