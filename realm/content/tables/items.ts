import { equipment, plainGear } from './equipment';
import { namedOf, rowsOf } from './features';
import { COMMON, type Item, spentIn, thing } from './itemRows';
import type { Amount, Box } from './rows';
import { tableWithDefaults } from './table';

const COLORS = [
  '#d9c7a0',
  '#ffffff',
  '#5fd35f',
  '#5aa9ff',
  '#c583ff',
  '#ff9c33',
  '#f2584b',
  '#ff5ad2',
  '#ffe14a',
];

/** Windows in which things are spent. */
const ROLE = 1;
const SKILLS = 3;
const FURNACE = 9;
const STRENGTHEN = 603;
const COMPANIONS = 606;

export const items: readonly Item[] = [
  thing(1019000, '金币', 1, 1, '通行的货币'),
  thing(1019095, '元宝', 2, 4, '贵重的货币'),
  thing(1010058, '经验', 30, 3, '积累到一定数量便能升级'),
  thing(1010080, '钻石', 3, 5, '稀有的货币'),
  thing(10037, '回春药', 11, 2, '立即恢复300点生命', { subtype: 1, useParams: [300] }),
  thing(10038, '小型金创药', 104, 1, '恢复80点生命', { subtype: 1, useParams: [80] }),
  thing(10039, '大型金创药', 12, 2, '恢复200点生命', { subtype: 1, requiredlevel: 20, useParams: [200] }),
  thing(10040, '魔法药水', 13, 1, '恢复60点生命与100点魔法', { subtype: 1, useParams: [60, 100] }),
  thing(1010056, '回城卷轴', 14, 2, '返回雾岭城', { subtype: 2 }),
  thing(1010055, '随机卷轴', 15, 1, '传送到附近一处', { subtype: 2 }),
  thing(180402, '荣誉值', 61, 4, '达成成就即可获得，用来提升勋章'),
  thing(19101, '荣誉值', 61, 4, '达成成就即可获得，用来提升勋章'),
  thing(19000, '金币', 1, 1, '通行的货币'),
  thing(12101, '武学残卷', 19, 3, '记着失传的招式，学习和提升技能时要用', spentIn(SKILLS)),
  thing(11001, '灵草', 23, 1, '采药人会收的草药', spentIn(FURNACE, 1)),
  thing(11002, '狼皮', 16, 1, '还带着余温，每张可换10金币', { subtype: 8, useParams: [10] }),
  thing(12001, '赤焰石', 21, 3, '晋升官职、激活神兵与称号时使用', spentIn(ROLE, 2)),
  thing(12002, '翠玉石', 22, 3, '激活时装与龙魂时使用', { useParams: [20], ...spentIn(ROLE, 3) }),
  thing(12003, '紫晶石', 28, 4, '在神炉中打造饰物时使用', spentIn(FURNACE, 2)),
  thing(12004, '琥珀石', 29, 5, '在神炉中合成唤神符时使用', spentIn(FURNACE, 1)),
  thing(15200, '玄铁', 24, 4, '淬炼兵器的材料', spentIn(FURNACE, 2)),
  thing(15201, '寒铁', 25, 5, '淬炼兵器的材料', spentIn(FURNACE, 2)),
  thing(14008, '幸运石', 80, 3, '强化装备时放入，提高成功率', spentIn(STRENGTHEN)),
  thing(14002, '天运石', 81, 5, '强化高等级装备时放入，提高成功率', { ...spentIn(STRENGTHEN), lockTips: 1 }),
  thing(10033, '洗髓丹', 111, 4, '服用后获得10000点经验', { subtype: 12, useParams: [10_000] }),
  thing(10086, '改名卡', 17, 4, '为自己取一个新名字', { pageLanguage: 1 }),
  thing(10201, '自选宝箱', 27, 5, '从中挑选一件珍宝', { subtype: 5 }),
  thing(1018173, '仓库扩充令', 18, 3, '开启一格仓库', { subtype: 25, statscountBtn: 1 }),
  thing(13001, '唤神符', 10, 4, '放入唤神位，片刻后化为珍宝', { type: 2, subtype: 6 }),
  // The client shows the player what to do with this one.
  thing(1_010_113, '神圣·唤神符', 10, 5, '放入唤神位，片刻后化为珍宝', { type: 2, subtype: 6 }),
  thing(13021, '聚灵散', 112, 2, '幻神服用后获得100点经验', spentIn(COMPANIONS, 1)),
  thing(13022, '聚灵丹', 113, 3, '幻神服用后获得1000点经验', spentIn(COMPANIONS, 1)),
  thing(13023, '九转聚灵丹', 114, 5, '幻神服用后获得10000点经验', spentIn(COMPANIONS, 1)),
  thing(13024, '星魂', 90, 4, '凝聚着幻神之力，用来提升幻神的星级', spentIn(COMPANIONS, 2)),
  thing(13025, '阵旗', 91, 4, '立旗成阵，可解锁幻神的阵位', spentIn(COMPANIONS, 3)),
  thing(13026, '青鸾契约', 92, 5, '使用后青鸾与你相伴，已有时化为星魂', {
    subtype: 19,
    useParams: [14_003, 13_024, 10],
  }),
  thing(13027, '夜罗契约', 93, 6, '使用后夜罗与你相伴，已有时化为星魂', {
    subtype: 19,
    useParams: [14_004, 13_024, 15],
  }),
  thing(1019004, '小袋金币', 100, 1, '打开即得100金币', { subtype: 8, useParams: [100] }),
  thing(1019006, '大袋金币', 101, 3, '打开即得1000金币', { subtype: 8, useParams: [1000] }),
  thing(10301, '经验丹', 26, 3, '服用后获得5000点经验', { subtype: 12, useParams: [5000], redpointShow: 1 }),
  thing(10202, '新手礼盒', 124, 3, '内有闯荡江湖的必备之物', {
    subtype: 3,
    redpointShow: 1,
  }),
  thing(10203, '领主宝匣', 125, 6, '领主珍藏的宝匣', { subtype: 3, requiredlevel: 20 }),
  ...plainGear,
  ...equipment,
  ...rowsOf('items'),
];

