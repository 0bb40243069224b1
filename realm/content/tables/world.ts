import { rowsOf } from './features';
import type { Scene } from './rows';
import { FOREST, TOWN } from './scenes';
import { table, tableWithDefaults } from './table';

export { FOREST, TOWN };

/** Where the townspeople go and stand together. */
export const meetingPlaces: readonly { x: number; y: number }[] = [
  [82, 106],
  [90, 103],
  [95, 105],
  [95, 110],
  [95, 115],
  [91, 117],
  [84, 114],
  [79, 110],
  [77, 117],
  [79, 104],
  [86, 118],
  [75, 100],
  [75, 94],
  [70, 111],
  [72, 121],
  [88, 99],
  [66, 91],
].map(([x, y]) => ({ x, y }));

/** Bits of a scene's flags: who may be walked through. */
const PASS_ALL = 1;
const PASS_PLAYERS = 2;

const SIZES: Record<number, readonly [width: number, height: number]> = {
  101: [5600, 3528],
  102: [4480, 2800],
  103: [2800, 1792],
  104: [2800, 1792],
};

/** Where monsters are to be found on each map: an automatic fight that sees none looks there. */
const HAUNTS: Record<number, readonly (readonly [x: number, y: number])[]> = {
  101: [
    [60, 88],
    [48, 78],
    [42, 98],
  ],
  102: [
    [54, 72],
    [40, 50],
    [60, 36],
  ],
  103: [
    [18, 24],
    [32, 26],
    [32, 40],
    [18, 40],
    [25, 33],
  ],
  // Nothing lives at the spring; who looks for a fight there bathes.
  104: [[25, 38]],
};

export const scenes: readonly Scene[] = [
  { entry: TOWN, screenId: 101, areaName: '雾岭城', repopX: 88, repopY: 109, flags: PASS_ALL },
  {
    entry: FOREST,
    screenId: 102,
    areaName: '迷雾林',
    repopX: 64,
    repopY: 83,
    flags: PASS_PLAYERS,
    level: 10,
    // Beside the tasks one may see its bosses.
    specialList: 2,
    // Who stands idle here starts to fight.
    hangUp: 1,
    hangUpTime: 120,
  },
  ...rowsOf('scenes'),
];

/** Where one comes to on a scene. */
export const arrivals: Record<number, { x: number; y: number }> = Object.fromEntries(
  scenes.map(({ entry, repopX: x, repopY: y }) => [entry, { x, y }]),
);

export const worldTables = {
  WorldMapInfo: tableWithDefaults(
    {
      id: 0,
      entry: 0,
      screenId: 0,
      areaName: '',
      minLevelHeroic: 0,
      flags: 0,
      flagsMap: [],
      size: [],
      type: 1,
      subType: 0,
      pkMode: [0, 1, 2, 4, 5],
      isLookInfo: 1,
      resurrection: 0,
      repopX: 0,
      repopY: 0,
      hangUp: 0,
      hangUpTime: 0,
      hangUpLsit: [],
      specialList: 0,
      specialListOpen: 0,
      level: 1,
    },
    scenes.map((scene) => ({
      id: scene.entry,
      size: SIZES[scene.screenId],
      hangUpLsit: HAUNTS[scene.screenId],
      ...scene,
    })),
  ),
  WorldMapJump: table(
    'entry screenId repopX repopY name jScreenId jEntry jRepopX jRepopY resource PlayerPanel',
    [
      [1, TOWN, 18, 30, '前往迷雾林', FOREST, 2, 64, 83, 100, 0],
      [2, FOREST, 68, 86, '返回雾岭城', TOWN, 1, 21, 34, 100, 0],
    ],
  ),
  PlayerPanelTrans: table('entry transId mapId randomPos npcId', [
    [1, 1, TOWN, [[88, 109]], 12001],
    [2, 2, FOREST, [[64, 83]], 0],
    [
      3,
      3,
      FOREST,
      [
        [33, 42],
        [36, 44],
        [31, 45],
      ],
      0,
    ],
  ]),
  // On the map: the wolf king (1), and where one fights well by itself (2).
  BossMark: table('id mapid type entry x y', [
    [1, TOWN, 1, 2008, 40, 66],
    [2, FOREST, 2, 1, 54, 72],
    [3, FOREST, 2, 2, 60, 36],
  ]),
  // Fountain water, fireflies, drifting petals and a fire.
  SceneEffect: table('uid effid x y mapId num', [
    [1, 801, 86, 101, TOWN, 0],
    [2, 802, 81, 112, TOWN, 0],
    [3, 803, 76, 107, TOWN, 0],
    [4, 803, 82, 120, TOWN, 0],
    [5, 802, 92, 121, TOWN, 0],
    [6, 804, 62, 80, FOREST, 0],
    [7, 802, 52, 70, FOREST, 0],
    [8, 802, 40, 52, FOREST, 0],
  ]),
};
