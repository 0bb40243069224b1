import type { FeatureTables } from '../tables/FeatureTables';
import { COLD_IRON, FIRE_STONE, GILDED_ARMOUR, IRON, JADE, SMALL_POTION } from '../tables/itemIds';
import { GOLD, INGOTS } from '../tables/money';
import { barIcon } from '../tables/openingRows';
import type { Activity, Amount, Creature } from '../tables/rows';
import { table, tableOfRecords } from '../tables/table';
import { worldLots } from './bank';
import { lotsOf } from './guilds';

const LOOT_AND_SIEGE = 620;
const SIEGE_PAGE = 423;
const NOTICE = 389;
const SHARE = 91;
const TOWN_MAP = 101;
const ARENA_MAP = 103;
/** The city under siege, and the palace in it. */
export const CITY = 13;
export const PALACE = 88;
const GUILD_FIGHT = 4;
/** The way to the siege that the client's list of activities takes. */
const TO_SIEGE = 6;

/** It begins every hour; while it lasts guilds take nobody in. */
export const SIEGE = { every: 3600, lasts: 420 };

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

/** Gates of the palace, with the portal behind each. */
export const gates = [
  { entry: 70_012, name: '左门', x: 58, y: 89, port: { id: 12, x: 55, y: 87 } },
  { entry: 70_013, name: '右门', x: 50, y: 78, port: { id: 13, x: 47, y: 75 } },
  { entry: 70_011, name: '后门', x: 46, y: 96, port: { id: 14, x: 42, y: 94 } },
].map((gate) => ({ ...gate, creature: creature(gate.entry, `${gate.name}守将`) }));
/** By it come those who hold the city. */
const MIDDLE = { id: 3, x: 72, y: 90 };
const INSIDE = { x: 25, y: 42 };

const rewards: readonly (readonly [index: number, type: number, score: number, items: readonly Amount[]])[] =
  [
    [
      1,
      1,
      0,
      [
        [INGOTS, 200],
        [COLD_IRON, 5],
        [GILDED_ARMOUR, 1],
      ],
    ],
    [
      2,
      1,
      0,
      [
        [GOLD, 5000],
        [JADE, 2],
        [IRON, 3],
      ],
    ],
    [
      3,
      2,
      0,
      [
        [INGOTS, 150],
        [COLD_IRON, 3],
      ],
    ],
    [
      4,
      2,
      0,
      [
        [INGOTS, 100],
        [COLD_IRON, 2],
      ],
    ],
    [
      5,
      2,
      0,
      [
        [INGOTS, 60],
        [COLD_IRON, 1],
      ],
    ],
    [
      6,
      2,
      0,
      [
        [INGOTS, 30],
        [IRON, 2],
      ],
    ],
    [
      7,
      2,
      0,
      [
        [INGOTS, 30],
        [IRON, 2],
      ],
    ],
    [13, 3, 50, [[GOLD, 1000]]],
    [
      14,
      3,
      200,
      [
        [GOLD, 3000],
        [FIRE_STONE, 1],
      ],
    ],
    [
      15,
      3,
      500,
      [
        [INGOTS, 20],
        [JADE, 1],
      ],
    ],
    [
      16,
      3,
      1000,
      [
        [INGOTS, 50],
        [IRON, 3],
      ],
    ],
    [
      19,
      4,
      0,
      [
        [GOLD, 2000],
        [SMALL_POTION, 5],
      ],
    ],
  ];
const RANK = 2;
const SCORE = 3;
/** What those who have fought get: members of the guild that has taken the city, and all. */
export const [holderReward, fighterReward] = rewards.map(([, , , items]) => items);
/** What a score brings; who hasn't taken it gets it by letter. */
export const scoreRewards = rewards
  .filter(([, type]) => type === SCORE)
  .map(([index, , score, items]) => ({ index, score, items }));
/** What is auctioned after it: for everybody, and for the guild that holds the city. */
export const spoils = { world: worldLots.slice(1, 3), guild: lotsOf(6) };
/** Share of the price that the members of that guild divide, in hundredths of a percent. */
export const SPOILS_SHARE = 2500;
/** What the best of a siege get, by their place. */
export const rankRewards = rewards.filter(([, type]) => type === RANK).map(([, , , items]) => items);
export const rewardOf = (index: number) => {
  const row = rewards.find(([one]) => one === index);
  return row && { score: row[2], isPersonal: row[1] > 2, items: row[3] };
};

const port = (id: number, scene: number, x: number, y: number, to: number, at: { x: number; y: number }) => [
  ...[id, scene, x, y, to === PALACE ? '进入皇宫' : '离开皇宫', to, 0, at.x, at.y, 100, 0],
];

/** By its id the client knows the siege of a guild; later sieges of a day have ids from `LATER_SIEGES` on. */
const SIEGE_ACTIVITY = 125;
const LATER_SIEGES = 181;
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
      rewards.map(([index, type, score, items]) => ({ index, type, num1: score, item: items })),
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
    {
      id: RED_BAGS,
      name: '红包雨',
      pic: 'redbags',
      level: 90,
      time: [20, 8, 20, 13],
      text: '攻城战结束一分钟后，城中降下红包雨。占城公会的成员可在攻城界面抢红包。',
      notice: '红包雨即将落下，快回城中！',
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
