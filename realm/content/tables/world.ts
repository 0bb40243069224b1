import { rowsOf } from './features';
import type { Scene } from './rows';
import { FOREST, TOWN } from './scenes';
import { table, tableWithDefaults } from './table';

export { FOREST, TOWN };

/** Places in the town where the computer players walk to and stand together. */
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

// Bits of a scene's flags: whom players can walk through.
const PASS_ALL = 1;
const PASS_PLAYERS = 2;

const SIZES: Record<number, readonly [width: number, height: number]> = {
  101: [5600, 3528],
  102: [4480, 2800],
  103: [2800, 1792],
  104: [2800, 1792],
};

/** Places with monsters, by the map. An automatic fight goes there if it sees no monster. */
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
  // There are no monsters at the spring. The automatic fight leads the player into the water.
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
    // The panel of tasks has a second page with the bosses of the forest.
    specialList: 2,
    // If the player does nothing for two minutes, an automatic fight starts.
    hangUp: 1,
    hangUpTime: 120,
  },
  ...rowsOf('scenes'),
];

/** The cell at which players arrive, by the scene. */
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
  // Marks on the map: the wolf king (type 1), and good places for an automatic fight (type 2).
  BossMark: table('id mapid type entry x y', [
    [1, TOWN, 1, 2008, 40, 66],
    [2, FOREST, 2, 1, 54, 72],
    [3, FOREST, 2, 2, 60, 36],
  ]),
  // Effects on the maps: 801 the water of the fountain, 802 fireflies, 803 petals in the wind, 804 a fire.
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
