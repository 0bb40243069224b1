import type { FeatureTables } from '../tables/FeatureTables';
import { COLD_IRON, FIRE_STONE, JADE } from '../tables/itemIds';
import { GOLD, INGOTS } from '../tables/money';
import type { Amount, Creature } from '../tables/rows';
import { tableOfRecords } from '../tables/table';
import { wild } from '../tables/wild';

/** The row of `CommonParams` with the hours at which the loot map is open. */
const HOURS = 83;
const FOREST_MAP = 102;
const ARENA_MAP = 103;
/** The scene of the fight for loot. */
export const LOOT = 160;
/** The camp from which players enter it. */
export const BEFORE = 87;
const CHEST_ENTRY = 19_010;
const CHEST_LOOK = 502;

const thief = wild(2161, '夺宝悍匪', 2003, 20, 420, 9);
const lord = { ...wild(2162, '夺宝魔王', 2007, 40, 6000, 26), lord: { type: 1, bars: 3 } };

/** A task of the loot map: open chests, or kill monsters. */
export interface LootTask {
  id: number;
  name: string;
  entry: number;
  look: number;
  times: number;
  /** The kind of the target: 1 monsters, 3 chests, 4 the boss. */
  kind: number;
  creature?: Creature;
  cells: readonly (readonly [x: number, y: number])[];
  rewards: readonly Amount[];
}

/** The tasks, with the cells of their targets and the rewards. */
export const lootTasks: readonly LootTask[] = [
  {
    id: 1,
    name: '宝箱',
    entry: CHEST_ENTRY,
    look: CHEST_LOOK,
    times: 5,
    kind: 3,
    cells: [
      [60, 78],
      [54, 72],
      [47, 64],
      [58, 62],
      [66, 54],
      [52, 46],
      [42, 40],
      [60, 40],
    ],
    rewards: [
      [GOLD, 2000],
      [FIRE_STONE, 1],
    ],
  },
  {
    id: 2,
    name: thief.name,
    entry: thief.entry,
    look: thief.look,
    times: 10,
    kind: 1,
    creature: thief,
    cells: [
      [52, 74],
      [50, 66],
      [56, 64],
      [62, 62],
      [56, 50],
      [46, 42],
      [62, 42],
    ],
    rewards: [
      [GOLD, 3000],
      [JADE, 1],
    ],
  },
  {
    id: 3,
    name: lord.name,
    entry: lord.entry,
    look: lord.look,
    times: 1,
    kind: 4,
    creature: lord,
    cells: [[58, 38]],
    rewards: [
      [INGOTS, 50],
      [COLD_IRON, 1],
    ],
  },
];

/** The places of all targets. A chest or monster comes back to the same place. */
export const spots = lootTasks.flatMap((task) => task.cells.map(([x, y]) => ({ task, x, y })));

/** The loot map, on which players fight for chests. */
export const lootTables: FeatureTables = {
  tables: {
    PkTask: tableOfRecords(
      lootTasks.map(({ id, name, entry, times, rewards, look }) => ({
        id,
        name,
        modeIds: [entry],
        times,
        reward: rewards,
        model: look,
      })),
    ),
    PkActivity: tableOfRecords(
      spots.map(({ task, x, y }, i) => ({
        id: i + 1,
        type: task.kind === 4 ? 1 : 0,
        clientType: task.kind,
        monsterId: task.entry,
        name: task.name,
        x,
        y,
      })),
    ),
  },
  rows: {
    CommonParams: [[HOURS, [0, 2359], []]],
    GameObjectName: [[CHEST_ENTRY, '宝箱', CHEST_LOOK]],
    PlayerPanelTrans: [[262, 262, BEFORE, [[25, 42]], 0]],
    WorldMapJump: [
      [247, BEFORE, 25, 30, '前往夺宝林', LOOT, 0, 64, 83, 100, 0],
      [248, LOOT, 68, 86, '离开夺宝林', BEFORE, 0, 25, 40, 100, 0],
    ],
  },
  creatures: [thief, lord],
  scenes: [
    {
      entry: BEFORE,
      areaName: '夺宝营地',
      screenId: ARENA_MAP,
      repopX: 25,
      repopY: 42,
      flags: 1,
      pkMode: [0],
    },
    { entry: LOOT, areaName: '夺宝林', screenId: FOREST_MAP, repopX: 64, repopY: 83, flags: 1 },
  ],
  notices: {
    lootTips1: '夺宝尚未开放',
    lootTips2: '你已在夺宝地图中',
    lootTips3: '请先返回主城',
    lootTips4: '今日采集次数已用完',
  },
};
