import { recipes as works } from '../features/guilds';
import { rowsOf } from './features';
import { recipes } from './furnace';
import { boxes } from './items';
import type { Amount, Sale } from './rows';
import { recycling } from './rules';
import { offers } from './shop';
import { GOLD_PER_INGOT, values } from './values';

const FOR_GOLD = 1;
/** The prices of the shop, in gold. */
const shopPrices = new Map(
  offers.map(({ entry, cost, costType }) => [entry, costType === FOR_GOLD ? cost : cost * GOLD_PER_INGOT]),
);

/** The values of all items that have one, in gold. */
const allValues = new Map([...shopPrices, ...rowsOf('values'), ...values]);

const sumOf = (things: readonly Amount[], priceOf: (item: number) => number): number =>
  things.reduce((sum, [item, count]) => sum + priceOf(item) * count, 0);

/** The value of an item, in gold. A box is worth as much as its contents. */
function valueOfOne(item: number): number {
  const value = allValues.get(item);
  if (value !== undefined) return value;
  const box = boxes[item];
  if (!box) throw new Error(`item ${item} has no value`);
  return sumOf(box.rewards, valueOfOne);
}

/** The least that players pay for each item, in gold: in the shop, or for everything from which they can make it. */
function findCosts(): Map<number, number> {
  const costs = new Map(shopPrices);
  const costOf = (item: number) => costs.get(item) ?? Number.POSITIVE_INFINITY;
  const ways = [
    ...recipes.map(({ target, materials, gold }) => ({ results: [target], materials, gold, pieces: [] })),
    ...[...works.values()].map(({ results, ...work }) => ({ ...work, results: results.map(([, id]) => id) })),
  ];
  // An item that was made can be the material for another one. So repeat until no item gets cheaper.
  for (let isChanged = true; isChanged; ) {
    isChanged = false;
    for (const { results, materials, gold, pieces } of ways) {
      // The player needs only one of the pieces, so he takes the cheapest.
      const piece = pieces.length > 0 ? Math.min(...pieces.map(costOf)) : 0;
      const cost = gold + piece + sumOf(materials, costOf);
      for (const item of results.filter((result) => cost < costOf(result))) {
        costs.set(item, cost);
        isChanged = true;
      }
    }
  }
  return costs;
}

/** Throws an error if something costs more than it is worth. */
export function checkSales(sales: readonly Sale[]): void {
  for (const { goods, price } of sales) {
    const worth = sumOf(goods, valueOfOne);
    const cost = sumOf(price, valueOfOne);
    if (cost > worth) throw new Error(`${JSON.stringify(goods)} costs ${cost} gold, but is worth ${worth}`);
  }
}

/** Throws an error if the town pays players more gold for an item than the item costs them. */
export function checkPayments(payments: readonly (readonly [item: number, gold: number])[]): void {
  const costs = findCosts();
  for (const [item, gold] of payments) {
    const cost = costs.get(item) ?? Number.POSITIVE_INFINITY;
    if (gold > cost) throw new Error(`the town pays ${gold} gold for item ${item}, which costs ${cost}`);
  }
}

/** Checks the prices of all windows. */
export function checkPrices(): void {
  checkSales(rowsOf('sales'));
  checkPayments([...recycling.map(({ entry, gold }) => [entry, gold] as const), ...rowsOf('payments')]);
}
