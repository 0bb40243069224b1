import { equipment, mountGear, Slot, TIERS, tierEntry } from './equipment';
import { rowsOf } from './features';
import {
  AMBER,
  AMETHYST,
  COLD_IRON,
  EXPERIENCE_PILL,
  FIRE_STONE,
  FORTUNE_STONE,
  HERB,
  IRON,
  JADE,
  LARGE_EXPERIENCE_PILL,
  LARGE_POTION,
  LEOPARD_SOUL,
  LUCKY_STONE,
  MANA_POTION,
  PET_FOOD,
  RANDOM_SCROLL,
  SKILL_PAGE,
  SMALL_POTION,
  TALISMAN,
  TONIC,
  TOWN_SCROLL,
} from './itemIds';
import { items } from './items';
import { levelOf } from './opening';
import type { Amount, Recipe } from './rows';
import { type Cell, table, tableWithDefaults } from './table';

const nameOf = (entry: number) => items.find((item) => item.entry === entry)?.name1 ?? '';

/** The names of the groups in the list of recipes, by their numbers. */
const GROUPS: Record<number, string> = { 1: '丹药', 2: '矿石', 3: '杂物', 11: '神兵', 12: '饰物' };
/** The names of the inner groups of recipes. Their numbers begin with the number of the outer group. */
const GROUPS_WITHIN: Record<number, string> = {
  101: '疗伤药',
  102: '灵丹',
  201: '宝石',
  202: '炼材',
  301: '卷轴',
  302: '兽宠',
  303: '战魂',
  ...Object.fromEntries(TIERS.map(({ name }, tier) => [1100 + tier, `${name}套装`])),
  1201: '灵木饰物',
  1202: '寒玉饰物',
  1203: '龙纹饰物',
};

/** A recipe on the furnace's page of items. `within` is the inner group. */
const itemRecipe = (
  target: number,
  within: number,
  gold: number,
  ...materials: readonly Amount[]
): Recipe => ({
  target,
  page: 1,
  group: [Math.floor(within / 100), within],
  materials,
  gold,
});

const itemRecipes = [
  itemRecipe(LARGE_POTION, 101, 0, [SMALL_POTION, 3]),
  itemRecipe(TONIC, 101, 20, [LARGE_POTION, 2], [SMALL_POTION, 2]),
  itemRecipe(MANA_POTION, 101, 0, [SMALL_POTION, 2]),
  itemRecipe(SMALL_POTION, 101, 0, [HERB, 2]),
  itemRecipe(PET_FOOD, 102, 0, [HERB, 5]),
  itemRecipe(LEOPARD_SOUL, 102, 4500, [PET_FOOD, 20], [AMETHYST, 5]),
  itemRecipe(EXPERIENCE_PILL, 102, 200, [TONIC, 5], [PET_FOOD, 2]),
  itemRecipe(LARGE_EXPERIENCE_PILL, 102, 200, [HERB, 10], [TONIC, 5]),
  itemRecipe(JADE, 201, 20, [FIRE_STONE, 3]),
  itemRecipe(AMETHYST, 201, 50, [JADE, 3]),
  itemRecipe(AMBER, 201, 100, [AMETHYST, 3]),
  itemRecipe(FIRE_STONE, 201, 10, [IRON, 2]),
  itemRecipe(IRON, 202, 20, [FIRE_STONE, 1]),
  itemRecipe(LUCKY_STONE, 202, 20, [FIRE_STONE, 1], [IRON, 2]),
  itemRecipe(FORTUNE_STONE, 202, 50, [LUCKY_STONE, 8]),
  itemRecipe(COLD_IRON, 202, 150, [IRON, 5]),
  itemRecipe(TOWN_SCROLL, 301, 0, [RANDOM_SCROLL, 2]),
  itemRecipe(1018190, 301, 50, [SKILL_PAGE, 2]),
  itemRecipe(TALISMAN, 302, 300, [PET_FOOD, 5], [AMBER, 1]),
  ...[0, 1, 2].map((soul) => itemRecipe(1_110_020 + soul, 303, 200, [1_110_010 + soul, 5])),
];

/** Recipes for the pieces of sets. Each one needs the same piece of the set before it; so the first set has no recipes. */
const setRecipes = TIERS.flatMap((_tier, tier) =>
  [3, 4, 5, 6, 7, 8, 9, 10].map((slot): Recipe => {
    const ore: Amount[] = tier > 2 ? [[COLD_IRON, tier * 2]] : [];
    return {
      target: tierEntry(tier, slot),
      page: 2,
      group: [11, 1100 + tier],
      gold: 50 * 3 ** tier,
      materials: [[tierEntry(tier - 1, slot), 1], [IRON, tier * 4], ...ore],
      next: tier + 1 < TIERS.length ? tierEntry(tier + 1, slot) : 0,
    };
  }),
).filter(({ group }) => group[1] > 1100);

const STAGES = [1, 2, 3];
export const FIRST_ACCESSORY_SLOT = 22;
const ACCESSORY_SLOTS = [22, 23, 24, 25, 26, 27];
const accessoryAt = (stage: number, slot: number) => 23_000 + stage * 100 + slot;

/** Recipes for accessories. From the second grade on, each one needs the accessory of the grade before it. */
const accessoryRecipes = STAGES.flatMap((stage) =>
  ACCESSORY_SLOTS.map((slot): Recipe => {
    const below: Amount[] = stage > 1 ? [[accessoryAt(stage - 1, slot), 1]] : [];
    return {
      target: accessoryAt(stage, slot),
      page: 2,
      group: [12, 1200 + stage],
      gold: 100 * stage ** 3,
      materials: [...below, [AMETHYST, stage * 2], [LUCKY_STONE, stage * 5]],
      next: stage < STAGES.length ? accessoryAt(stage + 1, slot) : 0,
    };
  }),
);

