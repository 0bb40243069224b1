import { activityOpenings } from './daily';
import { rowsOf } from './features';
import { FIRE_STONE, JADE, TONIC } from './itemIds';
import { barIcon, DEFAULTS, menuIcon, type Opening, opens } from './openingRows';
import { table, tableOfRecords, tableWithDefaults } from './table';

/** Windows that are announced before they open: the level, the window, its picture, and a reward for the first visit. */
export const functions = [
  { level: 10, window: 9, style: 'furnace', reward: [FIRE_STONE, 2] },
  { level: 15, window: 307, style: 'pet', reward: [TONIC, 5] },
  { level: 20, window: 308, style: 'ride', reward: [JADE, 2] },
] as const;

/** The window of companions. */
const COMPANIONS = 606;
/** For windows that replace the window of companions. It opens again when they are closed. */
const backToCompanions = { midType: 1, upMid: [COMPANIONS] };

/** The level at which a window opens; 1 if it isn't announced. */
export const levelOf = (window: number): number => functions.find((row) => row.window === window)?.level ?? 1;

/** The pages of the furnace that open together with it. */
const furnacePages = ['合成', '锻造', '分解'];

/** All opening rules, those of the features included. A window without a rule is always open. */
export const openings: readonly Opening[] = [
  // Other features ask this rule whether the player can join teams.
  { key: 10_005, mid: 5, subType: 1, style: 'team', name: '队伍' },
  { ...barIcon(623, '商城', 1, 3), hshow: 0 },
  { key: 10_607, mid: 607, style: 'cards', name: '幻神图鉴', ...backToCompanions },
  { key: 10_630, mid: 630, style: 'advice', name: '组合推荐', ...backToCompanions },
  // The summon slots in the bag.
  { key: 10_202, mid: 2, subType: 2, style: 'summon', name: '唤神位' },
  ...furnacePages.map((name, i) => opens(9, name, levelOf(9), i + 1)),
  menuIcon(1, '角色', 1, 1, 0),
  { ...menuIcon(2, '背包', 1, 1, 1), ...backToCompanions },
  menuIcon(3, '技能', 1, 1, 2),
  menuIcon(13, '设置', 1, 1, 3),
  menuIcon(307, '宠物', 2, levelOf(307), 0),
  menuIcon(308, '坐骑', 2, levelOf(308), 1),
  menuIcon(348, '勋章', 2, 1, 2),
  menuIcon(371, '预告', 2, 1, 3),
  menuIcon(603, '强化', 3, 1, 0),
  menuIcon(606, '幻神', 3, 1, 1),
  menuIcon(9, '神炉', 3, levelOf(9), 2),
  menuIcon(15, '社交', 4, 1, 0),
  menuIcon(5, '队伍', 4, 1, 3),
  { ...opens(4, '好友名册', 60), key: 100_400 },
  opens(393, '兑换礼包码', 60),
  opens(110, '健康游戏', 60),
  ...rowsOf('openings'),
  ...activityOpenings,
];

export const openingTables = {
  SystemOpenBtnInfo: tableWithDefaults(DEFAULTS, openings),
  // Things that the button 变强 reminds the player to improve, with the window for each.
  SystemUpgrade: table('id name operateLink sameTime', [
    [3, '强化装备', 'operate,603', []],
    [4, '淬炼装备', 'operate,603,2', []],
    [7, '提升技能', 'operate,3', []],
    [8, '幻神升级', 'operate,606', []],
    [9, '幻神升星', 'operate,606,2', []],
    [11, '使用经验丹', 'operate,2', []],
    [12, '合成曜霜装备', 'operate,600', []],
  ]),
  SystemOpen: tableOfRecords(
    functions.map(({ level, window, style, reward }, i) => ({
      id: i + 1,
      keyId: opens(window, '', level).key,
      openLevel: level,
      openReincarnation: 0,
      icon: style,
      reward: [reward],
      openWin: [[window, 0]],
      flyType: 1,
    })),
  ),
};
