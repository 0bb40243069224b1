/**
 * Builds the game's tables as plain objects, and holds the interface's texts beside them. Rows are
 * written as bare lists of cells, and `table` pairs them with a string of column names, so the
 * position of a cell alone decides which column it belongs to. `buildTables` widens the short item
 * list into full rows, calculates the level rows, and returns everything keyed by table name. It
 * changes no shared state, so each call gives a new result. `texts` doesn't pass through `table`.
 */
type Cell = string | number | boolean | readonly unknown[] | null;

/** A table as the archive holds it: the column names, and rows in their order. */
function table(columns: string, rows: readonly (readonly Cell[])[]): object {
  // The order of the names must match the order of the cells in each row, since nothing here
  // compares their numbers. A name left out in the middle would shift all later columns by one.
  const names = columns.split(' ');
  // `Index` counts from 0, but `Data` counts from 1: 'key exp level' gives key 0, exp 1, level 2,
  // while the first row is under 1. The keys of `Data` are row positions, not ids. Without rows,
  // `Data` is empty and `Index` still lists the columns.
  return {
    Index: Object.fromEntries(names.map((name, i) => [name, i])),
    Data: Object.fromEntries(rows.map((row, i) => [i + 1, row])),
  };
}

/**
 * The map's `entry` in `WorldMapInfo`. Jumps and NPCs refer to the map by the same number.
 */
export const TOWN = 12;
/**
 * Not to be confused with the 101 in the town's row of `WorldMapInfo`, which is a `screenId`.
 */
export const FOREST = 101;

/** Items: id, name, kind, subkind, slot, job, level, quality, picture. */
const items: [number, string, number, number, number, number, number, number, number][] = [
  [1019000, '金币', 2, 0, 0, 0, 0, 1, 1],
  [1019095, '元宝', 2, 0, 0, 0, 0, 4, 2],
  [1010080, '钻石', 2, 0, 0, 0, 0, 5, 3],
  [10001, '小型金创药', 2, 1, 0, 0, 1, 1, 11],
  [10002, '大型金创药', 2, 1, 0, 0, 20, 2, 12],
  [10003, '魔法药水', 2, 1, 0, 0, 1, 1, 13],
  [10004, '回城卷轴', 2, 2, 0, 0, 1, 2, 14],
  [20001, '新手长剑', 1, 0, 1, 1, 1, 1, 310011],
  [20002, '桃木法杖', 1, 0, 1, 2, 1, 1, 310012],
  [20003, '青玉剑', 1, 0, 1, 3, 1, 2, 310013],
  [20004, '碎骨战斧', 1, 0, 1, 1, 30, 4, 310014],
  [20101, '赤甲', 1, 0, 2, 1, 1, 2, 1001],
  [20102, '蓝袍', 1, 0, 2, 2, 1, 2, 1002],
  [20103, '道袍', 1, 0, 2, 3, 1, 2, 1003],
];

