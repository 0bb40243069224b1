import { BossKind } from '../tables/bossKinds';
import type { FeatureTables } from '../tables/FeatureTables';
import {
  AMBER,
  COLD_IRON,
  COMPANION_ELIXIR,
  COMPANION_PILL,
  EXPERIENCE_PILL,
  FIRE_STONE,
  INVITATION,
  IRON,
  JADE,
  RUBY_RING,
} from '../tables/itemIds';
import { spentIn, thing } from '../tables/itemRows';
import { GOLD, INGOTS } from '../tables/money';
import { barIcon } from '../tables/openingRows';
import type { Amount, Creature } from '../tables/rows';
import { table, tableOfRecords } from '../tables/table';
import { priceOf } from '../tables/values';
import { lootOf, wild } from '../tables/wild';

const FOREST_MAP = 102;
const ARENA_MAP = 103;

/** The numbers of the servers that play together. This server is the first. */
export const servers = [1, 2, 3];

// The wilds: a map for automatic fights.

const HANG_UP_WINDOW = 461;
export const WILDS = 1101;
/** The item that a player needs to enter the wilds. */
export const WILDS_TICKET = 18_130;
/** How many seconds a player can stay there each day. */
export const WILDS_SECONDS = 10_800;
export const HERD = 3701;
export const BEAST_KING = 3702;
/** The deeds that the achievements of the wilds count: killed beasts, killed kings, or seconds in the wilds. */
export const Count = { kills: 1, kings: 2, seconds: 7 } as const;
/** The `achievementType` of achievements that players can get every day. */
const EVERY_DAY = 77_777;

/** Marks on the map: the king of the beasts (type 1), and good places for an automatic fight (type 2). */
export const wildsMarks = [
  { id: 1, type: 1, x: 60, y: 40 },
  { id: 2, type: 2, x: 50, y: 68 },
  { id: 3, type: 2, x: 43, y: 57 },
];

/** An achievement of the wilds. */
interface Deed {
  id: number;
  isDaily: boolean;
  /** The deed that is counted: a value of `Count`. */
  count: number;
  /** The number that the player needs. */
  times: number;
  text: string;
  reward: Amount;
}

const chain = (
  first: number,
  isDaily: boolean,
  count: number,
  tell: (times: number) => string,
  tiers: [number, Amount][],
) =>
  tiers.map(
    ([times, reward], i): Deed => ({ id: first + i, isDaily, count, times, text: tell(times), reward }),
  );

/** The achievements of the wilds. */
export const wildsDeeds: readonly Deed[] = [
  ...chain(1, false, Count.kills, (times) => `累计击杀${times}只洪荒凶兽`, [
    [10, [GOLD, 2000]],
    [100, [FIRE_STONE, 5]],
    [500, [IRON, 5]],
    [2000, [INGOTS, 200]],
  ]),
  ...chain(11, false, Count.kings, (times) => `累计击败洪荒兽王${times}次`, [
    [1, [IRON, 2]],
    [10, [COLD_IRON, 2]],
    [50, [INGOTS, 300]],
  ]),
  ...chain(21, true, Count.kills, (times) => `今日击杀${times}只洪荒凶兽`, [
    [5, [GOLD, 1000]],
    [30, [FIRE_STONE, 2]],
    [100, [JADE, 2]],
  ]),
  ...chain(
    81,
    true,
    Count.seconds,
    (times) => (times < 300 ? `今日挂机${times}秒` : `今日挂机${times / 60}分钟`),
    [
      [30, [GOLD, 800]],
      [600, [EXPERIENCE_PILL, 1]],
      [3600, [COMPANION_PILL, 2]],
    ],
  ),
];

// The demon god.

