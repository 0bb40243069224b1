import type { FeatureTables } from '../tables/FeatureTables';
import { COLD_IRON, FIRE_STONE, IRON, JADE, STAR_SOUL } from '../tables/itemIds';
import { GOLD, INGOTS } from '../tables/money';
import { barIcon } from '../tables/openingRows';
import type { Amount } from '../tables/rows';
import { tableOfRecords } from '../tables/table';

const WINDOW = 624;

/** How often a player can dig in a day. */
export const MOST_DIGS = 5;
/** How often a player can rob others in a day. */
export const MOST_ROBS = 5;
/** The seconds that a player must wait before he can see other mines. */
const REFRESH = 10;

/** The looks of the miners, by the pickaxe. */
export const MINERS = [6241, 6242, 6243, 6244];

/** A pickaxe: the player pays for it and gets the reward later. */
interface Pickaxe {
  name: string;
  cost: Amount;
  reward: readonly Amount[];
  /** The loot of a robber. The owner loses it. */
  loot: readonly Amount[];
}

/** All pickaxes, from the cheapest to the dearest. */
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

/** Adds the mark of bound items. */
const bound = (things: readonly Amount[]) => things.map(([item, count]) => [item, count, 1]);

/** Mines, in which players dig and rob each other. */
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
    // Ways to get stronger, for players who have lost a fight.
    StrongWay: [[2, [[603], [623], [320]], '强化装备|购买宝物|讨伐领主', ['furnace', 'shop', 'boss']]],
    CommonParams: [
      [103, [REFRESH], []],
      [104, [MOST_DIGS, MOST_ROBS], []],
      // The first and the last hour at which the mines are open.
      [105, [0, 23], []],
    ],
  },
  sales: pickaxes.map(({ cost, reward }) => ({ goods: reward, price: [cost] })),
  openings: [barIcon(WINDOW, '挖矿', 9)],
};
