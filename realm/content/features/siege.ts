import type { FeatureTables } from '../tables/FeatureTables';
import { COLD_IRON, FIRE_STONE, GILDED_ARMOUR, IRON, JADE, SMALL_POTION } from '../tables/itemIds';
import { GOLD, INGOTS } from '../tables/money';
import { barIcon } from '../tables/openingRows';
import type { Activity, Amount, Creature } from '../tables/rows';
import { table, tableOfRecords } from '../tables/table';
import { worldLots } from './bank';
import { lotsOf } from './guilds';

// Windows.
export const LOOT_AND_SIEGE = 620;
/** The tab of the siege in this window, and the tab of the red bags on its page. Both are counted from 1. */
export const RED_BAGS_PAGE = [2, 2] as const;
const SIEGE_PAGE = 423;
const NOTICE = 389;
/** The row of `CommonParams` with the members' share of the auction's income. */
const SHARE = 91;
const TOWN_MAP = 101;
const ARENA_MAP = 103;
/** The scene of the city under siege. */
export const CITY = 13;
/** The scene of the palace in the city. */
export const PALACE = 88;
/** The attack mode in which players fight all other guilds. */
const GUILD_FIGHT = 4;
/** The id by which the client's list of activities brings players to the siege. */
const TO_SIEGE = 6;

/** Seconds between the beginnings of two sieges, and the length of a siege. */
export const SIEGE = { every: 3600, lasts: 420 };

/** The guard of a gate. */
const creature = (entry: number, name: string): Creature => ({
  entry,
  name,
  look: 2004,
  level: 40,
  hp: 12_000,
  attack: 0,
  drops: [],
  lord: { type: 1, bars: 4 },
});

/** The gates of the palace, with the portal behind each one. */
export const gates = [
  { entry: 70_012, name: '左门', x: 58, y: 89, port: { id: 12, x: 55, y: 87 } },
  { entry: 70_013, name: '右门', x: 50, y: 78, port: { id: 13, x: 47, y: 75 } },
  { entry: 70_011, name: '后门', x: 46, y: 96, port: { id: 14, x: 42, y: 94 } },
].map((gate) => ({ ...gate, creature: creature(gate.entry, `${gate.name}守将`) }));
/** The portal for the guild that holds the city. */
const MIDDLE = { id: 3, x: 72, y: 90 };
/** The cell of the palace to which all portals lead. */
const INSIDE = { x: 25, y: 42 };

/** A reward of the siege. */
interface SiegeReward {
  index: number;
  /** 1 for taking part, 2 for a place in the ranking, 3 for a score, 4 for waiting for the first siege. */
  type: number;
  /** The score that the player needs. */
  score: number;
  items: readonly Amount[];
}

const RANK = 2;
const SCORE = 3;

const rewards: readonly SiegeReward[] = [
  {
    index: 1,
    type: 1,
    score: 0,
    items: [
      [INGOTS, 200],
      [COLD_IRON, 5],
      [GILDED_ARMOUR, 1],
    ],
  },
  {
    index: 2,
    type: 1,
    score: 0,
    items: [
      [GOLD, 5000],
      [JADE, 2],
      [IRON, 3],
    ],
  },
  {
    index: 3,
    type: RANK,
    score: 0,
    items: [
      [INGOTS, 150],
      [COLD_IRON, 3],
    ],
  },
  {
    index: 4,
    type: RANK,
    score: 0,
    items: [
      [INGOTS, 100],
      [COLD_IRON, 2],
    ],
  },
  {
    index: 5,
    type: RANK,
    score: 0,
    items: [
      [INGOTS, 60],
      [COLD_IRON, 1],
    ],
  },
  {
    index: 6,
    type: RANK,
    score: 0,
    items: [
      [INGOTS, 30],
      [IRON, 2],
    ],
  },
  {
    index: 7,
    type: RANK,
    score: 0,
    items: [
      [INGOTS, 30],
      [IRON, 2],
    ],
  },
  { index: 13, type: SCORE, score: 50, items: [[GOLD, 1000]] },
  {
    index: 14,
    type: SCORE,
    score: 200,
    items: [
      [GOLD, 3000],
      [FIRE_STONE, 1],
    ],
  },
  {
    index: 15,
    type: SCORE,
    score: 500,
    items: [
      [INGOTS, 20],
      [JADE, 1],
    ],
  },
  {
    index: 16,
    type: SCORE,
    score: 1000,
    items: [
      [INGOTS, 50],
      [IRON, 3],
    ],
  },
  {
    index: 19,
    type: 4,
    score: 0,
    items: [
      [GOLD, 2000],
      [SMALL_POTION, 5],
    ],
  },
];

/** The additional reward for members of the guild that holds the city after the siege. */
export const holderReward = rewards[0].items;
/** The reward for everybody who has fought. */
export const fighterReward = rewards[1].items;
/** The rewards for scores. Players who don't claim them get them by letter. */
export const scoreRewards = rewards
  .filter(({ type }) => type === SCORE)
  .map(({ index, score, items }) => ({ index, score, items }));
