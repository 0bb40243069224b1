import { equipment, plainGear } from './equipment';
import { namedOf, rowsOf } from './features';
import {
  AMBER,
  AMETHYST,
  BANNER,
  BONE_AXE,
  CHOICE_BOX,
  COLD_IRON,
  COMPANION_ELIXIR,
  COMPANION_PILL,
  COMPANION_POWDER,
  EXPERIENCE_PILL,
  FIRE_STONE,
  FORTUNE_STONE,
  HERB,
  IRON,
  JADE,
  LARGE_EXPERIENCE_PILL,
  LARGE_POTION,
  LORD_BOX,
  LUCKY_STONE,
  MANA_POTION,
  QINGLUAN_CONTRACT,
  RANDOM_SCROLL,
  RENAME_CARD,
  RUBY_RING,
  SKILL_PAGE,
  SMALL_POTION,
  STAR_SOUL,
  STARTER_BOX,
  TALISMAN,
  TONIC,
  TOWN_SCROLL,
  WOLF_SKIN,
  YELUO_CONTRACT,
} from './itemIds';
import { DEFAULTS, type Item, spentIn, thing, Use } from './itemRows';
import { DIAMONDS, GOLD, INGOTS } from './money';
import type { Amount, Box } from './rows';
import { tableWithDefaults } from './table';

/** Colours of the items' names, by quality from 0. */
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

/** The `type` of equipment. */
const EQUIPMENT = 1;

// Windows in which players spend items.
const ROLE = 1;
const SKILLS = 3;
const FURNACE = 9;
const STRENGTHEN = 603;
const COMPANIONS = 606;

/** All items, those of the features included. */
export const items: readonly Item[] = [
  thing(GOLD, '金币', 1, 1, '通行的货币'),
  thing(INGOTS, '元宝', 2, 4, '贵重的货币'),
  thing(1010058, '经验', 30, 3, '积累到一定数量便能升级'),
  thing(DIAMONDS, '钻石', 3, 5, '稀有的货币'),
  thing(TONIC, '回春药', 11, 2, '立即恢复300点生命', { subtype: Use.heal, useParams: [300] }),
  thing(SMALL_POTION, '小型金创药', 104, 1, '恢复80点生命', { subtype: Use.heal, useParams: [80] }),
  thing(LARGE_POTION, '大型金创药', 12, 2, '恢复200点生命', {
    subtype: Use.heal,
    requiredlevel: 20,
    useParams: [200],
  }),
  thing(MANA_POTION, '魔法药水', 13, 1, '恢复60点生命与100点魔法', {
    subtype: Use.heal,
    useParams: [60, 100],
  }),
  thing(TOWN_SCROLL, '回城卷轴', 14, 2, '返回雾岭城', { subtype: Use.travel }),
  thing(RANDOM_SCROLL, '随机卷轴', 15, 1, '传送到附近一处', { subtype: Use.travel }),
  thing(180402, '荣誉值', 61, 4, '达成成就即可获得，用来提升勋章'),
  thing(19101, '荣誉值', 61, 4, '达成成就即可获得，用来提升勋章'),
  thing(19000, '金币', 1, 1, '通行的货币'),
  thing(SKILL_PAGE, '武学残卷', 19, 3, '记着失传的招式，学习和提升技能时要用', spentIn(SKILLS)),
  thing(HERB, '灵草', 23, 1, '采药人会收的草药', spentIn(FURNACE, 1)),
  thing(WOLF_SKIN, '狼皮', 16, 1, '还带着余温，每张可换10金币', { subtype: Use.getGold, useParams: [10] }),
  thing(FIRE_STONE, '赤焰石', 21, 3, '晋升官职、激活神兵与称号时使用', spentIn(ROLE, 2)),
  thing(JADE, '翠玉石', 22, 3, '激活时装与龙魂时使用', { useParams: [20], ...spentIn(ROLE, 3) }),
  thing(AMETHYST, '紫晶石', 28, 4, '在神炉中打造饰物时使用', spentIn(FURNACE, 2)),
  thing(AMBER, '琥珀石', 29, 5, '在神炉中合成唤神符时使用', spentIn(FURNACE, 1)),
  thing(IRON, '玄铁', 24, 4, '锻造装备、淬炼饰物的材料', spentIn(FURNACE, 2)),
  thing(COLD_IRON, '寒铁', 25, 5, '锻造装备、淬炼饰物的材料', spentIn(FURNACE, 2)),
  thing(LUCKY_STONE, '幸运石', 80, 3, '强化装备时放入，提高成功率', spentIn(STRENGTHEN)),
  thing(FORTUNE_STONE, '天运石', 81, 5, '强化高等级装备时放入，提高成功率', {
    ...spentIn(STRENGTHEN),
    lockTips: 1,
  }),
  thing(LARGE_EXPERIENCE_PILL, '洗髓丹', 111, 4, '服用后获得10000点经验', {
    subtype: Use.getExperience,
    useParams: [10_000],
  }),
  thing(RENAME_CARD, '改名卡', 17, 4, '为自己取一个新名字', { pageLanguage: 1 }),
  thing(CHOICE_BOX, '自选宝箱', 27, 5, '从中挑选一件珍宝', { subtype: Use.chooseFromBox }),
  thing(1018173, '仓库扩充令', 18, 3, '开启一格仓库', { subtype: Use.getStorageCell, statscountBtn: 1 }),
  thing(TALISMAN, '唤神符', 10, 4, '放入唤神位，片刻后化为珍宝', { type: 2, subtype: 6 }),
  // When a player finds the first one, the client shows him what to do with it.
  thing(1_010_113, '神圣·唤神符', 10, 5, '放入唤神位，片刻后化为珍宝', { type: 2, subtype: 6 }),
  thing(COMPANION_POWDER, '聚灵散', 112, 2, '幻神服用后获得100点经验', spentIn(COMPANIONS, 1)),
  thing(COMPANION_PILL, '聚灵丹', 113, 3, '幻神服用后获得1000点经验', spentIn(COMPANIONS, 1)),
  thing(COMPANION_ELIXIR, '九转聚灵丹', 114, 5, '幻神服用后获得10000点经验', spentIn(COMPANIONS, 1)),
  thing(STAR_SOUL, '星魂', 90, 4, '凝聚着幻神之力，用来提升幻神的星级', spentIn(COMPANIONS, 2)),
  thing(BANNER, '阵旗', 91, 4, '立旗成阵，可解锁幻神的阵位', spentIn(COMPANIONS, 3)),
  thing(QINGLUAN_CONTRACT, '青鸾契约', 92, 5, '使用后青鸾与你相伴，已有时化为星魂', {
    subtype: Use.getCompanion,
    useParams: [14_003, STAR_SOUL, 10],
  }),
  thing(YELUO_CONTRACT, '夜罗契约', 93, 6, '使用后夜罗与你相伴，已有时化为星魂', {
    subtype: Use.getCompanion,
    useParams: [14_004, STAR_SOUL, 15],
  }),
  thing(1019004, '小袋金币', 100, 1, '打开即得100金币', { subtype: Use.getGold, useParams: [100] }),
  thing(1019006, '大袋金币', 101, 3, '打开即得1000金币', { subtype: Use.getGold, useParams: [1000] }),
  thing(EXPERIENCE_PILL, '经验丹', 26, 3, '服用后获得5000点经验', {
    subtype: Use.getExperience,
    useParams: [5000],
    redpointShow: 1,
  }),
  thing(STARTER_BOX, '新手礼盒', 124, 3, '内有闯荡江湖的必备之物', {
    subtype: Use.openBox,
    redpointShow: 1,
  }),
  thing(LORD_BOX, '领主宝匣', 125, 6, '领主珍藏的宝匣', { subtype: Use.openBox, requiredlevel: 20 }),
  ...plainGear,
  ...equipment,
  ...rowsOf('items'),
];

