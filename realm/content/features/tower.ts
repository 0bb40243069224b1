import type { FeatureTables } from '../tables/FeatureTables';
import { AMETHYST, JADE, LARGE_POTION } from '../tables/itemIds';
import { GOLD, INGOTS } from '../tables/money';
import { barIcon, opens } from '../tables/openingRows';
import type { Amount, Creature } from '../tables/rows';
import { TOWN } from '../tables/scenes';
import { tableOfRecords } from '../tables/table';
import { TEAM_SIZE } from './teams';

const WINDOW = 314;
/** Its opening rule. */
const OPENING = 100 + WINDOW;
/** Kind of the teams that gather for it. */
export const TOWER_TEAM = 2;
const ARENA = { screenId: 103, repopX: 25, repopY: 42, flags: 1 };
export const GATHERING = 89;
export const TEAM_TOWER = 416;
export const TOP_ALONE = 30;
export const TOP_TOGETHER = 20;
/** Ingots for coming to life on the spot where a team climbs. */
export const REVIVAL = 50;
const numbers = (count: number) => Array.from({ length: count }, (_, i) => i + 1);

const GUARDS = [
  { entry: 2311, name: '巡塔苍狼', look: 2002 },
  { entry: 2312, name: '盘云青蛇', look: 2005 },
  { entry: 2313, name: '守阶亡卒', look: 2003 },
] as const;
const CAPTAIN = { entry: 2314, name: '镇塔石魔', look: 2004 };
const LORD = { entry: 2315, name: '通天妖尊', look: 2007 };

/** Somebody who guards a floor, so many times as strong as a common guard. */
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

/** The waves of a floor that is climbed alone. */
export function wavesOf(floor: number): readonly (readonly Creature[])[] {
  const level = 5 + floor * 3;
  const [hp, attack] = [80 + 25 * floor ** 1.27, 2 + floor * 0.8];
  const one = guard(GUARDS[floor % GUARDS.length], level, hp, attack);
  const other = guard(GUARDS[(floor + 1) % GUARDS.length], level, hp, attack);
  return [[one, one], [one, other, other], [guard(CAPTAIN, level + 2, hp * 2.5, attack * 1.5, 2)]];
}

/** Those who await a team on a floor; each fifth has a lord. */
export function garrisonOf(floor: number): readonly Creature[] {
  const level = 10 + floor * 4;
  const [hp, attack] = [240 + 80 * floor ** 1.2, 5 + floor * 1.4];
  const common = GUARDS.map((kind) => guard(kind, level, hp, attack));
  const leader =
    floor % 5 === 0
      ? guard(LORD, level + 5, hp * 5, attack * 2, 4)
      : guard(CAPTAIN, level + 2, hp * 2, attack);
  return [...common, leader];
}

/** What a floor gives; those of a team count twice. */
export const rewardOf = (floor: number): readonly Amount[] => [
  [GOLD, 500 * floor],
  [LARGE_POTION, 1 + Math.floor(floor / 4)],
  [JADE, 1 + Math.floor(floor / 8)],
];
/** What waits behind a floor of a team, once for everybody. */
export const phaseRewardOf = (floor: number): readonly Amount[] =>
  floor % 5 === 0
    ? [
        [INGOTS, 20 * floor],
        [AMETHYST, floor / 5],
      ]
    : [];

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
/** What a rank is paid each day. */
export const paidFor = (rank: number): readonly Amount[] =>
  rankRewardOf(ranks.findLast(([first]) => first <= rank)?.[1] ?? 0);

/** What buffs do, by their pictures; those of a family add up. */
export const families = { healing: 5, attack: 10, critical: 11 } as const;
const texts: readonly (readonly [family: number, text: string, step: number])[] = [
  [families.attack, '攻击提高', 5],
  [families.healing, '每秒恢复生命', 1],
  [families.critical, '暴击提高', 3],
];
export const buffs = texts.flatMap(([family, text, step]) =>
  numbers(3).map((i) => ({ id: family * 10 + i, family, percent: i * step, text: `${text}${i * step}%` })),
);

/** The sky tower, which one climbs alone or with a team. */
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
    { entry: GATHERING, areaName: '通天塔集结地', ...ARENA },
    { entry: TEAM_TOWER, areaName: '通天塔', ...ARENA },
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