/** Every table of the realm. */
export function buildTables(): Record<string, object> {
  // One row for each job and level, 450 in all. The key joins both: job 2 at level 37 gets 20037.
  const levels: Cell[][] = [];
  for (const job of [1, 2, 3]) {
    // The experience grows a little slower than the square of the level and is the same for all
    // jobs: 80 at level 1, 299 at level 2.
    for (let level = 1; level <= 150; level++)
      levels.push([10_000 * job + level, Math.round(80 * level ** 1.9), level]);
  }
  // An item's level fills three columns: item 20004 has 30 as `requiredlevel`, `itemlevel` and
  // `level`. A list inside a row, such as a map's size, is a single cell.
  return {
    ItemCfg: table(
      'entry name1 type subtype inventorytype allowableclass allowablerace requiredlevel quality displayId itemlevel level advance flags field4',
      items.map(([entry, name, type, subtype, slot, job, level, quality, picture]) => [
        entry,
        name,
        type,
        subtype,
        slot,
        job,
        0,
        level,
        quality,
        picture,
        level,
        level,
        0,
        0,
        '',
      ]),
    ),
    Lang: table('key des', [
      ['recharge_Tips', '元宝不足，是否前往充值？'],
      ['tips_bag_full', '背包已满'],
    ]),
    PlayerLevelUpInfo: table('key exp level', levels),
    WorldMapInfo: table(
      'entry screenId areaName minLevelHeroic flags size type subType pkMode isLookInfo resurrection',
      [
        [TOWN, 101, '雾岭城', 0, 7, [5600, 3528], 1, 0, [0, 1, 2, 4, 5], 0, 0],
        [FOREST, 102, '迷雾林', 0, 7, [4480, 2800], 1, 0, [0, 1, 2, 4, 5], 0, 0],
      ],
    ),
    WorldMapJump: table(
      'entry screenId repopX repopY name jScreenId jEntry jRepopX jRepopY resource PlayerPanel',
      [
        [1, TOWN, 18, 30, '前往迷雾林', FOREST, 2, 64, 83, 100, 0],
        [2, FOREST, 68, 86, '返回雾岭城', TOWN, 1, 21, 34, 100, 0],
      ],
    ),
    PlayerPanelTrans: table('entry transId mapId randomPos npcId', []),
    CreatureNpc: table('id map x y name displayId npcDis topY factionId title', [
      [12001, TOWN, 84, 104, '老村长', 1779, 3, -118, 0, ''],
      [12012, TOWN, 91, 106, '铁匠老赵', 1780, 3, -118, 0, ''],
      [12004, TOWN, 91, 112, '仓库管理员', 1781, 3, -118, 0, ''],
      [12005, TOWN, 80, 107, '城门守卫', 1782, 3, -118, 0, ''],
      [12006, FOREST, 64, 81, '采药人', 1781, 3, -118, 0, ''],
    ]),
    CreatureProto: table('entry name displayId colorId level atlasId antiZhanshaShow bloodId', [
      [2001, '梅花鹿', 2001, 0, 3, 0, 0, 1],
      [2002, '灰狼', 2002, 0, 8, 0, 0, 1],
      [2003, '骷髅战士', 2003, 1, 15, 0, 0, 1],
      [2004, '食人魔', 2004, 4, 25, 0, 0, 1],
    ]),
    BloodHigh: table('displayId topY', [
      [2001, -92],
      [2002, -68],
      [2003, -112],
      [2004, -150],
    ]),
    GameObjectName: table('entry name displayId', [[131, '灵草', 131]]),
    SceneEffect: table('uid mapId effid x y', []),
    KeyCode: table('id keyCode name', [
      [1, 49, '1'],
      [2, 50, '2'],
      [3, 51, '3'],
      [4, 52, '4'],
    ]),
    CommonParams: table('id Params Params2', [
      [2, [1000], []],
      [100, [80], []],
      [101, [2, 20], []],
      [122, [1], []],
      [123, [2], []],
    ]),
    attribute: table('id key name number type explain', [
      [1, 'maxattack', '攻击', 1, 1, '造成的伤害'],
      [1, 'maxdefence', '防御', 1, 1, '减少受到的伤害'],
      [1, 'maxhp', '生命', 1, 1, '归零时倒下'],
    ]),
    Buff: table('entry display color effect type duration', []),
    FirstEquip: table('id', [[1]]),
    Broadcast: table('entry startWeek time level openday priority interval text', []),
    SystemOpenBtnInfo: table('id', []),
    FlagCommon: table('id parameter', [
      [1, [1002, 310012]],
      [2, [1001, 310011]],
    ]),
  };
}

/** The interface's texts. */
export const texts: Record<string, string> = {
  timeyear: '年',
  timemonth: '月',
  timeday: '天',
  timeday2: '日',
  timehour: '时',
  timeminute: '分',
  timesecond: '秒',
  err_serverclose_13: "<br><br><font color='#ff0000'>连接断开，请确定网络状况后点击立即刷新</font>",
  err_serverclose_12: "<br><br><font color='#ff0000'>连接断开，请确定网络状况后点击立即刷新</font>",
  err_1616_3: '当前不允许更改攻击模式',
  err_1801_2: '不能添加自己',
  err_2040_1: '操作失败',
  tips_safe_area: '您已进入安全区',
  tips_danger_area: '您已离开安全区，请注意安全',
  pk_mode_0: '和平',
  pk_mode_1: '全体',
  pk_mode_2: '善恶',
  pk_mode_3: '阵营',
  pk_mode_4: '公会',
  pk_mode_5: '组队',
  pk_mode_6: '跨服',
};
