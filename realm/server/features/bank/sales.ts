import { STradeType } from '../../../../src/features/trade/bank/TradeRecord';
import { bankRules, wares } from '../../../content/features/bank';
import { give, giveItem, itemById, take } from '../../base/bag';
import type { Client } from '../../base/Client';
import { unixTime } from '../../base/clock';
import { Container, type Role } from '../../base/records';
import type { Bank, Listing } from './Bank';

const SALE_LASTS = 24 * 3600;
const MOST_PRICE = 1_000_000;

export enum BuyError {
  Gone = 1,
  Poor = 2,
  Full = 3,
  Changed = 4,
  Own = 5,
}

export const wareOf = new Map(wares.map((ware) => [ware.item, ware]));

/** Puts something of a player's pack up for sale. */
export function sell(bank: Bank, client: Client, role: Role, [id, count, price]: readonly number[]): number {
  const item = itemById(role, id);
  if (item?.container !== Container.Pack || count < 1 || count > item.num) return 1;
  const ware = wareOf.get(item.configId);
  if (!ware || item.bind) return 2;
  if (role.sales.length >= bankRules.mostSales) return 3;
  if (price < ware.least * count || price > MOST_PRICE * count) return 4;
  const { configId: entry, merged: fuse_str = '' } = item;
  const sold = { ...item, num: count };
  take(client, item, count);
  const { PLAYER: type } = STradeType;
  const about = { type, entry, count, price, strengthen: 0, fuse_str, owner: role.id, item: sold };
  role.sales.push(bank.add(about, SALE_LASTS));
  bank.tell();
  return 0;
}

/** Leaves something for sale as long again. */
export function renew(bank: Bank, sale: Listing): void {
  sale.time = unixTime() + SALE_LASTS;
  bank.change(sale);
}

/** Ends a sale: its owner gets the money, less what the bank keeps. */
export function settle(bank: Bank, sale: Listing): void {
  bank.remove(sale);
  const seller = bank.game.roles.find(sale.owner);
  if (!seller) return;
  seller.sales = seller.sales.filter(({ id }) => id !== sale.id);
  bank.record(seller, 'sold', sale, sale.price);
  const tax = Math.ceil((sale.price * bankRules.tax) / 100);
  const body = `您上架的##thing${sale.entry}##（${sale.count}件）已售出。\n\n成交价${sale.price}元宝，手续费${tax}元宝。`;
  bank.write(seller, { title: '物品售出', body, ingots: sale.price - tax });
}

/** Buys what somebody sells, at its price. */
export function buy(bank: Bank, client: Client, role: Role, sale: Listing, price: number): number {
  if (sale.owner === role.id) return BuyError.Own;
  if (sale.time <= unixTime()) return BuyError.Gone;
  if (price !== sale.price) return BuyError.Changed;
  if (role.ingot < price) return BuyError.Poor;
  if (!hand(client, sale)) return BuyError.Full;
  bank.credit(role, -price);
  bank.record(role, 'bought', sale, price);
  settle(bank, sale);
  bank.tell();
  return 0;
}

/** Gives a player back what he sells; it waits while he has no room for it. */
export function withdraw(bank: Bank, client: Client, role: Role, id: number): number {
  const sale = role.sales.find((one) => one.id === id);
  if (!sale) return BuyError.Gone;
  if (!hand(client, sale)) return BuyError.Full;
  role.sales.splice(role.sales.indexOf(sale), 1);
  bank.remove(sale);
  bank.tell();
  return 0;
}

/** Lays what was for sale into a player's pack; false when there is no room for it. */
const hand = (client: Client, { item, entry, count }: Listing): boolean =>
  item ? giveItem(client, item) : give(client, entry, count);
