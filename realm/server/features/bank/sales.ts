import { STradeType } from '../../../../src/features/trade/bank/TradeRecord';
import { bankRules, wares } from '../../../content/features/bank';
import { give, giveItem, itemById, take } from '../../base/bag';
import type { Client } from '../../base/Client';
import { unixTime } from '../../base/clock';
import { Container, type Role } from '../../base/records';
import type { Bank, Listing } from './Bank';

/** Seconds for which an item is offered, before the offer is renewed. */
const SALE_SECONDS = 24 * 3600;
/** Greatest price of one piece, in ingots. */
const MOST_PRICE = 1_000_000;

/** Answers to a request to buy, to bid, or to take an item back. 0 stands for success. */
export enum BuyError {
  Gone = 1,
  /** Not enough ingots. */
  Poor = 2,
  /** The bag is full. */
  Full = 3,
  /** The price has changed meanwhile. */
  Changed = 4,
  /** The item belongs to the player himself. */
  Own = 5,
}

/** Answers to a request to sell. */
const Sale = { done: 0, noItem: 1, notTradable: 2, tooManySales: 3, badPrice: 4 } as const;

/** The items that can be sold, with their prices, by item id. */
export const waresById = new Map(wares.map((ware) => [ware.item, ware]));

/** Puts `count` pieces of a player's item up for sale, for `price` together. Returns a code of `Sale`. */
export function sell(
  bank: Bank,
  client: Client,
  role: Role,
  { id, count, price }: { id: number; count: number; price: number },
): number {
  const item = itemById(role, id);
  if (item?.container !== Container.Pack || count < 1 || count > item.num) return Sale.noItem;
  const ware = waresById.get(item.configId);
  if (!ware || item.bind) return Sale.notTradable;
  if (role.sales.length >= bankRules.mostSales) return Sale.tooManySales;
  if (price < ware.least * count || price > MOST_PRICE * count) return Sale.badPrice;
  const soldItem = { ...item, num: count };
  take(client, item, count);
  const listing = bank.add(
    {
      type: STradeType.PLAYER,
      owner: role.id,
      entry: item.configId,
      count,
      price,
      fuse_str: item.merged ?? '',
      item: soldItem,
    },
    SALE_SECONDS,
  );
  role.sales.push(listing);
  bank.tellChanges();
  return Sale.done;
}

/** Offers an item for another `SALE_SECONDS`. */
export function renewSale(bank: Bank, sale: Listing): void {
  sale.time = unixTime() + SALE_SECONDS;
  bank.markChanged(sale);
}

/** Removes a sold item. A player who has sold it gets the price, without the bank's fee, in a letter. */
export function completeSale(bank: Bank, sale: Listing): void {
  bank.remove(sale);
  const seller = bank.game.roles.find(sale.owner);
  if (!seller) return;
  seller.sales = seller.sales.filter(({ id }) => id !== sale.id);
  bank.recordTrade(seller, 'sold', sale, sale.price);
  const fee = Math.ceil((sale.price * bankRules.tax) / 100);
  const body = `您上架的##thing${sale.entry}##（${sale.count}件）已售出。\n\n成交价${sale.price}元宝，手续费${fee}元宝。`;
  bank.sendLetter(seller, { title: '物品售出', body, ingots: sale.price - fee });
}

/** A player buys an item. `price` is the one that he has seen. Returns 0 or a `BuyError`. */
export function buy(bank: Bank, client: Client, role: Role, sale: Listing, price: number): number {
  if (sale.owner === role.id) return BuyError.Own;
  if (sale.time <= unixTime()) return BuyError.Gone;
  if (price !== sale.price) return BuyError.Changed;
  if (role.ingot < price) return BuyError.Poor;
  if (!handOver(client, sale)) return BuyError.Full;
  bank.addIngots(role, -price);
  bank.recordTrade(role, 'bought', sale, price);
  completeSale(bank, sale);
  bank.tellChanges();
  return 0;
}

/** Gives a player back an item that he is selling. Returns 0 or a `BuyError`. */
export function withdraw(bank: Bank, client: Client, role: Role, id: number): number {
  const sale = role.sales.find((one) => one.id === id);
  if (!sale) return BuyError.Gone;
  if (!handOver(client, sale)) return BuyError.Full;
  role.sales.splice(role.sales.indexOf(sale), 1);
  bank.remove(sale);
  bank.tellChanges();
  return 0;
}

/** Puts the item of a listing into a player's bag. Returns false when there is no room for it. */
const handOver = (client: Client, { item, entry, count }: Listing): boolean =>
  item ? giveItem(client, item) : give(client, entry, count);
