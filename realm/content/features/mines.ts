import type { FeatureTables } from '../tables/FeatureTables';
import { COLD_IRON, FIRE_STONE, IRON, JADE, STAR_SOUL } from '../tables/itemIds';
import { GOLD, INGOTS } from '../tables/money';
import { barIcon } from '../tables/openingRows';
import type { Amount } from '../tables/rows';
import { tableOfRecords } from '../tables/table';

const WINDOW = 624;

/** How often a day somebody may dig and rob, and the seconds between two looks at other mines. */
export const MOST_DIGS = 5;
export const MOST_ROBS = 5;
const REFRESH = 10;

/** Diggers as they look in the cave. */
export const MINERS = [6241, 6242, 6243, 6244];

interface Pickaxe {
  name: string;
  cost: Amount;
  reward: readonly Amount[];
  /** What a robber gets; its owner has so much less. */
  loot: readonly Amount[];
}

/** By their kind, from 1. */
export const pickaxes: readonly Pickaxe[] = [
  {
    name: '铜矿镐',
    cost: [GOLD, 200],
    reward: [
      [GOLD, 1200],
      [FIRE_STONE, 1],
    ],
    loot: [[GOLD, 300]],
  },
  {
    name: '银矿镐',
    cost: [GOLD, 1000],
    reward: [
      [GOLD, 3600],
      [FIRE_STONE, 2],
      [IRON, 1],
    ],
    loot: [[GOLD, 900]],
  },
  {
    name: '金矿镐',
    cost: [INGOTS, 20],
    reward: [
      [GOLD, 9000],
      [JADE, 2],
      [IRON, 3],
    ],
    loot: [[GOLD, 2400]],
  },
  {
    name: '玄晶矿镐',
    cost: [INGOTS, 60],
    reward: [
      [GOLD, 20_000],
      [JADE, 4],
      [COLD_IRON, 2],
      [STAR_SOUL, 3],
    ],
    loot: [
      [GOLD, 5000],
      [JADE, 1],
    ],
  },
];

const bound = (things: readonly Amount[]) => things.map(([item, count]) => [item, count, 1]);

export const mineTables: FeatureTables = {
  tables: {
    Mining: tableOfRecords(
      pickaxes.map(({ name, cost, reward, loot }, i) => ({
        type: i + 1,
        name,
        cost: [cost],
        reward: bound(reward),
        reward2: bound(loot),
        reward3: bound(loot),
        effect: MINERS[i],
      })),
    ),
  },
  rows: {
    // Where one gets stronger after a lost fight.
    StrongWay: [[2, [[603], [623], [320]], '强化装备|购买宝物|讨伐领主', ['furnace', 'shop', 'boss']]],
    CommonParams: [
      [103, [REFRESH], []],
      [104, [MOST_DIGS, MOST_ROBS], []],
      [105, [0, 23], []],
    ],
  },
  openings: [barIcon(WINDOW, '挖矿', 9)],
};
