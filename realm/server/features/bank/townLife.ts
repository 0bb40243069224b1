import { STradeType } from '../../../../src/features/trade/bank/TradeRecord';
import { wares } from '../../../content/features/bank';
import { rowOf } from '../../base/bag';
import { unixTime } from '../../base/clock';
import { bidForTown } from './auctions';
import type { Bank, Listing } from './Bank';
import { completeSale, renewSale, waresById } from './sales';

/** Id of the first computer player who trades. These computer players aren't on any map. */
export const FIRST_TRADER = 400_001;
const TRADERS = 40;
/** Number of items that are always for sale. */
const SALES = 36;
const HOUR = 3600;
/** Seconds for which an item must be for sale before a computer player buys it. */
const LEAST_SECONDS = 15;
/** Ingots that each player can get from computer players in a day. */
const DAILY_PAYMENT = 500;
/** Numbers of pieces that computer players sell together, if an item can be stacked. */
const STACKS = [1, 5, 10, 20, 50];
/** Computer players sell no stack for more ingots than this: no player could pay for 50 rare items. */
const DEAREST_STACK = 1000;

/** A random whole number from 0 to `limit` - 1. */
const randomBelow = (limit: number): number => Math.floor(Math.random() * limit);
const pickTrader = (): number => FIRST_TRADER + randomBelow(TRADERS);
const isTrader = (owner: number) => owner >= FIRST_TRADER && owner < FIRST_TRADER + TRADERS;

/** Lets a computer player sell a random item, for its usual price or a little less. */
export function addTownSale(bank: Bank): void {
  const { item, usual, least } = wares[randomBelow(wares.length)];
  const canBeStacked = Number(rowOf(item)?.pageLanguage ?? 1) > 1;
  const stacks = STACKS.filter((pieces) => pieces === 1 || (canBeStacked && pieces * usual <= DEAREST_STACK));
  const count = stacks[randomBelow(stacks.length)];
  const priceOfOne = Math.max(Math.round(usual * (0.9 + Math.random() * 0.1)), least);
  const owner = pickTrader();
  const seconds = (2 + randomBelow(20)) * HOUR + randomBelow(HOUR);
  bank.add({ type: STradeType.PLAYER, entry: item, count, price: priceOfOne * count, owner }, seconds);
}

/** Adds items of computer players until `SALES` are for sale. */
export function fillSales(bank: Bank): void {
  while (bank.ofTypes(STradeType.PLAYER).length < SALES) addTownSale(bank);
}

/**
 * Removes items of computer players that nobody has bought in time. Those of players stay for sale until somebody
 * buys them.
 */
export function endSales(bank: Bank): void {
  const now = unixTime();
  for (const sale of bank.ofTypes(STradeType.PLAYER)) {
    if (sale.time > now) continue;
    if (isTrader(sale.owner)) bank.remove(sale);
    else renewSale(bank, sale);
  }
  fillSales(bank);
}

/** Lets computer players trade: they may buy an item of a player and one of their own, and bid in one auction. */
export function trade(bank: Bank): void {
  const now = unixTime();
  const sales = bank.ofTypes(STradeType.PLAYER);
  buyFromPlayer(bank, sales);
  // Every second time, on average, one item of a computer player is sold.
  const ownSales = sales.filter(({ owner }) => isTrader(owner));
  const sold = ownSales[randomBelow(ownSales.length * 2)];
  if (sold) bank.remove(sold);
  fillSales(bank);
  const { auctions } = bank;
  const lot = auctions[randomBelow(auctions.length)];
  if (lot && lot.time > now) bidForTown(bank, lot, pickTrader());
}

/** Buys the first item of a player that is cheap enough. */
function buyFromPlayer(bank: Bank, sales: readonly Listing[]): void {
  for (const sale of sales) {
    const { owner, price, entry, count, putaway_time } = sale;
    const seller = bank.game.roles.find(owner);
    if (!seller || unixTime() - putaway_time < LEAST_SECONDS) continue;
    const usualPrice = (waresById.get(entry)?.usual ?? 0) * count;
    if (price > usualPrice || seller.townPaid + price > DAILY_PAYMENT) continue;
    seller.townPaid += price;
    completeSale(bank, sale);
    return;
  }
}
