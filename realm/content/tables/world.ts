import { FOREST, TOWN } from './scenes';
import { type Cell, table, tableOf } from './table';
import { npcTalks } from './tasks';

export { FOREST, TOWN };

/** Where one comes to on a scene. */
export const arrivals: Record<number, { x: number; y: number }> = {
  [TOWN]: { x: 88, y: 109 },
  [FOREST]: { x: 64, y: 83 },
};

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
const [PASS_ALL, PASS_PLAYERS] = [1, 2];

const scenes: readonly (Record<string, Cell> & { entry: number })[] = [
  {
    entry: TOWN,
    screenId: 101,
    areaName: '雾岭城',
    size: [5600, 3528],
    flags: PASS_ALL,
    level: 1,
  },
  {
    entry: FOREST,
    screenId: 102,
    areaName: '迷雾林',
    size: [4480, 2800],
    flags: PASS_PLAYERS,
    level: 10,
    // Who stands idle here starts to fight.
    hangUp: 1,
    hangUpTime: 120,
    hangUpLsit: [
      [54, 72],
      [40, 50],
      [60, 36],
    ],
  },
];

export const worldTables = {
  WorldMapInfo: tableOf(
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
      level: 1,
    },
    scenes.map((scene) => ({
      ...scene,
      id: scene.entry,
      repopX: arrivals[scene.entry].x,
      repopY: arrivals[scene.entry].y,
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
  // A title is the name of its picture.
  CreatureNpc: table(
    'id map x y name displayId npcDis topY factionId title talk talkBtn transid openWin',
    [
      [12001, TOWN, 85, 105, '老村长', 1779, 2, 118, 0, 'elder'],
      [12012, TOWN, 92, 105, '铁匠老赵', 1780, 2, 118, 0, 'smith'],
      [12004, TOWN, 92, 114, '仓库管理员', 1781, 2, 112, 0, 'store'],
      [12005, TOWN, 78, 101, '城门守卫', 1782, 2, 118, 0, ''],
      [12010, TOWN, 80, 110, '诏令使', 1782, 2, 118, 0, ''],
      [12052, TOWN, 80, 115, '医师白芷', 1781, 2, 112, 0, ''],
      // Who leads to the bosses of a map has the map's number.
      [FOREST, TOWN, 87, 118, '猎魔使', 1782, 2, 118, 0, ''],
      [12006, FOREST, 64, 81, '采药人', 1781, 2, 112, 0, ''],
    ].map((row) => {
      const { talk = '', button, choice = 0, transfer = 0, window } = npcTalks[Number(row[0])] ?? {};
      return [...row, talk, button ? [button, 0, choice] : [], transfer, window ? `${window}_0` : ''];
    }),
  ),
  // On the map: the wolf king (1), and where one fights well by itself (2).
  BossMark: table('id mapid type entry x y', [
    [1, TOWN, 1, 2008, 40, 66],
    [2, FOREST, 2, 1, 54, 72],
    [3, FOREST, 2, 2, 60, 36],
  ]),
  // Fountain water, fireflies, drifting petals and a fire.
  SceneEffect: table('uid effid x y mapId', [
    [1, 801, 86, 101, TOWN],
    [2, 802, 81, 112, TOWN],
    [3, 803, 76, 107, TOWN],
    [4, 803, 82, 120, TOWN],
    [5, 802, 92, 121, TOWN],
    [6, 804, 62, 80, FOREST],
    [7, 802, 52, 70, FOREST],
    [8, 802, 40, 52, FOREST],
  ]),
};
