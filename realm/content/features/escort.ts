import type { FeatureTables } from '../tables/FeatureTables';
import { COLD_IRON, FIRE_STONE, GILDED_ARMOUR, IRON, JADE } from '../tables/itemIds';
import { takenBy, thing } from '../tables/itemRows';
import { GOLD, INGOTS } from '../tables/money';
import { opens } from '../tables/openingRows';
import type { Amount } from '../tables/rows';
import { FOREST, TOWN } from '../tables/scenes';
import { tableOfRecords } from '../tables/table';

/** The window of escorts. */
const ESCORT = 53;
/** The row of `CommonParams` with the hours at which escorts are open. */
const HOURS = 113;
/** The item that pays for a cart. */
export const PERMIT = 13_980;
const PERMIT_PICTURE = 956;

/** The NPC who provides the carts. */
export const HIRES = { id: 12_048, scene: TOWN, x: 72, y: 92 };
/** Where the carts arrive: the place and id of the NPC who pays the player there. */
export const DESTINATION = { id: 19_001, scene: FOREST, x: 48, y: 63 };
/** The cell at which a cart starts. */
export const START = { scene: TOWN, x: 72, y: 89 };
/** The cells at which the road leaves the town and enters the forest. */
export const BORDER = { from: { scene: TOWN, x: 19, y: 31 }, to: { scene: FOREST, x: 64, y: 82 } };
/** How many escorts and robberies a player can make in a day. */
export const LIMITS = { escorts: 5, robberies: 5 };

/** A kind of cart. */
export interface Cart {
  id: number;
  name: string;
  look: number;
  hp: number;
  /** The price in permits. */
  permits: number;
  /** How many robbers attack the cart. */
  robbers: number;
  /** The reward if the cart arrives. */
  win: readonly Amount[];
  /** The reward if the cart is lost. */
  fail: readonly Amount[];
  /** The additional reward for a player who pays these ingots. */
  more: { win: Amount; fail: Amount; ingots: number };
}

export const carts: readonly Cart[] = [
  {
    id: 5460,
    name: '粮草镖车',
    look: 5460,
    hp: 600,
    permits: 1,
    robbers: 2,
    win: [
      [GOLD, 800],
      [FIRE_STONE, 1],
    ],
    fail: [[GOLD, 200]],
    more: { win: [FIRE_STONE, 6], fail: [FIRE_STONE, 5], ingots: 8 },
  },
  {
    id: 5461,
    name: '玉器镖车',
    look: 5461,
    hp: 900,
    permits: 2,
    robbers: 2,
    win: [
      [GOLD, 2000],
      [JADE, 1],
      [IRON, 2],
    ],
    fail: [[GOLD, 500]],
    more: { win: [IRON, 12], fail: [IRON, 10], ingots: 20 },
  },
  {
    id: 5463,
    name: '贡品镖车',
    look: 5463,
    hp: 1200,
    permits: 4,
    robbers: 3,
    win: [
      [GOLD, 5000],
      [INGOTS, 50],
      [COLD_IRON, 2],
      [GILDED_ARMOUR, 1],
    ],
    fail: [[GOLD, 1200]],
    more: { win: [COLD_IRON, 4], fail: [COLD_IRON, 3], ingots: 50 },
  },
];

export const ROBBER = 2141;

/** From this hour on, the rewards are doubled for one hour. */
export const DOUBLE_HOUR = 20;
/** The id of the activity with double rewards. */
const DOUBLE = 104;
/** The row of `PlayerPanelTrans` that brings players to the NPC with the carts. */
const TO_HIRE = 27;

/** Escorts: players guard a cart on its way from the town into the forest. */
export const escortTables: FeatureTables = {
  tables: {
    Escort: tableOfRecords(
      carts.map(({ id, name, permits, win, fail, more }) => ({
        id,
        name,
        cost: [PERMIT, permits],
        limit: LIMITS.escorts,
        robberyLimit: LIMITS.robberies,
        win,
        fail,
        winadditional: more.win,
        failadditional: more.fail,
        Yuanbao: more.ingots,
      })),
    ),
  },
  rows: {
    CommonParams: [[HOURS, [0, 2400], []]],
    PlayerPanelTrans: [[TO_HIRE, TO_HIRE, TOWN, [[72, 94]], HIRES.id]],
  },
  activities: [
    {
      id: DOUBLE,
      name: '双倍运镖',
      pic: 'carts',
      time: [DOUBLE_HOUR, 0, DOUBLE_HOUR + 1, 0],
      text: '商队云集，镖价翻倍。在此时段领取的运镖奖励，数量加倍。',
      notice: '双倍运镖已经开始，快去雇一辆镖车！',
      rewards: carts[2].win,
    },
  ],
  items: [thing(PERMIT, '镖令', PERMIT_PICTURE, 3, '交给镖头，可雇一辆镖车', takenBy(HIRES.id))],
  forGold: [[PERMIT, 300]],
  sales: carts.flatMap(({ more: { win, fail, ingots } }) =>
    [win, fail].map((goods) => ({ goods: [goods], price: [[INGOTS, ingots]] })),
  ),
  openings: [opens(ESCORT, '运镖', 1)],
  creatures: [
    ...carts.map(({ id, name, look, hp }) => ({
      entry: id,
      name,
      look,
      level: 1,
      hp,
      attack: 0,
      drops: [],
    })),
    { entry: ROBBER, name: '拦路劫匪', look: 2003, level: 8, hp: 120, attack: 14, drops: [GOLD] },
  ],
  townspeople: [
    { ...HIRES, name: '镖头', look: 1780, window: ESCORT },
    { ...DESTINATION, name: '接镖人', look: 1782, talk: '一路辛苦。<br>镖车到了我这儿，酬劳一文不少。' },
  ],
};
