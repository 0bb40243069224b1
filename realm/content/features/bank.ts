import { mountGear, mounts, Slot, TIERS, tierEntry } from '../tables/equipment';
import type { FeatureTables } from '../tables/FeatureTables';
import {
  AMBER,
  AMETHYST,
  BANNER,
  BONE_AXE,
  COLD_IRON,
  COMPANION_PILL,
  COMPANION_POWDER,
  EXPERIENCE_PILL,
  FIRE_STONE,
  FLAME_BLADE,
  FORTUNE_STONE,
  IRON,
  JADE,
  LAVA_BLADE,
  LEOPARD_SOUL,
  LUCKY_STONE,
  QINGLUAN_CONTRACT,
  RENAME_CARD,
  STAR_SOUL,
  SWAN_SWORD,
  YELUO_CONTRACT,
} from '../tables/itemIds';
import { INGOTS } from '../tables/money';
import { barIcon } from '../tables/openingRows';
import type { Amount } from '../tables/rows';
import { table, tableOfRecords } from '../tables/table';
import { GOLD_PER_INGOT, priceOf } from '../tables/values';
import { demons } from './copies';
import { lots as guildLots } from './guilds';

const BANK = 91;
/** The key of the opening rule, by which the client asks whether the bank is open. */
const OPENING = 59;

/** `tax`: the share of a price that the bank keeps, in percent. `mostSales`: how many items a player can offer at a time. */
export const bankRules = { tax: 5, mostSales: 10 };

/** The tabs of the lists: each group, followed by the tabs within it. */
const GROUPS: readonly (readonly [group: string, ...members: string[]])[] = [
  ['全部'],
  ['装备', '全部装备', '兵器衣甲', '头盔腰靴', '首饰'],
  ['材料', '全部材料', '强化材料', '镶嵌宝石', '灵物药草'],
  ['奇珍'],
];
const GEAR = 2;
const MATERIALS = 3;
const TREASURES = 4;
/** The lists that have these tabs: 1 the auctions, 2 the sales of players. */
const LISTED = [1, 2];

/** The id of a tab. `member` is the number of the tab within its group; 0 for a group without tabs. */
const tab = (list: number, group: number, member = 0): number => list * 1000 + group * 100 + member;
/** The tabs of both lists that show an item: its own tab, and the first tab of the group, which shows the whole group. */
const classes = (group: number, member = 0): readonly number[] =>
  LISTED.flatMap((list) =>
    member > 0 ? [tab(list, group, 1), tab(list, group, member)] : [tab(list, group)],
  );

/** An item that players can sell to each other. */
interface Ware {
  item: number;
  /** The lowest price that a player can ask for, in ingots. */
  least: number;
  /** The recommended price, in ingots. It is also the highest that computer players pay, or ask for. */
  usual: number;
  /** The tabs that show the item. */
  classes: readonly number[];
}

/** The recommended price, as a share of what the item is worth. Players sell for less than the shop. */
const USUAL_SHARE = 0.9;

function ware(item: number, group: number, member = 0): Ware {
  const usual = priceOf([[item, 1]], { share: USUAL_SHARE });
  return { item, least: Math.ceil(usual / 4), usual, classes: classes(group, member) };
}

const ARMS: readonly number[] = [Slot.weapon, Slot.dress];
const CLOTHES: readonly number[] = [Slot.helmet, Slot.belt, Slot.boots];
const SET_SLOTS = Object.values(Slot).filter((slot) => !ARMS.includes(slot) && slot !== Slot.medal);

export const wares: readonly Ware[] = [
  ware(FIRE_STONE, MATERIALS, 3),
  ware(JADE, MATERIALS, 3),
  ware(AMETHYST, MATERIALS, 3),
  ware(AMBER, MATERIALS, 3),
  ware(IRON, MATERIALS, 2),
  ware(COLD_IRON, MATERIALS, 2),
  ware(LUCKY_STONE, MATERIALS, 2),
  ware(FORTUNE_STONE, MATERIALS, 2),
  ware(COMPANION_POWDER, MATERIALS, 4),
  ware(COMPANION_PILL, MATERIALS, 4),
  ware(STAR_SOUL, MATERIALS, 4),
  ...[BONE_AXE, LAVA_BLADE, SWAN_SWORD, FLAME_BLADE].map((item) => ware(item, GEAR, 2)),
  ...TIERS.flatMap((_tier, i) =>
    SET_SLOTS.map((slot) => ware(tierEntry(i, slot), GEAR, CLOTHES.includes(slot) ? 3 : 4)),
  ),
  ...mountGear.map(({ id }) => ware(id, GEAR, 4)),
  ...mounts.map(({ id }) => ware(id, TREASURES)),
  ware(BANNER, TREASURES),
  ware(LEOPARD_SOUL, TREASURES),
  ware(QINGLUAN_CONTRACT, TREASURES),
  ware(EXPERIENCE_PILL, TREASURES),
  ...demons.map(({ token }) => ware(token, TREASURES)),
];

