import type { FeatureTables } from '../tables/FeatureTables';
import { barIcon } from '../tables/openingRows';
import type { Amount } from '../tables/rows';
import { tableOfRecords } from '../tables/table';

/** Rewards of a week's sign-ins; they come again until the month is full. */
const week: readonly Amount[] = [
  [10038, 5],
  [12001, 2],
  [10039, 5],
  [14008, 10],
  [15200, 5],
  [13002, 3],
  [10202, 1],
];

const DAYS = 31;
export const signRewards: readonly Amount[] = Array.from({ length: DAYS }, (_, i) => {
  const [item, count] = week[i % week.length];
  return [item, count + Math.floor(i / week.length)] as const;
});

/** Chests for days signed in a month. */
export const signBoxes: readonly { days: number; rewards: readonly Amount[] }[] = [
  { days: 1, rewards: [[10038, 10]] },
  {
    days: 3,
    rewards: [
      [12001, 5],
      [13021, 5],
    ],
  },
  {
    days: 7,
    rewards: [
      [14008, 20],
      [10301, 1],
    ],
  },
  {
    days: 14,
    rewards: [
      [13003, 1],
      [15200, 20],
    ],
  },
  {
    days: 21,
    rewards: [
      [14002, 5],
      [13025, 1],
    ],
  },
  {
    days: 28,
    rewards: [
      [13026, 1],
      [10202, 3],
      [15201, 10],
    ],
  },
];

interface LevelGift {
  type: 0 | 1;
  need: number;
  rewards: readonly Amount[];
  /** The bit by which roles remember that they had it, wherever it stands in the list. */
  claim: number;
}

const firstTurnGift: LevelGift = {
  type: 1,
  need: 1,
  rewards: [
    [13003, 1],
    [14002, 10],
  ],
  claim: 9,
};

/** Gifts for a level (0) or a turn (1), in the order in which players come to them. */
export const levelGifts: readonly LevelGift[] = [1, 10, 20, 30, 40, 50, 60, 70, 80].flatMap((need, i) => [
  {
    type: 0,
    need,
    claim: i,
    rewards: [[10038, 10 + i * 5], [12001, 2 + i], ...(i > 1 ? [[14008, i * 5] as const] : [])],
  },
  ...(need === 10 ? [firstTurnGift] : []),
]);

/** Gifts for seconds online on one day. */
export const onlineGifts: readonly { seconds: number; rewards: readonly Amount[] }[] = [
  { seconds: 60, rewards: [[10038, 5]] },
  {
    seconds: 600,
    rewards: [
      [10039, 5],
      [12001, 1],
    ],
  },
  {
    seconds: 1800,
    rewards: [
      [13021, 5],
      [14008, 5],
    ],
  },
  {
    seconds: 3600,
    rewards: [
      [15200, 5],
      [13002, 2],
    ],
  },
  {
    seconds: 7200,
    rewards: [
      [10202, 1],
      [14002, 1],
    ],
  },
];

/** One for each of the first seven days. */
export const dayRewards: readonly Amount[] = [
  [10038, 20],
  [12001, 10],
  [14008, 30],
  [13003, 1],
  [15201, 10],
  [14002, 10],
  [13026, 1],
];

export const welfareTables: FeatureTables = {
  tables: {
    Sign: tableOfRecords(
      signRewards.map(([item, count], i) => ({ key: i + 1, itemId: item, itemNum: count })),
    ),
    LoginReward: tableOfRecords(
      dayRewards.map(([item, count], i) => ({ id: i + 1, sort: [item, count, 1] })),
    ),
    LevelGift: tableOfRecords(
      levelGifts.map(({ type, need, rewards }, i) => ({
        index: i + 1,
        type,
        conditon: need,
        rewardList: rewards,
      })),
    ),
  },
  openings: [
    { ...barIcon(326, '福利', 1, 1), eff: 1 },
    { ...barIcon(319, '七日登录', 1, 2), hshow: 0, sysType: 7 },
  ],
};
