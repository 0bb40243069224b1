/*
 * Builds the game's tables and checks rules that span several of them, such as unique ids, places
 * that players can reach, rewards that fit a player's level, and prices that leave no profit. A
 * table's rows are arrays of cells, and its `Index` gives the position of a column by name, so the
 * tests look up the column first. Several tests collect the offenders in a list and expect it to
 * be empty, so that a failure names them. No test depends on variables that another one changes.
 */
import { expect, it } from 'vitest';
import { Ground } from '../../server/world/Ground';
import * as features from '../features';
import { mapPlans } from '../maps/plan';
import { buildTables, readTexts } from '.';
import { attributes } from './attributes';
import { bosses, creatures } from './creatures';
import { medals } from './equipment';
import type { FeatureTables } from './FeatureTables';
import { checkIds } from './features';
import { achievements, growthTables, medalCost } from './growth';
import { FIRE_STONE, JADE, STARTER_BOX } from './itemIds';
import { choices, itemTable } from './items';
import { INGOTS } from './money';
import { openings } from './opening';
import { checkPayments, checkSales } from './prices';
import { expOf } from './rules';
import { table } from './table';
import { mainTasks, sideTasks } from './tasks';

/** The ids that occur more than once. */
const twice = (ids: readonly unknown[]) => ids.filter((id, i) => ids.indexOf(id) !== i);

it('has no id, table name or text key twice, although many features add rows', () => {
  const tables = buildTables();
  const shared =
    'ItemCfg CreatureProto CreatureNpc WorldMapInfo SystemOpenBtnInfo CommonParams ItemWay ShopItem Gift show Lang';
  for (const name of shared.split(' ')) {
    const { Index, Data } = tables[name];
    // The id is in the column `entry` or `key`, or else in the first one. `??` matters here,
    // because position 0 is a valid result.
    const key = Index.entry ?? Index.key ?? 0;
    // The name stands on both sides so that a failure tells which table has the duplicates.
    expect([name, twice(Object.values(Data).map((row) => row[key]))]).toEqual([name, []]);
  }
  const common = { texts: readTexts('texts'), notices: readTexts('notices') };
  // The prefixes let a table, a text and a notice share a name. Spreading a missing part gives an
  // empty object, so a feature may leave out any of the three.
  const own = [common, ...Object.values(features)].flatMap((one: FeatureTables) => [
    ...Object.keys({ ...one.tables }).map((name) => `table ${name}`),
    ...Object.keys({ ...one.texts }).map((name) => `text ${name}`),
    ...Object.keys({ ...one.notices }).map((name) => `notice ${name}`),
  ]);
  expect(twice(own)).toEqual([]);
});

it('refuses a table in which two rows have the same id', () => {
  const rows = [
    [10, 'a'],
    [11, 'b'],
    [10, 'c'],
  ];
  expect(() => checkIds({ Steps: table('id text', rows) })).toThrow('Steps has two rows with the id 10');
});

it('links to the shop only for items that it sells, and to the right page', () => {
  const { ItemWay, ShopItem } = buildTables();
  // Page and item are joined into one string, because `includes` would compare arrays by identity.
  const sold = Object.values(ShopItem.Data).map((row) =>
    [row[ShopItem.Index.shopType], row[ShopItem.Index.entry]].join(),
  );
  const ways = Object.values(ItemWay.Data).flatMap((row) => row[ItemWay.Index.way] as number[][]);
  // The third value of a link is the empty one that `toShop` puts there. Links to windows other
  // than the shop aren't checked.
  const lost = ways.filter(([window, page, , item]) => window === 623 && !sold.includes([page, item].join()));
  expect(lost).toEqual([]);
});

it('lists places for automatic fights on every map, all on free cells', () => {
  const plans = new Map(mapPlans().map((plan) => [plan.id, new Ground(plan)]));
  const { Index, Data } = buildTables().WorldMapInfo;
  for (const row of Object.values(Data)) {
    const places = row[Index.hangUpLsit] as number[][];
    // If the map has no plan, `isFree` isn't called and every place drops out, so the comparison
    // below fails.
    const free = places.filter(([x, y]) => plans.get(row[Index.screenId] as number)?.isFree({ x, y }));
    // The length is checked too, because an empty list of places would otherwise equal its
    // filtered copy.
    expect([row[Index.areaName], free.length > 0, free]).toEqual([row[Index.areaName], true, places]);
  }
});

it('keeps bosses away from the places of main tasks', () => {
  for (const { name, goal } of mainTasks) {
    if (!('at' in goal)) continue;
    const [scene, x, y] = goal.at;
    // Tasks that ask for a boss lead to it, of course.
    const wanted = 'entries' in goal ? goal.entries : [];
    // One wanted boss exempts the whole task, even from other bosses nearby.
    if (bosses.some(({ entry }) => wanted.includes(entry))) continue;
    // A boss 10 cells across and 12 down is about 15.6 away and too near, while one at exactly 16
    // is accepted.
    const near = bosses.filter(({ boss }) => boss.scene === scene && Math.hypot(boss.x - x, boss.y - y) < 16);
    expect([name, near.map((one) => one.name)]).toEqual([name, []]);
  }
});

