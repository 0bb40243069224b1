import type { FeatureTables } from '../tables/FeatureTables';
import { COLD_IRON, FIRE_STONE, GILDED_ARMOUR, IRON, JADE } from '../tables/itemIds';
import { takenBy, thing } from '../tables/itemRows';
import { GOLD, INGOTS } from '../tables/money';
import { opens } from '../tables/openingRows';
import type { Amount, Creature } from '../tables/rows';
import { TOWN } from '../tables/scenes';
import { tableOfRecords } from '../tables/table';

/** The window of the treasury. */
const TREASURY = 631;
const ARENA_MAP = 103;
/** The scene of all layers. */
export const VAULT = 420;
/** The item that opens the doors. */
export const KEY = 1010112;
const KEY_PICTURE = 957;
/** The NPC at the entrance. */
const DOORMAN = 13_001;

/** A layer of the treasury. */
interface Layer {
  name: string;
  /** The keys that a player needs to enter. */
  keys: number;
  /** The ingots that he pays in addition. */
  ingots: number;
  guard: Creature;
  rewards: readonly Amount[];
}

const guard = (entry: number, name: string, look: number, level: number, hp: number, attack: number) => ({
  entry,
  name,
  look,
  level,
  hp,
  attack,
  drops: [GOLD, GOLD],
  isWild: true,
  lord: { type: 1, bars: 3 },
});

/** The four layers, from the highest to the deepest. */
export const layers: readonly Layer[] = [
  {
    name: '宝藏一层·铜门',
    keys: 1,
    ingots: 0,
    guard: guard(2151, '铜门守卫', 2003, 10, 500, 6),
    rewards: [
      [GOLD, 1000],
      [FIRE_STONE, 1],
    ],
  },
  {
    name: '宝藏二层·银库',
    keys: 1,
    ingots: 5,
    guard: guard(2152, '银库巨魔', 2004, 20, 1400, 12),
    rewards: [
      [GOLD, 3000],
      [JADE, 1],
    ],
  },
  {
    name: '宝藏三层·金殿',
    keys: 2,
    ingots: 10,
    guard: guard(2153, '金殿妖狼', 2008, 30, 3200, 20),
    rewards: [
      [INGOTS, 80],
      [IRON, 3],
    ],
  },
  {
    name: '宝藏四层·帝陵',
    keys: 3,
    ingots: 20,
    guard: guard(2154, '守陵魔君', 2007, 45, 7000, 34),
    rewards: [
      [INGOTS, 100],
      [COLD_IRON, 2],
      [GILDED_ARMOUR, 1],
    ],
  },
];

/** The underground treasury: each layer has a guard and a treasure. */
export const treasuryTables: FeatureTables = {
  tables: {
    ImperialTreasures: tableOfRecords(
      layers.map(({ name, keys, ingots, rewards }, i) => ({
        id: i + 1,
        mapId: VAULT,
        mapName: name,
        reward: rewards,
        item: [KEY, keys],
        cost: ingots,
      })),
    ),
  },
  items: [
    thing(KEY, '藏宝钥', KEY_PICTURE, 4, '可打开地下宝藏的门，越深的门要的钥匙越多', takenBy(DOORMAN)),
    thing(1019096, '绑定元宝', 103, 4, '只能自己使用的元宝'),
  ],
  forGold: [[KEY, 800]],
  sales: layers.map(({ keys, ingots, rewards }) => ({
    goods: rewards,
    price: [
      [KEY, keys],
      [INGOTS, ingots],
    ],
  })),
  openings: [opens(TREASURY, '地下宝藏', 5)],
  creatures: layers.map((layer) => layer.guard),
  scenes: [
    {
      entry: VAULT,
      areaName: '地下宝藏',
      screenId: ARENA_MAP,
      repopX: 25,
      repopY: 42,
      flags: 1,
      pkMode: [0],
    },
  ],
  townspeople: [
    {
      id: DOORMAN,
      scene: TOWN,
      x: 97,
      y: 107,
      name: '守藏人',
      look: 1779,
      talk: '地下四层，层层有守卫，层层有宝。<br>钥匙带够了，我便开门。',
    },
    {
      id: 13_002,
      scene: VAULT,
      x: 21,
      y: 43,
      name: '引路石灵',
      look: 1782,
      talk: '守卫已倒，通往更深处的门开了。<br>再往下，可就没有回头的胆子了。',
    },
  ],
};