/** The items that are auctioned after a siege: to all players, and to the guild that holds the city. */
export const spoils = { world: worldLots.slice(1, 3), guild: lotsOf(6) };
/** The share of the auction's income that the members of this guild divide, in ten-thousandths. */
export const SPOILS_SHARE = 2500;
/** The rewards for the players with the highest scores, by their place. */
export const rankRewards = rewards.filter(({ type }) => type === RANK).map(({ items }) => items);
/** The reward with this index; `undefined` if there is none. Personal rewards are those for a player's own score. */
export function rewardOf(index: number) {
  const reward = rewards.find((row) => row.index === index);
  if (!reward) return undefined;
  return { score: reward.score, isPersonal: reward.type >= SCORE, items: reward.items };
}

/** A portal between the city and the palace: a row of `WorldMapJump`. */
function port(id: number, scene: number, x: number, y: number, to: number, at: { x: number; y: number }) {
  const name = to === PALACE ? '进入皇宫' : '离开皇宫';
  return [id, scene, x, y, name, to, 0, at.x, at.y, 100, 0];
}

/** The id by which the client knows the siege. The first siege of a day has it. */
const SIEGE_ACTIVITY = 125;
/** The other sieges of a day have this id plus their hour. */
const LATER_SIEGES = 181;
/** The id of the activity with red bags. */
const RED_BAGS = 114;
const HOURS = Array.from({ length: 24 }, (_, hour) => hour);

const sieges = HOURS.map(
  (hour): Activity => ({
    id: hour === 0 ? SIEGE_ACTIVITY : LATER_SIEGES + hour,
    route: SIEGE_ACTIVITY,
    name: '攻城战',
    pic: 'siege',
    level: 30,
    scene: CITY,
    cell: [72, 92],
    time: [hour, 0, hour, SIEGE.lasts / 60],
    text: '各公会争夺皇城。攻破宫门，独占皇宫的公会成为城主，结束后可抢红包，并拍卖战利品。',
    notice: '攻城战已经打响，皇城归谁，就看今朝！',
    rewards: fighterReward,
  }),
);

/** The siege: guilds fight for the city. */
export const siegeTables: FeatureTables = {
  tables: {
    SiegewarReward: tableOfRecords(
      rewards.map(({ index, type, score, items }) => ({ index, type, num1: score, item: items })),
    ),
    SiegewarTime: table('id lasts', [[1, SIEGE.lasts]]),
    SiegewarDoor: tableOfRecords(
      gates.map(({ entry, name, x, y, port: { id }, creature: { hp } }) => ({
        entry,
        hp,
        name,
        mapJump: id,
        map: CITY,
        positionX2: x,
        positionY2: y,
      })),
    ),
    SiegewarLot: table('id type item', [
      [1, 1, spoils.world],
      [2, 2, spoils.guild],
    ]),
  },
  activities: [
    ...sieges,
    // It has no weekday, because it follows each siege. Only the guild that has won is reminded.
    {
      id: RED_BAGS,
      name: '攻城红包',
      pic: 'redbags',
      weekdays: [],
      time: [0, 0, 0, 0],
      text: '攻城战结束后，占城公会的成员可在攻城界面抢红包。',
      notice: '您的公会占领了皇城，红包已备好，快来抢吧！',
      rewards: [[INGOTS, 10]],
    },
  ],
  rows: {
    PlayerPanelTrans: [[107, TO_SIEGE, CITY, [[88, 109]], 0]],
    assembly: [[5, '攻城战', [CITY, PALACE]]],
    CommonParams: [[SHARE, [SPOILS_SHARE], []]],
    WorldMapJump: [
      port(MIDDLE.id, CITY, MIDDLE.x, MIDDLE.y, PALACE, INSIDE),
      ...gates.map(({ port: { id, x, y } }) => port(id, CITY, x, y, PALACE, INSIDE)),
      port(15, PALACE, 25, 46, CITY, { x: 72, y: 92 }),
    ],
  },
  openings: [
    barIcon(LOOT_AND_SIEGE, '夺宝', 10),
    barIcon(SIEGE_PAGE, '攻城', 10),
    { ...barIcon(NOTICE, '攻城战', 10), type: 0, isShow: 0 },
  ],
  creatures: gates.map((gate) => gate.creature),
  scenes: [
    {
      entry: CITY,
      areaName: '皇城',
      screenId: TOWN_MAP,
      repopX: 88,
      repopY: 109,
      flags: 1,
      pkMode: [GUILD_FIGHT],
    },
    {
      entry: PALACE,
      areaName: '皇宫',
      screenId: ARENA_MAP,
      repopX: 25,
      repopY: 42,
      flags: 1,
      pkMode: [GUILD_FIGHT],
    },
  ],
  texts: {
    swar_wait: '虚位以待',
    swar_null: '尚无人选',
    grabred_tip: "累计抢得<font color='#f0c674'>{0}</font>元宝",
    grabred_tip1: '普通红包',
    grabred_tip2: '手气红包',
    grabred_tip3: '城主红包',
    grabred_tip4: "<font color='#5aa9ff'>{0}</font>抢到{2}，获得<font color='#f0c674'>{1}</font>元宝",
  },
  notices: {
    grabred_intro: '攻城战结束后，占城公会的成员可各抢一个红包。先到先得，抢完为止。',
  },
};