const worth = new Map<number, Ware>(wares.map((one) => [one.item, one]));

/** Items that are auctioned to all players, again and again. */
export const worldLots: readonly Amount[] = [
  [YELUO_CONTRACT, 1],
  [FORTUNE_STONE, 10],
  [AMBER, 10],
  [tierEntry(4, Slot.necklace), 1],
  [tierEntry(4, Slot.boots), 1],
  [tierEntry(5, Slot.ring), 1],
  [STAR_SOUL, 30],
  [RENAME_CARD, 1],
];

/** Items that are auctioned together. */
export interface Lot {
  item: number;
  count: number;
  /** The lowest bid. */
  base: number;
  /** The price for which a player gets the lot at once; 0 if that isn't possible. */
  most: number;
  /** The least amount by which a new bid must be higher. */
  raise: number;
  classes: readonly number[];
}

function lotOf([item, count]: Amount): Lot {
  const price = priceOf([[item, count]]);
  const base = Math.ceil(price * 0.6);
  // Items that players can't sell have no price for an immediate purchase. The highest bid wins them.
  const most = worth.has(item) ? price : 0;
  return {
    item,
    count,
    base,
    most,
    raise: Math.max(Math.ceil(price / 10), 1),
    classes: worth.get(item)?.classes ?? classes(TREASURES),
  };
}

/** All lots. Those of the guilds come first, because other tables refer to them by their positions. */
export const bankLots: readonly Lot[] = [...guildLots, ...worldLots].map(lotOf);

const TABS = ['拍卖', '集市', '竞拍', '出售', '记录'];
const TRADES = [
  [5, 5101, 51, '全部', 0, ''],
  [5, 5201, 52, '分类', 101, '买入'],
  [5, 5202, 52, '分类', 102, '卖出'],
] as const;

const tabRows = TABS.flatMap((name, i) => {
  const list = i + 1;
  if (list === 5) return TRADES.map(([, id, ...more]) => [id, list, name, ...more]);
  if (!LISTED.includes(list)) return [[list, list, name, 0, '', 0, '']];
  return GROUPS.flatMap(([group, ...members], g) =>
    members.length === 0
      ? [[tab(list, g + 1), list, name, g + 1, group, 0, '']]
      : members.map((member, m) => [tab(list, g + 1, m + 1), list, name, g + 1, group, m + 1, member]),
  );
});

const errors = {
  2113: ['背包中没有这件物品', '该物品不能出售', '上架数量已达上限', '价格不符合规定'],
  2114: ['该物品已不在出售', '元宝不足', '背包空间不足', '价格已变动，请重新出价', '不能购买自己出售的物品'],
};

/** The trading bank, in which players sell items to each other and bid in auctions. */
export const bankTables: FeatureTables = {
  tables: {
    Market: tableOfRecords(
      wares.map((one) => ({
        entry: one.item,
        minimum: one.least,
        Recommended: one.usual,
        itemClassification: one.classes,
      })),
    ),
    TradeCenterRegular: tableOfRecords(
      bankLots.map((lot, i) => ({
        id: i + 1,
        entry: lot.item,
        num: lot.count,
        basePrice: lot.base,
        maxPrice: lot.most,
        markupPrice: lot.raise,
        itemClassification: lot.classes,
      })),
    ),
    TabClassification: table('ID firstID firstTab secondID secondTab thirdID thirdTab', tabRows),
    TradeSearchOptions: table(
      'id searchClassificationID searchOptions searchLowerLimit searchUpperLimit',
      [
        [1, '不限', 0, 99],
        [1, '未转生', 0, 0],
        [1, '一转', 1, 1],
        [1, '二转以上', 2, 99],
        [2, '不限', 0, 0],
        [2, '世界拍卖', 0, 0],
        [2, '公会拍卖', 0, 0],
      ].map((row, i) => [i + 1, ...row]),
    ),
  },
  sales: [
    ...wares.map(({ item, usual }) => ({ goods: [[item, 1] as const], price: [[INGOTS, usual] as const] })),
    ...bankLots.map(({ item, count, base, most }) => ({
      goods: [[item, count] as const],
      price: [[INGOTS, Math.max(base, most)] as const],
    })),
  ],
  payments: wares.map(({ item, usual }) => [item, usual * GOLD_PER_INGOT]),
  rows: { CommonParams: [[108, [bankRules.tax, bankRules.mostSales], []]] },
  openings: [{ ...barIcon(BANK, '交易行', 7, 4), key: OPENING }],
  texts: Object.fromEntries(
    Object.entries(errors).flatMap(([command, texts]) =>
      texts.map((text, i) => [`err_${command}_${i + 1}`, text]),
    ),
  ),
};
