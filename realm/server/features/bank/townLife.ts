import { STradeType } from '../../../../src/features/trade/bank/TradeRecord';
import { wares } from '../../../content/features/bank';
import { rowOf } from '../../base/bag';
import { unixTime } from '../../base/clock';
import { bidForTown } from './auctions';
import type { Bank } from './Bank';
import { renew, settle, wareOf } from './sales';

/** Numbers of the people who trade without being seen. */
const [FIRST_PERSON, PEOPLE] = [400_001, 40];
const OFFERS = 36;
const HOUR = 3600;
/** How dear a thing may be for the town, against its usual price; and how long it is looked at before. */
const [FAIR, LOOKED_AT] = [1.3, 15];
/** Ingots that it has for one player's things in a day. */
const PURSE = 500;

const chance = (most: number): number => Math.floor(Math.random() * most);
const somebody = (): number => FIRST_PERSON + chance(PEOPLE);

/** Somebody of the town puts something up for sale, at about its usual price. */
export function offer(bank: Bank): void {
  const { item: entry, usual, least } = wares[chance(wares.length)];
  const isPile = Number(rowOf(entry)?.pageLanguage ?? 1) > 1;
  const count = isPile ? [1, 5, 10, 20, 50][chance(5)] : 1;
  const each = Math.max(Math.round(usual * (0.8 + Math.random() * 0.5)), least);
  const { PLAYER: type } = STradeType;
  bank.add(
    { type, entry, count, price: each * count, owner: somebody() },
    (2 + chance(20)) * HOUR + chance(HOUR),
  );
}

export function stock(bank: Bank, offers = OFFERS): void {
  while (bank.of(STradeType.PLAYER).length < offers) offer(bank);
}

const isTown = (owner: number) => owner >= FIRST_PERSON && owner < FIRST_PERSON + PEOPLE;

/** What nobody has bought in time the town takes back; players sell on until they do. */
export function endOffers(bank: Bank): void {
  const now = unixTime();
  for (const sale of bank.of(STradeType.PLAYER).filter(({ time }) => time <= now))
    if (isTown(sale.owner)) bank.remove(sale);
    else renew(bank, sale);
  stock(bank);
}

/** What the town does now and then: it buys from players what isn't too dear, trades among itself, and bids. */
export function trade(bank: Bank): void {
  const now = unixTime();
  const sales = bank.of(STradeType.PLAYER);
  for (const sale of sales) {
    const { owner, price, entry, count, putaway_time: since } = sale;
    const seller = bank.game.roles.find(owner);
    const isFair = price <= (wareOf.get(entry)?.usual ?? 0) * count * FAIR;
    if (!seller || now - since < LOOKED_AT || !isFair || seller.townPaid + price > PURSE) continue;
    seller.townPaid += price;
    settle(bank, sale);
    break;
  }
  const own = sales.filter(({ owner }) => isTown(owner));
  const sold = own[chance(own.length * 2)];
  if (sold) bank.remove(sold);
  stock(bank);
  const { auctions } = bank;
  const lot = auctions[chance(auctions.length)];
  if (lot && lot.time > now) bidForTown(bank, lot, somebody());
}
