import type { FeatureTables } from '../tables/FeatureTables';
import { opens } from '../tables/openingRows';
import type { Amount } from '../tables/rows';
import { TOWN } from '../tables/scenes';
import { table } from '../tables/table';

const WINDOW = 314;
const GATHERING = 89;
const [GOLD, INGOT] = [1_019_000, 1_019_095];
const numbers = (count: number) => Array.from({ length: count }, (_, i) => i + 1);
const rewardOf = (floor: number): readonly Amount[] => [
  [GOLD, 500 * floor],
  [10_039, 1 + Math.floor(floor / 4)],
  [12_002, 1 + Math.floor(floor / 8)],
];
const ranks: readonly (readonly [first: number, ingots: number])[] = [
  [1, 500],
  [2, 400],
  [3, 300],
  [4, 200],
  [6, 150],
  [11, 100],
  [21, 50],
];
/** Families of buffs by their picture, and how much each of their three adds. */
const buffs: readonly (readonly [picture: number, text: string, step: number])[] = [
  [4, '攻击提高', 5],
  [5, '每秒恢复生命', 1],
  [3011, '暴击提高', 3],
];

/** The sky tower: the realm shows it, though nobody has climbed it yet. */
export const towerTables: FeatureTables = {
  tables: {
    SingleTower: table(
      'floor wayPoint reward',
      numbers(30).map((floor) => [floor, [25, 22], rewardOf(floor)]),
    ),
    TeamTower: table(
      'floor name reward stageReward',
      numbers(20).map((floor) => [
        ...[floor, `第${floor}层`, rewardOf(floor * 2)],
        floor % 5 === 0
          ? [
              [INGOT, 20 * floor],
              [12_003, floor / 5],
            ]
          : [],
      ]),
    ),
    SingleReward: table(
      'rank reward',
      ranks.map(([first, ingots]) => [
        first,
        [
          [INGOT, ingots],
          [12_002, Math.ceil(ingots / 50)],
        ],
      ]),
    ),
    SelectBuff: table(
      'buffId buffName sameType',
      buffs.flatMap(([picture, text, step]) =>
        numbers(3).map((i) => [picture * 10 + i, `${text}${i * step}%`, picture]),
      ),
    ),
  },
  openings: [opens(WINDOW, '通天塔', 10), opens(WINDOW, '组队通天塔', 10, 2)],
  scenes: [{ entry: GATHERING, screenId: 103, areaName: '通天塔集结地', repopX: 25, repopY: 42, flags: 1 }],
  townspeople: [{ id: 1331, scene: TOWN, x: 89, y: 116, name: '登天使者', look: 1782, window: WINDOW }],
  notices: {
    tower_tips1: '您已登上通天塔之巅',
    tower_entry_tips1: '今日进入次数已用完',
    tower_entry_tips2: '请先加入一支队伍',
    tower_entry_tips3: '只有队长可以带队进入',
  },
};