/** All recipes, those of the features included. */
export const recipes: readonly Recipe[] = [
  ...itemRecipes,
  ...setRecipes,
  ...accessoryRecipes,
  ...rowsOf('recipes'),
];

/** The slot of mounts. */
const MOUNT_SLOT = 17;
/** Pieces of sets have ids from here on. */
const FIRST_SET_PIECE = 22_000;

/** The materials that a piece of equipment yields when it is taken apart. */
function remainsOf(entry: number, quality: number, slot: number): Amount[] {
  if (mountGear.some(({ id }) => id === entry)) return [[PET_FOOD, quality]];
  if (slot >= FIRST_ACCESSORY_SLOT) {
    return [
      [AMETHYST, quality - 2],
      [LUCKY_STONE, quality],
    ];
  }
  const yields: Amount[] = [[IRON, quality * 2]];
  if (quality > 3) yields.push([COLD_IRON, quality - 3]);
  if (entry < FIRST_SET_PIECE) yields.push([LUCKY_STONE, quality]);
  return yields;
}

/** The materials that one item yields when it is taken apart, by the item's id. */
export const remains: ReadonlyMap<number, readonly Amount[]> = new Map([
  ...equipment
    .filter(({ inventorytype }) => inventorytype !== Slot.medal && inventorytype !== MOUNT_SLOT)
    .map(
      ({ entry, quality, inventorytype }) =>
        [entry, remainsOf(entry, quality, Number(inventorytype))] as const,
    ),
  [TALISMAN, [[PET_FOOD, 4]]] as const,
  [AMBER, [[AMETHYST, 2]]] as const,
  [FORTUNE_STONE, [[LUCKY_STONE, 5]]] as const,
  [COLD_IRON, [[IRON, 3]]] as const,
]);

/** The window of the furnace. */
const FURNACE = 9;

// Values of the column `show`, beside the page.
/** The furnace doesn't list the recipe. */
const UNLISTED = 99;
/** No red dot tells the player that he can make the item. */
const QUIET = 3;

/** Whether a red dot calls for the recipe: only for equipment that players can wear as soon as the furnace is open. */
function isAnnounced(target: number): boolean {
  const row = items.find(({ entry }) => entry === target);
  return row?.type === 1 && Number(row.requiredlevel) <= levelOf(FURNACE) && !row.spquiredlevel;
}

const QUALITIES = ['普通', '精良', '稀有', '史诗', '传说', '神话', '曜霜'];
const COLORS = ['#ffffff', '#5fd35f', '#5aa9ff', '#c583ff', '#ff9c33', '#f2584b', '#7de8ff'];
const NUMBERS = ['零', '一', '二', '三', '四', '五', '六', '七', '八', '九', '十', '十一', '十二'];
const PLAIN = '#d9c7a0';
/** The tab of `SetEquip` whose options have a plain name. */
const GRADES_TAB = 3;

/** Rows of `SetEquip`: a list of checkboxes in the settings for taking equipment apart. */
const choices = (
  tab: number,
  sub: number,
  rows: readonly (readonly [flag: number, name: string, color: string])[],
) =>
  rows.map(([flag, name, color]) => [
    tab,
    sub,
    flag,
    tab === GRADES_TAB ? name : `${tab},${sub},${name}`,
    color,
  ]);

export const furnaceTables = {
  ItemsCompose: tableWithDefaults(
    {
      targetId: 0,
      targetName: '',
      type: 0,
      typeName: '',
      secondType: 0,
      secondTypeName: '',
      show: [],
      job: 0,
      openDay: 0,
      preposeId: 0,
      showReincarnation: 0,
      needTurn: 0,
      item: [],
      nextId: 0,
      skillId: 0,
      consumeGold: 0,
      consumeIngot: 0,
      consumeDiamond: 0,
    },
    recipes.map(
      ({ target, page, group: [type, within], groupName, materials, ...recipe }): Record<string, Cell> => ({
        targetId: target,
        targetName: nameOf(target),
        show: [page ?? UNLISTED, ...(page && isAnnounced(target) ? [] : [QUIET])],
        item: materials,
        type,
        typeName: groupName?.[0] ?? GROUPS[type],
        secondType: within,
        secondTypeName: groupName?.[1] ?? GROUPS_WITHIN[within],
        consumeGold: recipe.gold,
        consumeDiamond: recipe.diamonds ?? 0,
        needTurn: recipe.turn ?? 0,
        nextId: recipe.next ?? 0,
      }),
    ),
  ),
  ItemResolve: table('id resolveIitemId', [...remains]),
  SetEquip: table(
    'id tab sub flag name color',
    [
      ...choices(
        1,
        1,
        QUALITIES.map((name, i) => [i + 1, name, COLORS[i]]),
      ),
      ...choices(
        2,
        1,
        QUALITIES.slice(0, 4).map((name, i) => [i + 1, name, COLORS[i]]),
      ),
      ...choices(
        2,
        2,
        NUMBERS.slice(0, 12).map((name, i) => [i, i === 0 ? '未转生' : `${name}转`, PLAIN]),
      ),
      ...choices(
        3,
        3,
        NUMBERS.slice(1).map((name, i) => [i + 1, `${name}阶`, PLAIN]),
      ),
    ].map((row, i) => [i + 1, ...row]),
  ),
};

/** The accessories of the first grade, slot by slot. */
export const firstAccessories = ACCESSORY_SLOTS.map((slot) => accessoryAt(1, slot));