const GOD_WINDOW = 518;
const AUCTION_WINDOW = 514;
export const ABYSS = 650;
export const GOD = 37_000;
/** The minutes of every hour at which the demon god appears. */
const GOD_MINUTES = [0, 15, 30, 45];
/** Seconds from one appearance to the next. */
export const GOD_EVERY = 900;
/** Seconds after which he leaves, if nobody has killed him. */
export const GOD_STAYS = 600;
/** The reincarnation level that players need to fight him. */
export const GOD_TURN = 1;
/** A player gets a reward if his damage is at least this share of the highest damage, in percent. */
export const GOD_SHARE = 20;
/** The share of the auction's income that these players divide, in percent. */
export const SPOILS_SHARE = 10;
/** The rewards by the position in the damage ranking. */
export const godRewards: readonly Amount[] = Array.from({ length: 21 }, (_, i): Amount => {
  if (i === 0) return [INGOTS, 300];
  if (i < 3) return [INGOTS, 200 - i * 40];
  return i < 10 ? [COLD_IRON, 3] : [IRON, 2];
});

// The auction of the demon god's loot.

/** Times in seconds: before the auction begins, for the bids on one piece, and between two pieces. */
export const Auction = { opensIn: 8, piece: 40, pause: 8 } as const;
/** How many of the `pieces` are auctioned each time. */
export const PIECES_SOLD = 3;
/** The length of the whole auction. */
export const AUCTION_SECONDS = PIECES_SOLD * (Auction.piece + Auction.pause) + 20;
/** The lowest bid, as a share of what the piece is worth. */
const FIRST_BID = 0.6;
/** All pieces that the demon god can leave, with their lowest prices in ingots. */
export const pieces: readonly {
  item: readonly [id: number, count: number, bind: number];
  price: number;
}[] = (
  [
    [22_607, 1],
    [22_606, 1],
    [22_605, 1],
    [22_609, 1],
    [RUBY_RING, 1],
    [COMPANION_ELIXIR, 5],
    [COLD_IRON, 10],
    [INVITATION, 3],
    [AMBER, 5],
  ] as const
).map(([id, count]) => ({ item: [id, count, 0], price: priceOf([[id, count]], { share: FIRST_BID }) }));

const beast = wild(HERD, '洪荒凶兽', 2006, 24, 240, 8);
const king: Creature = {
  ...wild(BEAST_KING, '洪荒兽王', 2008, 40, 6800, 30),
  drops: [INGOTS, JADE, IRON, COLD_IRON],
  lord: { type: 1, bars: 4 },
};
const creatures: readonly Creature[] = [
  beast,
  king,
  {
    ...wild(GOD, '妖神·烛阴', 2007, 90, 90_000, 60),
    drops: [INGOTS, INGOTS, COLD_IRON],
    lord: { type: BossKind.super, bars: 20 },
  },
];

/** The times of day at which he appears, `shift` minutes later, as `hour,minute` in one text. */
const times = (shift: number): string =>
  Array.from({ length: 24 }, (_, hour) => GOD_MINUTES.map((minute) => `${hour},${minute + shift}`))
    .flat()
    .join(',');

