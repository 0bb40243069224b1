import { type Cell, table } from './table';

/** Scene ids. */
export const TOWN = 12;
export const FOREST = 101;

/** A kind of monster, with what it may leave behind. */
export interface Creature {
  entry: number;
  name: string;
  look: number;
  level: number;
  hp: number;
  attack: number;
  /** Height of the head bar over the foot point. */
  height: number;
  drops: readonly number[];
}

export const creatures: readonly Creature[] = [
  {
    entry: 2001,
    name: '梅花鹿',
    look: 2001,
    level: 3,
    hp: 60,
    attack: 3,
    height: 92,
    drops: [1019000, 10038],
  },
  {
    entry: 2002,
    name: '灰狼',
    look: 2002,
    level: 8,
    hp: 160,
    attack: 8,
    height: 70,
    drops: [1019000, 11002, 20401],
  },
  {
    entry: 2006,
    name: '野猪',
    look: 2006,
    level: 10,
    hp: 240,
    attack: 9,
    height: 66,
    drops: [1019000, 10038, 20201],
  },
  {
    entry: 2005,
    name: '青鳞蛇',
    look: 2005,
    level: 13,
    hp: 280,
    attack: 14,
    height: 78,
    drops: [1019000, 10040, 12002],
  },
  {
    entry: 2003,
    name: '骷髅战士',
    look: 2003,
    level: 15,
    hp: 400,
    attack: 16,
    height: 108,
    drops: [1019000, 20004, 10039],
  },
  {
    entry: 2004,
    name: '食人魔',
    look: 2004,
    level: 25,
    hp: 1200,
    attack: 30,
    height: 146,
    drops: [1019095, 20005, 20104, 20301],
  },
];

/** Where one comes to on a scene. */
export const arrivals: Record<number, { x: number; y: number }> = {
  [TOWN]: { x: 88, y: 109 },
  [FOREST]: { x: 64, y: 83 },
};

const map = (
  scene: number,
  screen: number,
  name: string,
  size: [number, number],
  level: number,
): readonly Cell[] => {
  const { x, y } = arrivals[scene];
  return [scene, scene, screen, name, 0, 7, 0, size, 1, 0, [0, 1, 2, 4, 5], 0, 0, x, y, 1, 0, [], level];
};

export const worldTables = {
  WorldMapInfo: table(
    'id entry screenId areaName minLevelHeroic flags flagsMap size type subType pkMode isLookInfo resurrection repopX repopY hangUp hangUpTime hangUpLsit level',
    [map(TOWN, 101, '雾岭城', [5600, 3528], 1), map(FOREST, 102, '迷雾林', [4480, 2800], 10)],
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
  ]),
  CreatureNpc: table('id map x y name displayId npcDis topY factionId title', [
    [12001, TOWN, 84, 104, '老村长', 1779, 3, 118, 0, ''],
    [12012, TOWN, 91, 106, '铁匠老赵', 1780, 3, 118, 0, ''],
    [12004, TOWN, 91, 112, '仓库管理员', 1781, 3, 112, 0, ''],
    [12005, TOWN, 80, 107, '城门守卫', 1782, 3, 118, 0, ''],
    [12006, FOREST, 64, 81, '采药人', 1781, 3, 112, 0, ''],
  ]),
  CreatureProto: table(
    'entry name displayId colorId level atlasId antiZhanshaShow bloodId',
    creatures.map(({ entry, name, look, level }) => [
      entry,
      name,
      look,
      level > 20 ? 4 : level > 12 ? 1 : 0,
      level,
      0,
      0,
      0,
    ]),
  ),
  BloodHigh: table(
    'displayId topY',
    creatures.map(({ look, height }) => [look, height]),
  ),
  GameObjectName: table('entry name displayId', [[501, '灵草', 501]]),
  SceneEffect: table('uid effid x y mapId', [[1, 13, 84, 111, TOWN]]),
};
