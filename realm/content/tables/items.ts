import { type Cell, tableOf } from './table';

/** Equipment slots. */
const [WEAPON, DRESS, HELMET, RING, BOOTS] = [1, 2, 3, 5, 8];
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

const COMMON = {
  entry: 0,
  name1: '',
  field4: '',
  type: 0,
  subtype: 0,
  inventorytype: 0,
  allowableclass: 0,
  allowablerace: 0,
  requiredlevel: 1,
  spquiredlevel: 0,
  itemlevel: 1,
  level: 1,
  advance: 0,
  flags: 0,
  quality: 1,
  suitType: 0,
  autoUse: 0,
  autoUse2: 0,
  isStrengthen: 0,
  /** How many lie on one slot. */
  pageLanguage: 1,
  itemstatscount: 0,
  statscountBtn: 0,
  Popup: 0,
  useParams: [],
  operateLink: '',
  description: '',
  equipDes: '',
  displayId: 0,
  displayId2: 0,
  lockTips: 0,
  redpointShow: 0,
  /** Kind under which the player chooses what it picks up. */
  setType: 0,
  maxhp: 0,
  minattack: 0,
  maxattack: 0,
  minmagic: 0,
  maxmagic: 0,
  mintao: 0,
  maxtao: 0,
  mindefence: 0,
  maxdefence: 0,
};

type Item = Partial<Record<keyof typeof COMMON, Cell>> & {
  entry: number;
  name1: string;
  displayId: number;
  quality?: number;
};

const thing = (
  entry: number,
  name1: string,
  displayId: number,
  quality: number,
  description: string,
  more = {},
): Item => ({
  entry,
  name1,
  displayId,
  quality,
  description,
  pageLanguage: 999,
  itemstatscount: 1,
  ...more,
});

const gear = (
  entry: number,
  name1: string,
  displayId: number,
  [slot, job, level, quality]: [number, number, number, number],
  stats: Partial<Item>,
): Item => ({
  entry,
  name1,
  displayId,
  quality,
  type: 1,
  inventorytype: slot,
  allowableclass: job,
  requiredlevel: level,
  itemlevel: level,
  level,
  displayId2: slot === WEAPON || slot === DRESS ? displayId : 0,
  isStrengthen: 1,
  ...stats,
});

export const items: readonly Item[] = [
  thing(1019000, '金币', 1, 1, '通行的货币'),
  thing(1019095, '元宝', 2, 4, '贵重的货币'),
  thing(1010080, '钻石', 3, 5, '稀有的货币'),
  thing(10037, '回春药', 11, 2, '立即恢复300点生命', { subtype: 1, useParams: [300] }),
  thing(10038, '小型金创药', 11, 1, '恢复80点生命', { subtype: 1, useParams: [80] }),
  thing(10039, '大型金创药', 12, 2, '恢复200点生命', { subtype: 1, requiredlevel: 20, useParams: [200] }),
  thing(10040, '魔法药水', 13, 1, '恢复100点魔法', { subtype: 1, useParams: [0, 100] }),
  thing(1010056, '回城卷轴', 14, 2, '返回雾岭城', { subtype: 2 }),
  thing(1010055, '随机卷轴', 15, 1, '传送到附近一处', { subtype: 2 }),
  thing(12101, '武学残卷', 14, 3, '记着失传的招式，学习和提升技能时要用'),
  thing(11001, '灵草', 23, 1, '采药人会收的草药'),
  thing(11002, '狼皮', 16, 1, '还带着余温'),
  thing(12001, '赤焰石', 21, 3, '镶嵌材料'),
  thing(12002, '翠玉石', 22, 3, '镶嵌材料'),
  thing(15200, '玄铁', 24, 4, '淬炼兵器的材料'),
  thing(15201, '寒铁', 25, 5, '淬炼兵器的材料'),
  thing(10033, '洗髓丹', 26, 4, '重塑属性的丹药'),
  thing(10086, '改名卡', 17, 4, '为自己取一个新名字', { pageLanguage: 1, itemstatscount: 0 }),
  thing(10201, '自选宝箱', 27, 5, '从中挑选一件珍宝', { subtype: 5, itemstatscount: 0 }),
  thing(1018173, '仓库扩充令', 18, 3, '开启一格仓库', { subtype: 25, statscountBtn: 1 }),
  thing(13001, '幻神符', 15, 4, '放入召唤位，片刻后化为珍宝', { type: 2, subtype: 6 }),
  gear(20001, '新手长剑', 310011, [WEAPON, 1, 1, 1], { minattack: 4, maxattack: 9 }),
  gear(20002, '桃木法杖', 310012, [WEAPON, 2, 1, 1], { minmagic: 4, maxmagic: 9 }),
  gear(20003, '青玉剑', 310013, [WEAPON, 3, 1, 2], { mintao: 4, maxtao: 9 }),
  gear(20004, '碎骨战斧', 310014, [WEAPON, 1, 15, 3], { minattack: 12, maxattack: 24 }),
  gear(20005, '熔岩大刀', 310015, [WEAPON, 0, 30, 5], { minattack: 30, maxattack: 62 }),
  gear(20006, '惊鸿', 310013, [WEAPON, 0, 40, 6], { minattack: 44, maxattack: 90, maxmagic: 90, maxtao: 90 }),
  gear(20007, '焚天', 310015, [WEAPON, 0, 50, 7], {
    minattack: 60,
    maxattack: 130,
    maxmagic: 130,
    maxtao: 130,
  }),
  gear(20101, '赤甲', 1001, [DRESS, 1, 1, 2], { maxhp: 40, mindefence: 3, maxdefence: 6 }),
  gear(20102, '蓝袍', 1002, [DRESS, 2, 1, 2], { maxhp: 20, mindefence: 1, maxdefence: 3 }),
  gear(20103, '道袍', 1003, [DRESS, 3, 1, 2], { maxhp: 30, mindefence: 2, maxdefence: 4 }),
  gear(20104, '鎏金战甲', 1004, [DRESS, 0, 30, 5], { maxhp: 200, mindefence: 15, maxdefence: 30 }),
  gear(20201, '铁盔', 31, [HELMET, 0, 5, 2], { mindefence: 1, maxdefence: 3 }),
  gear(20301, '红玉戒指', 33, [RING, 0, 10, 4], { maxattack: 6, maxmagic: 6, maxtao: 6 }),
  gear(20401, '皮靴', 32, [BOOTS, 0, 1, 1], { maxdefence: 2 }),
];

const [GEAR, INGOTS, GOLD, MATERIALS, POTIONS] = [1, 14, 15, 16, 18];
const MONEY: Record<number, number> = { 1019000: GOLD, 1019095: INGOTS };

function pickKind({ entry, type, subtype }: Item): number {
  if (type === 1) return GEAR;
  if (subtype === 1) return POTIONS;
  return MONEY[entry] ?? MATERIALS;
}

export const itemTable = tableOf(
  COMMON,
  items.map((item) => ({ field4: COLORS[item.quality ?? 1], setType: pickKind(item), ...item })),
);