/** The wilds and the demon god, which players of several servers share. */
export const crossTables: FeatureTables = {
  tables: {
    KuaFuNotice: table('id openDay startWeek startTime endTime icon sort turnLv mod', [
      [4, 1, [0, 1, 2, 3, 4, 5, 6], times(0), times(GOD_STAYS / 60), 'god', 1, GOD_TURN, 2007],
      [5, 1, [0, 1, 2, 3, 4, 5, 6], '0,0', '23,59', 'wilds', 2, 0, 2008],
    ]),
    CrossAuction: tableOfRecords(pieces.map(({ item, price }, i) => ({ id: i + 1, item, basePrice: price }))),
    CrossYaoRank: tableOfRecords(
      godRewards.map(([item, count], i) => ({ rank: i + 1, item: [item, count, 1] })),
    ),
    CrossYaoItem: table('id itemType itemWeight', [
      [1, 6, [[1, 100]]],
      [2, 7, [[6, 100]]],
      [3, 8, [[7, 100]]],
    ]),
    YaoItem: table('id itemWeight', [[1, [6, 7, 8]]]),
    KuaFuAFKAchievement: tableOfRecords(
      wildsDeeds.map(({ id, isDaily, count, times: needed, text, reward }, i) => ({
        id,
        achievementType: isDaily ? EVERY_DAY : 0,
        type: count,
        subType: i + 1,
        sort: isDaily ? 20 - count : 10 - count,
        times: needed,
        goodsAward: [reward],
        desc1: text,
      })),
    ),
    KuaFuAFKMonster: tableOfRecords(wildsMarks.map(({ id, x, y }) => ({ id, positionX: x, positionY: y }))),
  },
  items: [thing(WILDS_TICKET, '洪荒令', 6373, 4, '持此令可进入洪荒秘境一日', spentIn(HANG_UP_WINDOW))],
  forGold: [[WILDS_TICKET, 500]],
  rows: {
    assembly: [[7, '跨服战场', [WILDS, ABYSS]]],
    CommonParams: [
      [16, [SPOILS_SHARE], []],
      // The share for ordinary days, and the one for special days.
      [17, [GOD_SHARE], [10]],
      [22, [AUCTION_SECONDS], []],
      [24, [Auction.piece], []],
      // The items that players can win in the wilds.
      [31, lootOf(king, beast), []],
      // The special days of the demon god. There are none.
      [32, [], []],
    ],
    ChatOpen: [[6, 18, 1, 1, '级开放跨服聊天', 3, '秒后可再次发言']],
  },
  creatures,
  scenes: [
    {
      entry: WILDS,
      screenId: FOREST_MAP,
      areaName: '洪荒秘境',
      repopX: 64,
      repopY: 83,
      flags: 1,
      minLevelHeroic: 1,
      hangUp: 1,
      hangUpTime: 120,
      hangUpLsit: [[50, 68]],
    },
    {
      entry: ABYSS,
      screenId: ARENA_MAP,
      areaName: '妖神渊',
      repopX: 25,
      repopY: 42,
      flags: 1,
      minLevelHeroic: 1,
    },
  ],
  openings: [
    { ...barIcon(HANG_UP_WINDOW, '洪荒秘境', 15), key: 104, closeWin: 1 },
    { ...barIcon(GOD_WINDOW, '妖神'), openType: 15, needValue: [GOD_TURN, 1], row: 2 },
    { ...barIcon(AUCTION_WINDOW, '妖神拍卖'), row: 2 },
  ],
  notices: {
    error_2515_1: '妖神尚未降世',
    CrossYaoBoss_1:
      "降世：<font color='#f0c674'>{0}</font><br>参战：<font color='#5aa9ff'>{1}</font>，伤害达首名{3}%即可获得奖励",
    CrossYaoBoss_2: '今日妖神不会降世',
    CrossYaoBoss_3: '需要转生{0}转才可前往',
    CrossYaoBoss_4: '妖神尚未降世',
    CrossYaoBoss_5: '今日首场尚未开始',
    Auction_2: '出价过低',
    Auction_3: '确定离开妖神渊吗？',
    Auction_4: '拍卖已结束，{0}秒后返回雾岭城',
    Auction_6: "每次加价至少<font color='#f0c674'>{0}</font>元宝",
    Auction_7: "与当前竞价相差<font color='#{0}'>{1}</font>",
    Auction_8: "已获奖励<font color='#f0c674'>{0}</font>人",
    Auction_9: "我的伤害<font color='#{0}'>{1}</font>/{2}",
    Auction_10: "排名<font color='#f0c674'>{0}</font>",
    Auction_13: '妖神已被击败',
    Auction_14: '你已在妖神渊中',
    Auction_15: '拍卖所得的{0}由参战者均分，伤害达首名{1}者有份',
    flag_fight_exit_tips: '确定退出夺旗战吗？',
  },
};
