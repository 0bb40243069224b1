import { table } from './table';

/** What opens with the level: key of its rule, level, name, window, picture, and a first reward. */
export const functions = [
  { key: 1, level: 10, name: '熔炉', window: 9, style: 'furnace', reward: [12001, 2] },
  { key: 2, level: 15, name: '宠物', window: 307, style: 'pet', reward: [10039, 5] },
  { key: 3, level: 20, name: '坐骑', window: 308, style: 'ride', reward: [12002, 2] },
] as const;

/** Icons of the function menu: window, name, column and place in it. */
const menu = [
  { window: 1, name: '角色', line: 1, place: 0 },
  { window: 2, name: '背包', line: 1, place: 1 },
  { window: 3, name: '技能', line: 1, place: 2 },
  { window: 13, name: '设置', line: 1, place: 3 },
  { window: 307, name: '宠物', line: 2, place: 0 },
  { window: 308, name: '坐骑', line: 2, place: 1 },
  { window: 348, name: '勋章', line: 2, place: 2 },
  { window: 371, name: '预告', line: 2, place: 3 },
  { window: 603, name: '强化', line: 3, place: 0 },
  { window: 9, name: '神炉', line: 3, place: 2 },
  { window: 606, name: '幻神', line: 3, place: 1 },
  { window: 320, name: '领主', line: 3, place: 3 },
  { window: 15, name: '社交', line: 4, place: 0 },
  { window: 4, name: '好友', line: 4, place: 1 },
  { window: 623, name: '商城', line: 4, place: 2 },
  { window: 5, name: '队伍', line: 4, place: 3 },
] as const;

/** Windows that have neither an announcement nor an icon. */
const others = [{ window: 635, name: '诏令任务', style: 'edict', level: 8 }] as const;

/** Pages of the furnace, which open with it. */
const furnacePages = ['合成', '锻造', '分解'];

/** What is announced opens with its announcement. */
const levelOf = (window: number): number => functions.find((one) => one.window === window)?.level ?? 1;

const [BAG, COMPANIONS] = [2, 606];

/** Windows without a row are open. */
export const openingTables = {
  SystemOpenBtnInfo: table(
    'key mid subType pos style type isShow hshow closeWin midType upMid openType needValue name sysType plats line pos2 row eff',
    [
      ...functions.map(({ key, level, name, window, style }) => [
        ...[key, window, 0, 0, style, 0, 0, 1, 0, 0, [], 1, [level], name, 0, '', 0, 0],
      ]),
      ...others.map(({ window, name, style, level }) => [
        ...[100 + window, window, 0, 0, style, 0, 0, 1, 0, 0, [], 1, [level], name, 0, '', 0, 0],
      ]),
      // Whatever else asks whether there are teams.
      [10_005, 5, 1, 0, 'team', 0, 0, 1, 0, 0, [], 1, [1], '队伍', 0, '', 0, 0],
      // Icons of the bar beside the small map; what isn't urgent goes when the bar folds.
      [20_326, 326, 0, 1, 326, 1, 0, 1, 0, 0, [], 1, [1], '福利', 0, '', 0, 0, 1, 1],
      [20_319, 319, 0, 2, 319, 1, 0, 0, 0, 0, [], 1, [1], '七日登录', 7, '', 0, 0, 1, 0],
      [20_623, 623, 0, 3, 623, 1, 0, 0, 0, 0, [], 1, [1], '商城', 0, '', 0, 0, 1, 0],
      // Windows that lead back to the companions.
      [10_607, 607, 0, 0, 'cards', 0, 0, 1, 0, 1, [COMPANIONS], 1, [1], '幻神图鉴', 0, '', 0, 0],
      [10_630, 630, 0, 0, 'advice', 0, 0, 1, 0, 1, [COMPANIONS], 1, [1], '组合推荐', 0, '', 0, 0],
      // The summon slots in the bag, where companions come from.
      [10_202, 2, 2, 0, 'summon', 0, 0, 1, 0, 0, [], 1, [1], '召唤位', 0, '', 0, 0],
      ...furnacePages.map((name, i) => [
        ...[900 + i, 9, i + 1, 0, `furnace${i + 1}`, 0, 0, 1, 0, 0, [], 1, [levelOf(9)], name, 0, '', 0, 0],
      ]),
      ...menu.map(({ window, name, line, place }) => [
        ...[
          100 + window,
          window,
          0,
          0,
          `menu${window}`,
          0,
          0,
          1,
          0,
          // Whoever comes to the bag from the companions goes back to them.
          window === BAG ? 1 : 0,
          window === BAG ? [COMPANIONS] : [],
          1,
          [levelOf(window)],
          name,
          0,
          '',
          line,
          place,
        ],
      ]),
    ],
  ),
  // What the player may improve, with the window where it is done.
  SystemUpgrade: table('id name operateLink sameTime', [
    [3, '强化装备', 'operate,603', []],
    [7, '提升技能', 'operate,3', []],
    [8, '幻神升级', 'operate,606', []],
    [9, '幻神升星', 'operate,606,1', []],
    [11, '使用经验丹', 'operate,2', []],
  ]),
  SystemOpen: table(
    'id keyId openLevel openReincarnation icon reward openWin flyType',
    functions.map(({ key, level, window, style, reward }, i) => [
      ...[i + 1, key, level, 0, style, [reward], [[window, 0]], 1],
    ]),
  ),
};
