import { equipment, mountGear, Slot, TIERS, tierEntry } from './equipment';
import { rowsOf } from './features';
import { items } from './items';
import { levelOf } from './opening';
import type { Amount, Recipe } from './rows';
import { type Cell, table, tableWithDefaults } from './table';

const nameOf = (entry: number) => items.find((item) => item.entry === entry)?.name1 ?? '';

const GROUPS: Record<number, string> = { 1: '丹药', 2: '矿石', 3: '杂物', 11: '神兵', 12: '饰物' };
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

const thing = (target: number, within: number, gold: number, ...materials: readonly Amount[]): Recipe => ({
  target,
  page: 1,
  group: [Math.floor(within / 100), within],
  materials,
  gold,
});

const things = [
  thing(10039, 101, 0, [10038, 3]),
  thing(10037, 101, 20, [10039, 2], [10038, 2]),
  thing(10040, 101, 0, [10038, 2]),
  thing(10038, 101, 0, [11001, 2]),
  thing(13002, 102, 0, [11001, 5]),
  thing(13003, 102, 500, [13002, 20], [12003, 5]),
  thing(10301, 102, 100, [10037, 5], [13002, 2]),
  thing(10033, 102, 200, [11001, 10], [10037, 5]),
  thing(12002, 201, 20, [12001, 3]),
  thing(12003, 201, 50, [12002, 3]),
  thing(12004, 201, 100, [12003, 3]),
  thing(12001, 201, 10, [15200, 2]),
  thing(15200, 202, 20, [12001, 1]),
  thing(14008, 202, 20, [12001, 1], [15200, 2]),
  thing(14002, 202, 50, [14008, 8]),
  thing(15201, 202, 80, [15200, 5]),
  thing(1010056, 301, 0, [1010055, 2]),
  thing(1018190, 301, 50, [12101, 2]),
  thing(13001, 302, 300, [13002, 5], [12004, 1]),
  ...[0, 1, 2].map((soul) => thing(1_110_020 + soul, 303, 200, [1_110_010 + soul, 5])),
];

/** A piece grows out of the same piece of the set below. */
const sets = TIERS.flatMap((_tier, tier) =>
  [3, 4, 5, 6, 7, 8, 9, 10].map((slot): Recipe => {
    const ore: Amount[] = tier > 2 ? [[15201, tier * 2]] : [];
    return {
      target: tierEntry(tier, slot),
      page: 2,
      group: [11, 1100 + tier],
      gold: 50 * 3 ** tier,
      materials: [[tierEntry(tier - 1, slot), 1], [15200, tier * 4], ...ore],
      next: tier + 1 < TIERS.length ? tierEntry(tier + 1, slot) : 0,
    };
  }),
).filter(({ group }) => group[1] > 1100);

const STAGES = [1, 2, 3];
const DECORATED = [22, 23, 24, 25, 26, 27];
const decorationAt = (stage: number, slot: number) => 23_000 + stage * 100 + slot;
const decorations = STAGES.flatMap((stage) =>
  DECORATED.map((slot): Recipe => {
    const below: Amount[] = stage > 1 ? [[decorationAt(stage - 1, slot), 1]] : [];
    return {
      target: decorationAt(stage, slot),
      page: 2,
      group: [12, 1200 + stage],
      gold: 100 * stage ** 3,
      materials: [...below, [12003, stage * 2], [14008, stage * 5]],
      next: stage < STAGES.length ? decorationAt(stage + 1, slot) : 0,
    };
  }),
);

export const recipes: readonly Recipe[] = [...things, ...sets, ...decorations, ...rowsOf('recipes')];

/** What becomes of a piece of equipment. */
function remainsOf(entry: number, quality: number, slot: number): Amount[] {
  if (slot >= DECORATED[0])
    return [
      [12003, quality - 2],
      [14008, quality],
    ];
  const rare: Amount[] = quality > 3 ? [[15201, quality - 3]] : [];
  return [[15200, quality * 2], ...rare, ...(entry < 22_000 ? ([[14008, quality]] as Amount[]) : [])];
}

/** What one of a thing is taken apart into. */
export const remains: ReadonlyMap<number, readonly Amount[]> = new Map([
  ...equipment
    .filter(({ inventorytype }) => inventorytype !== Slot.medal && inventorytype !== 17)
    .map(({ entry, quality, inventorytype }) => {
      const isRiding = mountGear.some(({ id }) => id === entry);
      const pieces: Amount[] = isRiding
        ? [[13002, quality]]
        : remainsOf(entry, quality, Number(inventorytype));
      return [entry, pieces] as const;
    }),
  [13001, [[13002, 4]]] as const,
  [12004, [[12003, 2]]] as const,
  [14002, [[14008, 5]]] as const,
  [15201, [[15200, 3]]] as const,
]);

const FURNACE = 9;
/** Marks that keep a recipe out of the furnace's lists, and its reminders quiet. */
const UNLISTED = 99;
const QUIET = 3;

/** Called for is only what makes everybody stronger who finds the furnace open. */
function isAnnounced(target: number): boolean {
  const row = items.find(({ entry }) => entry === target);
  return row?.type === 1 && Number(row.requiredlevel) <= levelOf(FURNACE) && !row.spquiredlevel;
}

const QUALITIES = ['普通', '精良', '稀有', '史诗', '传说', '神话', '曜霜'];
const COLORS = ['#ffffff', '#5fd35f', '#5aa9ff', '#c583ff', '#ff9c33', '#f2584b', '#7de8ff'];
const NUMBERS = ['零', '一', '二', '三', '四', '五', '六', '七', '八', '九', '十', '十一', '十二'];
const PLAIN = '#d9c7a0';
const choices = (
  tab: number,
  sub: number,
  rows: readonly (readonly [flag: number, name: string, color: string])[],
) => rows.map(([flag, name, color]) => [tab, sub, flag, tab === 3 ? name : `${tab},${sub},${name}`, color]);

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

/** What the special slots begin with. */
export const firstDecorations = DECORATED.map((slot) => decorationAt(1, slot));
