import type { FeatureTables } from '../tables/FeatureTables';
import {
  BANNER,
  COLD_IRON,
  COMPANION_POWDER,
  EXPERIENCE_PILL,
  FIRE_STONE,
  FORTUNE_STONE,
  IRON,
  LARGE_POTION,
  LEOPARD_SOUL,
  LUCKY_STONE,
  PET_FOOD,
  QINGLUAN_CONTRACT,
  SMALL_POTION,
  STARTER_BOX,
} from '../tables/itemIds';
import { barIcon } from '../tables/openingRows';
import type { Amount } from '../tables/rows';
import { tableOfRecords } from '../tables/table';

/** The rewards for signing in, for a week. They repeat until the end of the month, each week with larger numbers. */
const week: readonly Amount[] = [
  [SMALL_POTION, 5],
  [FIRE_STONE, 2],
  [LARGE_POTION, 5],
  [LUCKY_STONE, 10],
  [IRON, 5],
  [PET_FOOD, 3],
  [STARTER_BOX, 1],
];

const DAYS = 31;
/** The rewards for signing in, for every day of a month. */
export const signRewards: readonly Amount[] = Array.from({ length: DAYS }, (_, i) => {
  const [item, count] = week[i % week.length];
  return [item, count + Math.floor(i / week.length)] as const;
});

/** Chests for the number of days on which the player has signed in this month. */
export const signBoxes: readonly { days: number; rewards: readonly Amount[] }[] = [
  { days: 1, rewards: [[SMALL_POTION, 10]] },
  {
    days: 3,
    rewards: [
      [FIRE_STONE, 5],
      [COMPANION_POWDER, 5],
    ],
  },
  {
    days: 7,
    rewards: [
      [LUCKY_STONE, 20],
      [EXPERIENCE_PILL, 1],
    ],
  },
  {
    days: 14,
    rewards: [
      [LEOPARD_SOUL, 1],
      [IRON, 20],
    ],
  },
  {
    days: 21,
    rewards: [
      [FORTUNE_STONE, 5],
      [BANNER, 1],
    ],
  },
  {
    days: 28,
    rewards: [
      [QINGLUAN_CONTRACT, 1],
      [STARTER_BOX, 3],
      [COLD_IRON, 10],
    ],
  },
];

/** A gift for reaching a level. */
interface LevelGift {
  /** 0 for a level, 1 for a reincarnation level. */
  type: 0 | 1;
  need: number;
  rewards: readonly Amount[];
  /** The bit in the player's saved data that is set when he has claimed the gift. It must never change. */
  claim: number;
}

const firstTurnGift: LevelGift = {
  type: 1,
  need: 1,
  rewards: [
    [LEOPARD_SOUL, 1],
    [FORTUNE_STONE, 10],
  ],
  claim: 9,
};

/** All gifts for levels, in the order in which players reach them. */
export const levelGifts: readonly LevelGift[] = [1, 10, 20, 30, 40, 50, 60, 70, 80].flatMap((need, i) => [
  {
    type: 0,
    need,
    claim: i,
    rewards: [
      [SMALL_POTION, 10 + i * 5],
      [FIRE_STONE, 2 + i],
      ...(i > 1 ? [[LUCKY_STONE, i * 5] as const] : []),
    ],
  },
  ...(need === 10 ? [firstTurnGift] : []),
]);

/** Gifts for being online for some time on the same day. */
export const onlineGifts: readonly { seconds: number; rewards: readonly Amount[] }[] = [
  { seconds: 60, rewards: [[SMALL_POTION, 5]] },
  {
    seconds: 600,
    rewards: [
      [LARGE_POTION, 5],
      [FIRE_STONE, 1],
    ],
  },
  {
    seconds: 1800,
    rewards: [
      [COMPANION_POWDER, 5],
      [LUCKY_STONE, 5],
    ],
  },
  {
    seconds: 3600,
    rewards: [
      [IRON, 5],
      [PET_FOOD, 2],
    ],
  },
  {
    seconds: 7200,
    rewards: [
      [STARTER_BOX, 1],
      [FORTUNE_STONE, 1],
    ],
  },
];

/** The gifts for the first seven days on which a player logs in. */
export const dayRewards: readonly Amount[] = [
  [SMALL_POTION, 20],
  [FIRE_STONE, 10],
  [LUCKY_STONE, 30],
  [LEOPARD_SOUL, 1],
  [COLD_IRON, 10],
  [FORTUNE_STONE, 10],
  [QINGLUAN_CONTRACT, 1],
];

/** Rewards for signing in, for levels, and for time online. */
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
