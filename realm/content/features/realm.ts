import type { FeatureTables } from '../tables/FeatureTables';
import {
  COMPANION_ELIXIR,
  COMPANION_PILL,
  COMPANION_POWDER,
  FIRE_STONE,
  FORTUNE_STONE,
  JADE,
  LARGE_POTION,
} from '../tables/itemIds';
import { GOLD, INGOTS } from '../tables/money';
import { barIcon, opens } from '../tables/openingRows';
import type { Amount, Creature } from '../tables/rows';
import { table, tableOfRecords } from '../tables/table';

/** The scene of all floors. */
export const SUMMIT = 419;
const WINDOW = 610;
/** The highest floor. */
export const TOP = 30;
/** The bosses of the floors. They take turns. */
const LORDS = [
  { entry: 2301, name: '守山狼', look: 2002 },
  { entry: 2302, name: '碧潭蛟', look: 2005 },
  { entry: 2303, name: '枯骨将', look: 2003 },
  { entry: 2304, name: '裂石魔', look: 2004 },
  { entry: 2305, name: '焚云妖君', look: 2007 },
] as const;
/** The additional reward after every third floor; it is larger after every ninth. Empty for other floors. */
const stageOf = (floor: number): readonly Amount[] => {
  if (floor === 0 || floor % 3 !== 0) return [];
  const common: readonly Amount[] = [
    [INGOTS, 10 * floor],
    [JADE, floor],
  ];
  return floor % 9 === 0 ? [[FORTUNE_STONE, floor / 3], ...common] : common;
};

/** The boss of a floor. */
const lordOf = (floor: number) => LORDS[Math.max(floor - 1, 0) % LORDS.length];

/** A floor of the secret realm. */
interface Floor {
  floor: number;
  lord: Creature;
  reward: readonly Amount[];
  stageReward: readonly Amount[];
  /** The seconds that a player has to kill the boss. */
  time: number;
  /** The level that the player needs. */
  level: number;
  /** The gold that a player gets in every minute after he has beaten the floor. */
  gold: number;
  /** The experience for companions that he gets with it. */
  exp: number;
}

/** The floors of the secret realm. Nobody fights on floor 0. */
export const towerFloors: readonly Floor[] = Array.from({ length: TOP + 1 }, (_, floor) => ({
  floor,
  lord: {
    ...lordOf(floor),
    level: 5 + floor * 3,
    hp: Math.round(240 + 55 * floor ** 1.6),
    attack: 3 + floor * 2,
    drops: [],
    lord: { type: floor % 5 === 0 ? 2 : 1, bars: 1 + Math.floor(floor / 5) },
    isWild: true,
  },
  reward: [
    [GOLD, 400 + 200 * floor],
    [LARGE_POTION, 1 + Math.floor(floor / 3)],
    ...(floor % 2 === 0 ? [[FIRE_STONE, 1 + Math.floor(floor / 6)] as const] : []),
  ],
  stageReward: stageOf(floor),
  time: 180,
  level: floor > 10 ? 10 + (floor - 10) * 4 : 1,
  gold: 20 * floor,
  exp: 15 * floor,
}));

/** The item that stands for experience in windows. */
const EXPERIENCE_ICON = 1_010_058;
/** The items that give experience to companions, with the experience. The best item comes first. */
export const EXPERIENCE: readonly Amount[] = [
  [COMPANION_ELIXIR, 10_000],
  [COMPANION_PILL, 1000],
  [COMPANION_POWDER, 100],
];

/** The secret realm: floors with a boss each, which give an income. */
export const realmTables: FeatureTables = {
  tables: {
    HeroTower: tableOfRecords(
      towerFloors.map(({ floor, lord, reward, stageReward, time, level, gold, exp }) => ({
        floor,
        name: `第${floor}层`,
        reward,
        stageReward,
        xsReward: stageReward.length > 0 ? 2 : 0,
        firstMonster: [[lord.entry, 0, 0, 0, lord.look, lord.name, lord.level, 1]],
        fight: 200 + floor * 180,
        requiredlevel: floor > 10 ? level : 0,
        spquiredlevel: 0,
        wrequiredlevel: 80,
        wspquiredlevel: 0,
        rimeglowdemand: floor > 24 ? 1 : 0,
        level,
        time,
        hangReward: [[GOLD, gold]],
        hangReward2: exp,
        // The icon of experience.
        itemId: EXPERIENCE_ICON,
      })),
    ),
    StrongWay: table('id way des icon', [
      [1, [[603], [623], [320]], '强化装备|购买宝物|讨伐领主', ['furnace', 'shop', 'boss']],
    ]),
  },
  creatures: LORDS.map(({ entry }) => towerFloors.find(({ lord }) => lord.entry === entry)?.lord).filter(
    (lord) => lord !== undefined,
  ),
  scenes: [{ entry: SUMMIT, screenId: 103, areaName: '幻神秘境', repopX: 25, repopY: 42, flags: 1 }],
  openings: [{ ...barIcon(WINDOW, '秘境', 5, 12) }, opens(612, '挂机收益', 5)],
  rows: {
    // The exit of a floor.
    WorldMapJump: [[246, SUMMIT, 25, 22, '前往下一层', SUMMIT, 246, 25, 42, 100, 0]],
    assembly: [[3, '幻神秘境', [SUMMIT]]],
    CommonParams: [
      // The next floor doesn't begin automatically if its level is too far above the player's: 5 levels, × 10,000.
      [71, [50_000], []],
      // Hours after which a red dot reminds the player to claim his income.
      [85, [1], []],
    ],
    // Guides: to the reward of the ninth floor (10), back to the task (23), and from a task that is too hard to the
    // secret realm (13).
    Guide: [
      [10, 0, 0, [10]],
      [13, 0, 0, [13, 14]],
      [23, 0, 0, [23]],
    ],
    GuideSetp: [
      [10, WINDOW, 'getReward', 300, 0, 0, [], 0, '领取通关奖励', 1],
      [13, 0, 'getheroCopyPro', 300, 0, 0, [], 2, '进入幻神秘境', 1],
      [14, WINDOW, 'getenterGoMap', 300, 0, 0, [], 0, '开始挑战', 1],
      [23, 0, 'getTastList', 300, 0, 0, [], 2, '继续任务', 1],
    ],
    SystemUpgrade: [
      [1, '秘境奖励', `operate,${WINDOW}`, []],
      [2, '秘境收益', 'operate,612', []],
    ],
  },
};