/** Boxes out of which the player chooses one thing: how many, two fields that nobody reads, and for which job. */
export const choices: Record<number, (readonly [...Amount, number, number, job: number])[]> = {
  10201: [
    [20004, 1, 0, 0, 0],
    [20301, 1, 0, 0, 0],
    [12001, 5, 0, 0, 0],
    [15200, 3, 0, 0, 0],
  ],
};

export const boxes: Record<number, Box> = {
  10202: {
    text: '打开后可获得以下物品',
    rewards: [
      [22104, 1],
      [22107, 1],
      [10037, 20],
      [1010055, 5],
      [1019000, 500],
    ],
  },
  10203: {
    text: '打开后可获得以下物品',
    rewards: [
      [22307, 1],
      [22404, 1],
      [23223, 1],
      [15200, 5],
      [15201, 2],
      [10301, 3],
      [1019095, 50],
    ],
  },
  ...namedOf('boxes'),
};

const GEAR = 1;
const INGOTS = 14;
const GOLD = 15;
const MATERIALS = 16;
const POTIONS = 18;
const MONEY: Record<number, number> = { 1019000: GOLD, 1019095: INGOTS };

function pickKind({ entry, type, subtype }: Item): number {
  if (type === 1) return GEAR;
  if (subtype === 1) return POTIONS;
  return MONEY[entry] ?? MATERIALS;
}

/** Money, experience and cells of the storage: of those a pile brings as much as all its pieces. */
const IN_PILES: readonly unknown[] = [8, 12, 25];

export const itemTable = tableWithDefaults(
  COMMON,
  items.map((item) => ({
    field4: COLORS[item.quality ?? 1],
    setType: pickKind(item),
    itemstatscount: !item.type && IN_PILES.includes(item.subtype) ? 1 : 0,
    ...item,
  })),
);