it('puts no more than four icons into a column of the function menu', () => {
  const { Index, Data } = buildTables().SystemOpenBtnInfo;
  const columns = Object.values(Data).map((row) => row[Index.line]);
  const sizes = [1, 2, 3, 4].map((column) => columns.filter((one) => one === column).length);
  expect(Math.max(...sizes)).toBeLessThanOrEqual(4);
});

it('drops and gives no equipment that only other jobs can wear', () => {
  const { Index, Data } = itemTable;
  const jobOf = new Map(Object.values(Data).map((row) => [row[Index.entry], row[Index.allowableclass]]));
  // Items without a row, and those with class 0, count as wearable by everyone.
  const foreign = (id: number, job: number) => ![undefined, 0, job].includes(jobOf.get(id) as number);
  // Job 0 makes every item that is bound to a job foreign, since a drop must suit whoever gets it.
  const left = creatures.filter(({ drops }) => drops.some((id) => foreign(id, 0)));
  const { FirstRecharge } = buildTables();
  const gifts = Object.values(FirstRecharge.Data).flatMap(
    (row) => row[FirstRecharge.Index.items] as number[][],
  );
  // The job is the last value from the fourth one on. Without it the item must suit all jobs.
  const given = [...gifts, ...Object.values(choices).flat()].filter(([id, , , ...job]) =>
    foreign(id, job.at(-1) ?? 0),
  );
  expect([left.map(({ name }) => name), given]).toEqual([[], []]);
});

it('gives enough honour for all levels of the medal', () => {
  const needed = medals.map((_medal, i) => medalCost(i + 1)[0]);
  const sum = (numbers: readonly number[]) => numbers.reduce((all, one) => all + one, 0);
  // The honour of each achievement is counted once.
  expect(sum(needed)).toBeLessThanOrEqual(sum(achievements.map(({ honour }) => honour)));
});

it('shows the attributes of a medal in its tip', () => {
  const { Index, Data } = growthTables.Honor;
  const given = Object.values(Data).map((row) =>
    attributes.map(([column]) => Number(row[Index[column]] ?? 0)),
  );
  // Medals and rows are compared by position, so both need the same order. Missing attributes
  // count as 0 on both sides.
  expect(medals.map((medal) => attributes.map(([column]) => Number(medal[column] ?? 0)))).toEqual(given);
});

it('gives new players only items and tasks for their level', () => {
  const { Index, Data } = itemTable;
  const neededFor = (id: number) =>
    Number(Object.values(Data).find(([entry]) => entry === id)?.[Index.requiredlevel]);
  // The levels at which a window or its page opens. Sub type 0 applies to all pages, and a missing
  // `needValue` means level 1.
  const opensAt = (window: number, page = 0) =>
    openings
      .filter(
        ({ mid, subType = 0, openType = 1 }) =>
          mid === window && openType === 1 && [0, page].includes(Number(subType)),
      )
      .map(({ needValue }) => Number([needValue ?? 1].flat()[0]));
  // The level of a player who gets experience only from main tasks. Other players have a higher level.
  let level = 1;
  let exp = 0;
  const early: unknown[] = [];
  for (const main of mainTasks) {
    // Experience left after a level counts towards the next. If levels 1 and 2 took 100 and 200, a
    // total of 350 would lead to level 3 with 50 left.
    for (exp += main.exp; exp >= expOf(level); level++) exp -= expOf(level);
    // Rewards may be one level ahead of the player, but not more.
    const potions = (main.rewards ?? []).filter(([item]) => neededFor(item) > level + 1);
    if (potions.length > 0) early.push(main.name);
    for (const { name, after, goal } of sideTasks) {
      if (after !== main.state || goal.kind !== 'deed' || !goal.opens) continue;
      const [window, page] = goal.opens.split('_').map(Number);
      // The strictest opening decides. The 1 covers windows without any, for which `Math.max`
      // would otherwise give minus infinity.
      if (Math.max(...opensAt(window, page), 1) > level) early.push(name);
    }
  }
  expect(early).toEqual([]);
});

it('refuses offers that cost more than they are worth, and payments for which players could buy the item', () => {
  const sale = (count: number, ingots: number) =>
    [{ goods: [[FIRE_STONE, count]], price: [[INGOTS, ingots]] }] as const;
  // Ten stones at 40 gold are worth 400, just what 16 ingots at 25 gold come to, so an equal price
  // is accepted.
  expect(() => checkSales(sale(10, 16))).not.toThrow();
  expect(() => checkSales(sale(1, 20))).toThrow('costs 500 gold, but is worth 40');
  // A box is worth as much as its contents.
  expect(() => checkSales([{ goods: [[FIRE_STONE, 1]], price: [[STARTER_BOX, 1]] }])).toThrow();
  // The shop sells the stone for 40 gold, so a payment of 40 brings no profit, but 41 would bring
  // one gold for each stone.
  expect(() => checkPayments([[FIRE_STONE, 40]])).not.toThrow();
  expect(() => checkPayments([[FIRE_STONE, 41]])).toThrow('the town pays 41 gold');
  // The furnace makes jade of fire stones, and the shop doesn't sell it.
  expect(() => checkPayments([[JADE, 141]])).toThrow('which costs 140');
});
