import type { FeatureTables } from '../tables/FeatureTables';
import { AMETHYST, JADE, LARGE_POTION } from '../tables/itemIds';
import { GOLD, INGOTS } from '../tables/money';
import { barIcon, opens } from '../tables/openingRows';
import type { Amount, Creature } from '../tables/rows';
import { TOWN } from '../tables/scenes';
import { tableOfRecords } from '../tables/table';
import { TEAM_SIZE } from './teams';

const WINDOW = 314;
/** The key of its opening rule. */
const OPENING = 100 + WINDOW;
/** The `type` of teams for the sky tower. */
export const TOWER_TEAM = 2;
const ARENA = { screenId: 103, repopX: 25, repopY: 42, flags: 1 };
/** The map where teams gather. */
export const GATHERING = 89;
/** The dungeon for teams. */
export const TEAM_TOWER = 416;
/** The highest floor for a single player. */
export const TOP_ALONE = 30;
/** The highest floor for a team. */
export const TOP_TOGETHER = 20;
/** The price for a revival in the tower for teams, in ingots. */
export const REVIVAL = 50;
/** The numbers from 1 to `count`. */
const numbers = (count: number) => Array.from({ length: count }, (_, i) => i + 1);

const GUARDS = [
  { entry: 2311, name: '巡塔苍狼', look: 2002 },
  { entry: 2312, name: '盘云青蛇', look: 2005 },
  { entry: 2313, name: '守阶亡卒', look: 2003 },
] as const;
const CAPTAIN = { entry: 2314, name: '镇塔石魔', look: 2004 };
const LORD = { entry: 2315, name: '通天妖尊', look: 2007 };

/** Makes a monster of the tower. With health bars it is a boss. */
const guard = (
  kind: { entry: number; name: string; look: number },
  level: number,
  hp: number,
  attack: number,
  bars = 0,
): Creature => ({
  ...kind,
  level,
  hp: Math.round(hp),
  attack: Math.round(attack),
  drops: [],
  isWild: true,
  ...(bars > 0 && { lord: { type: 1, bars } }),
});

/** The monsters of a floor for a single player, wave by wave. */
export function wavesOf(floor: number): readonly (readonly Creature[])[] {
  const level = 5 + floor * 3;
  const hp = 80 + 25 * floor ** 1.27;
  const attack = 2 + floor * 0.8;
  const first = guard(GUARDS[floor % GUARDS.length], level, hp, attack);
  const second = guard(GUARDS[(floor + 1) % GUARDS.length], level, hp, attack);
  return [[first, first], [first, second, second], [guard(CAPTAIN, level + 2, hp * 2.5, attack * 1.5, 2)]];
}

/** The monsters of a floor for a team. Every fifth floor has a stronger boss. */
export function garrisonOf(floor: number): readonly Creature[] {
  const level = 10 + floor * 4;
  const hp = 240 + 80 * floor ** 1.2;
  const attack = 5 + floor * 1.4;
  const common = GUARDS.map((kind) => guard(kind, level, hp, attack));
  const leader =
    floor % 5 === 0
      ? guard(LORD, level + 5, hp * 5, attack * 2, 4)
      : guard(CAPTAIN, level + 2, hp * 2, attack);
  return [...common, leader];
}

/** The reward for a floor of the tower for a single player. A floor for teams gives that of a floor twice as high. */
export const rewardOf = (floor: number): readonly Amount[] => [
  [GOLD, 500 * floor],
  [LARGE_POTION, 1 + Math.floor(floor / 4)],
  [JADE, 1 + Math.floor(floor / 8)],
];
/** The additional reward for every fifth floor of the tower for teams. Each player gets it once. */
export const phaseRewardOf = (floor: number): readonly Amount[] =>
  floor % 5 === 0
    ? [
        [INGOTS, 20 * floor],
        [AMETHYST, floor / 5],
      ]
    : [];

/** The places in the ranking from which a reward is lower than before, with the ingots. */
const ranks: readonly (readonly [first: number, ingots: number])[] = [
  [1, 500],
  [2, 400],
  [3, 300],
  [4, 200],
  [6, 150],
  [11, 100],
  [21, 50],
];
const rankRewardOf = (ingots: number): readonly Amount[] => [
  [INGOTS, ingots],
  [JADE, Math.ceil(ingots / 50)],
];
/** The daily reward for a place in the ranking. */
export const paidFor = (rank: number): readonly Amount[] =>
  rankRewardOf(ranks.findLast(([first]) => first <= rank)?.[1] ?? 0);

/** The families of buffs that a team can choose from. The numbers are those of the pictures. */
export const families = { healing: 5, attack: 10, critical: 11 } as const;
const texts: readonly (readonly [family: number, text: string, step: number])[] = [
  [families.attack, '攻击提高', 5],
  [families.healing, '每秒恢复生命', 1],
  [families.critical, '暴击提高', 3],
];
/** All buffs: three strengths for each family. Buffs of the same family are added up. */
export const buffs = texts.flatMap(([family, text, step]) =>
  numbers(3).map((i) => ({ id: family * 10 + i, family, percent: i * step, text: `${text}${i * step}%` })),
);

/** The sky tower, which players climb alone or in a team. */
export const towerTables: FeatureTables = {
  tables: {
    SingleTower: tableOfRecords(
      numbers(TOP_ALONE).map((floor) => ({ floor, wayPoint: [25, 22], reward: rewardOf(floor) })),
    ),
    TeamTower: tableOfRecords(
      numbers(TOP_TOGETHER).map((floor) => ({
        floor,
        name: `第${floor}层`,
        reward: rewardOf(floor * 2),
        stageReward: phaseRewardOf(floor),
      })),
    ),
    SingleReward: tableOfRecords(
      ranks.map(([first, ingots]) => ({ rank: first, reward: rankRewardOf(ingots) })),
    ),
    SelectBuff: tableOfRecords(
      buffs.map(({ id, text, family }) => ({ buffId: id, buffName: text, sameType: family })),
    ),
  },
  openings: [{ ...barIcon(WINDOW, '通天塔', 10), key: OPENING }, opens(WINDOW, '组队通天塔', 10, 2)],
  creatures: [...wavesOf(1).flat(), ...garrisonOf(1), ...garrisonOf(5)].filter(
    ({ entry }, i, all) => all.findIndex((one) => one.entry === entry) === i,
  ),
  scenes: [
    { entry: GATHERING, areaName: '通天塔集结地', ...ARENA, pkMode: [0] },
    { entry: TEAM_TOWER, areaName: '通天塔', ...ARENA, pkMode: [0] },
  ],
  townspeople: [
    { id: 1331, scene: TOWN, x: 89, y: 116, name: '登天使者', look: 1782, window: WINDOW },
    { id: 1332, scene: GATHERING, x: 25, y: 38, name: '守塔仙使', look: 1779, window: WINDOW },
  ],
  rows: {
    CommonParams: [[26, [REVIVAL], []]],
    TeamCfg: [[3, TOWER_TEAM, '通天塔', TEAM_SIZE, OPENING, GATHERING, 1]],
  },
  notices: {
    tower_tips1: '您已登上通天塔之巅',
    tower_entry_tips1: '今日进入次数已用完',
    tower_entry_tips2: '请先加入一支队伍',
    tower_entry_tips3: '只有队长可以带队进入',
    team_accept_invitation1: '{0}正在为{1}招募队友，是否前往集结地？',
    tower_entry_tips4: '当前无法进入通天塔',
  },
};