/**
 * Boxes from which the player chooses one item, by the box. Each row has the item, the count, two numbers that nothing
 * reads, and the job that can choose it (0 for all).
 */
export const choices: Record<number, (readonly [...Amount, number, number, job: number])[]> = {
  [CHOICE_BOX]: [
    [BONE_AXE, 1, 0, 0, 0],
    [RUBY_RING, 1, 0, 0, 0],
    [FIRE_STONE, 5, 0, 0, 0],
    [IRON, 3, 0, 0, 0],
  ],
};

/** The contents of the boxes that players open, by the box. */
export const boxes: Record<number, Box> = {
  [STARTER_BOX]: {
    text: '打开后可获得以下物品',
    rewards: [
      [22104, 1],
      [22107, 1],
      [TONIC, 20],
      [RANDOM_SCROLL, 5],
      [GOLD, 500],
    ],
  },
  [LORD_BOX]: {
    text: '打开后可获得以下物品',
    rewards: [
      [22307, 1],
      [22404, 1],
      [23223, 1],
      [IRON, 5],
      [COLD_IRON, 2],
      [EXPERIENCE_PILL, 3],
      [INGOTS, 50],
    ],
  },
  ...namedOf('boxes'),
};

/** Kinds of drops, as the settings of the client number them. */
const Drop = { equipment: 1, ingots: 14, gold: 15, materials: 16, potions: 18 } as const;

/** The kind of drops that an item belongs to. */
function dropKindOf({ entry, type, subtype }: Item): number {
  if (type === EQUIPMENT) return Drop.equipment;
  if (subtype === Use.heal) return Drop.potions;
  if (entry === GOLD) return Drop.gold;
  return entry === INGOTS ? Drop.ingots : Drop.materials;
}

/** Players can use several of these items at once, and get as much as if they used them one by one. */
const USED_TOGETHER: readonly unknown[] = [Use.getGold, Use.getExperience, Use.getStorageCell];

/** The table of all items. */
export const itemTable = tableWithDefaults(
  DEFAULTS,
  items.map((item) => ({
    field4: COLORS[item.quality ?? 1],
    setType: dropKindOf(item),
    itemstatscount: !item.type && USED_TOGETHER.includes(item.subtype) ? 1 : 0,
    ...item,
  })),
);
