import { equipment, plainGear } from '../tables/equipment';
import type { FeatureTables } from '../tables/FeatureTables';
import {
  AMETHYST,
  BONE_AXE,
  COLD_IRON,
  FLAME_BLADE,
  GILDED_ARMOUR,
  IRON,
  IRON_HELMET,
  JADE,
  LAVA_BLADE,
  LEATHER_BOOTS,
  SWAN_SWORD,
} from '../tables/itemIds';
import { GOLD, INGOTS } from '../tables/money';
import { barIcon, opens } from '../tables/openingRows';
import type { Amount } from '../tables/rows';
import { table, tableOfRecords } from '../tables/table';

const WINDOW = 614;

/** How many bosses a player must kill for the reward of the day. */
export const HUNTS_A_DAY = 5;
/** The reward of the day. */
export const dayReward: readonly Amount[] = [
  [GOLD, 5000],
  [INGOTS, 30],
  [JADE, 2],
];

/** The bounties: groups of bosses. A player who has killed all bosses of a group gets its rewards once. */
export const huntGroups: readonly {
  type: number;
  name: string;
  level: number;
  bosses: readonly number[];
  rewards: readonly Amount[];
}[] = [
  {
    type: 1,
    name: '林缘狼群',
    level: 1,
    bosses: [2010, 2011],
    rewards: [
      [INGOTS, 50],
      [JADE, 5],
      [IRON, 5],
    ],
  },
  {
    type: 2,
    name: '密林凶兽',
    level: 1,
    bosses: [2012, 2013],
    rewards: [
      [INGOTS, 80],
      [JADE, 8],
      [IRON, 8],
    ],
  },
  {
    type: 3,
    name: '荒冢骸王',
    level: 20,
    bosses: [2014, 2015, 2007],
    rewards: [
      [INGOTS, 150],
      [AMETHYST, 3],
      [COLD_IRON, 5],
    ],
  },
  {
    type: 4,
    name: '四方霜将',
    level: 30,
    bosses: [2021, 2022, 2023, 2024],
    rewards: [
      [INGOTS, 300],
      [AMETHYST, 6],
      [COLD_IRON, 10],
    ],
  },
];

/** The event of first drops: the first players to whom a boss drops one of these pieces get gold. `quota` is how many. */
export const firstDrops: readonly { id: number; equip: number; quota: number; gold: number }[] = [
  [BONE_AXE, 999, 3000],
  [LAVA_BLADE, 50, 8000],
  [GILDED_ARMOUR, 30, 12_000],
  [20_008, 1, 99_000],
  [SWAN_SWORD, 10, 20_000],
  [FLAME_BLADE, 3, 50_000],
  [IRON_HELMET, 999, 3000],
  [LEATHER_BOOTS, 999, 3000],
  // The pieces of the set 赤焰.
  ...Array.from({ length: 8 }, (_, i) => [22_503 + i, 20, 30_000]),
].map(([equip, quota, gold], i) => ({ id: i + 1, equip, quota, gold }));

const nameOf = (id: number) => [...plainGear, ...equipment].find(({ entry }) => entry === id)?.name1 ?? '';

/** Bounties for bosses, and the event of first drops. */
export const huntTables: FeatureTables = {
  tables: {
    BossNormal: table('id number normalRewards', [[1, HUNTS_A_DAY, dayReward]]),
    BossRewardView: tableOfRecords(
      huntGroups.map(({ type, name, level, bosses, rewards }) => ({
        type,
        sort: type,
        name,
        bossReincarnation: 0,
        levelLimit: level,
        creatureIds: bosses,
        firstRewards: rewards,
      })),
    ),
    FirstEquip: tableOfRecords(
      firstDrops.map(({ id, equip, quota, gold }) => ({
        id,
        equipId: equip,
        name: nameOf(equip),
        quota,
        goldReward: gold,
      })),
    ),
  },
  openings: [barIcon(WINDOW, '悬赏', 5, 13), opens(WINDOW, '领主悬赏', 5, 1), opens(WINDOW, '首爆', 5, 2)],
  rows: {
    // Seconds after which the pop-up about a first drop closes.
    CommonParams: [[116, [10], []]],
  },
};
