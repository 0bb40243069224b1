import { STradeType } from '../../../../src/features/trade/bank/TradeRecord';
import { bankLots, type Lot, worldLots } from '../../../content/features/bank';
import { SPOILS_SHARE } from '../../../content/features/siege';
import type { Amount } from '../../../content/tables/rows';
import { unixTime } from '../../base/clock';
import type { Role } from '../../base/records';
import { say } from '../../base/say';
import type { Bank, Listing } from './Bank';
import { BuyError } from './sales';

const AT_ONCE = 6;
/** Auctions end one after the other, the first soon after the realm has begun. */
const [FIRST, APART] = [180, 150];

const lotOf = ([item, count]: Amount): Lot | undefined =>
  bankLots.find((lot) => lot.item === item && lot.count === count);

/** Clients know one raise for each thing, whatever its number. */
const raiseOf = ({ entry }: Listing): number => bankLots.findLast(({ item }) => item === entry)?.raise ?? 1;

/** Puts something up for auction: for a guild, or for everybody. */
export function auction(
  bank: Bank,
  amount: Amount,
  lasts: number,
  whose: Pick<Listing, 'type' | 'sharedBy'> & Partial<Listing>,
): void {
  const lot = lotOf(amount);
  if (!lot) return;
  const { item: entry, count, base: price, most: maxPrice } = lot;
  bank.add({ entry, count, price, maxPrice, ...whose }, lasts);
}

/** Keeps some of the world's auctions open, each of another thing. */
export function fillAuctions(bank: Bank): void {
  const open = bank.of(STradeType.WORLD);
  const free = worldLots.filter(([item]) => !open.some(({ entry }) => entry === item));
  const last = Math.max(unixTime() + FIRST - APART, ...open.map(({ time }) => time));
  for (const [i, lot] of free.slice(0, Math.max(AT_ONCE - open.length, 0)).entries())
    auction(bank, lot, last - unixTime() + APART * (i + 1), { type: STradeType.WORLD });
}

/** Whoever led before gets his money back. */
function payBack(bank: Bank, { bidder, bidding }: Listing): void {
  const before = bank.game.roles.find(bidder);
  if (before) bank.credit(before, bidding);
}

/** The members of the guild that has taken the city divide a part of what its spoils have brought. */
function share(bank: Bank, { entry, sharedBy = 0 }: Listing, price: number): void {
  const members = bank.game.roles.all.filter(({ guild }) => sharedBy > 0 && guild?.id === sharedBy);
  const ingots = Math.ceil((price * SPOILS_SHARE) / 10_000 / (members[0]?.guild?.members.length ?? 1));
  for (const role of price > 0 ? members : [])
    bank.write(role, { title: '攻城分红', body: `##thing${entry}##已拍出，这是您的一份所得。`, ingots });
}

/** Ends an auction; the thing comes to the winner by letter. */
function award(bank: Bank, lot: Listing, winner: Role | undefined, price: number): void {
  bank.remove(lot);
  share(bank, lot, price);
  if (!winner) return;
  bank.record(winner, 'bought', lot, price);
  const body = `恭喜您以${price}元宝拍得##thing${lot.entry}##（${lot.count}件），请及时领取。`;
  bank.write(winner, { title: '竞拍成功', body, items: [[lot.entry, lot.count]] });
  const client = bank.game.clientOf(winner.id);
  if (client) say(client, '已购得，请到邮件领取');
}

/** A player bids, or pays the price that ends it; each bid must raise the one before by what the table says. */
export function bid(bank: Bank, role: Role, lot: Listing, price: number): number {
  const { bidding, maxPrice, bidder, time } = lot;
  if (time <= unixTime()) return BuyError.Gone;
  const isSold = maxPrice > 0 && price === maxPrice;
  const least = bidding > 0 ? bidding + raiseOf(lot) : lot.price;
  if (!isSold && (price !== least || bidder === role.id)) return BuyError.Changed;
  if (role.ingot < price) return BuyError.Poor;
  bank.credit(role, -price);
  payBack(bank, lot);
  if (isSold) award(bank, lot, role, price);
  else lead(bank, lot, role.id, price);
  bank.tell();
  return 0;
}

function lead(bank: Bank, lot: Listing, bidder: number, bidding: number): void {
  Object.assign(lot, { bidder, bidding, bidders: [...new Set([...lot.bidders, bidder])] });
  bank.change(lot);
}

/** Somebody of the town bids; he stops where buying at once would be cheaper. */
export function bidForTown(bank: Bank, lot: Listing, who: number): void {
  const price = lot.bidding > 0 ? lot.bidding + raiseOf(lot) : lot.price;
  if (lot.bidder === who || (lot.maxPrice > 0 && price >= lot.maxPrice * 0.8)) return;
  payBack(bank, lot);
  lead(bank, lot, who, price);
}

export function endAuctions(bank: Bank): void {
  const now = unixTime();
  for (const lot of bank.auctions)
    if (lot.time <= now) award(bank, lot, bank.game.roles.find(lot.bidder), lot.bidding);
}
