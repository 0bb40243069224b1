import { STradeType } from '../../../../src/features/trade/bank/TradeRecord';
import { bankLots, worldLots } from '../../../content/features/bank';
import { SPOILS_SHARE } from '../../../content/features/siege';
import type { Amount } from '../../../content/tables/rows';
import { unixTime } from '../../base/clock';
import type { Role } from '../../base/records';
import { say } from '../../base/say';
import type { Bank, Listing } from './Bank';
import { BuyError } from './sales';

/** Number of auctions for everybody that are always open. */
const OPEN_AUCTIONS = 6;
/** Seconds until the first auction ends after the server has started. */
const FIRST_END = 180;
/** Seconds between the ends of two auctions. */
const END_EVERY = 150;
/** Computer players stop bidding at this share of the price for which the lot can be bought at once. */
const TOWN_LIMIT = 0.8;

/** The least raise of a bid. It depends only on the item, not on the count: the client has one raise for each item. */
const leastRaiseOf = ({ entry }: Listing): number =>
  bankLots.findLast(({ item }) => item === entry)?.raise ?? 1;

/** The least bid that is accepted now. */
const leastBidOf = (lot: Listing): number => (lot.bidding > 0 ? lot.bidding + leastRaiseOf(lot) : lot.price);

/** Puts an item up for auction. Items without a row in the table of lots are ignored. */
export function addAuction(
  bank: Bank,
  [item, count]: Amount,
  seconds: number,
  fields: Pick<Listing, 'type' | 'sharedBy'> & Partial<Listing>,
): void {
  const lot = bankLots.find((one) => one.item === item && one.count === count);
  if (lot) bank.add({ entry: item, count, price: lot.base, maxPrice: lot.most, ...fields }, seconds);
}

/** Keeps `OPEN_AUCTIONS` auctions for everybody open, each with another item. */
export function fillAuctions(bank: Bank): void {
  const open = bank.ofTypes(STradeType.WORLD);
  const missing = Math.max(OPEN_AUCTIONS - open.length, 0);
  const lots = worldLots.filter(([item]) => !open.some(({ entry }) => entry === item)).slice(0, missing);
  const lastEnd = Math.max(unixTime() + FIRST_END - END_EVERY, ...open.map(({ time }) => time));
  for (const [i, lot] of lots.entries()) {
    const endsAt = lastEnd + END_EVERY * (i + 1);
    addAuction(bank, lot, endsAt - unixTime(), { type: STradeType.WORLD });
  }
}

/** A player bids, or pays the highest price and gets the lot at once. Returns 0 or a `BuyError`. */
export function bid(bank: Bank, role: Role, lot: Listing, price: number): number {
  if (lot.time <= unixTime()) return BuyError.Gone;
  // The next bid can be higher than the price for which the lot can be bought at once.
  const buysAtOnce = lot.maxPrice > 0 && price >= lot.maxPrice;
  if (!buysAtOnce && (price !== leastBidOf(lot) || lot.bidder === role.id)) return BuyError.Changed;
  const cost = buysAtOnce ? lot.maxPrice : price;
  if (role.ingot < cost) return BuyError.Poor;
  bank.addIngots(role, -cost);
  returnLastBid(bank, lot);
  if (buysAtOnce) endAuction(bank, lot, role, cost);
  else setHighestBid(bank, lot, role.id, cost);
  bank.tellChanges();
  return 0;
}

/** Lets a computer player bid, unless he is the highest bidder or the price is near the highest one. */
export function bidForTown(bank: Bank, lot: Listing, bidderId: number): void {
  const price = leastBidOf(lot);
  const isTooHigh = lot.maxPrice > 0 && price >= lot.maxPrice * TOWN_LIMIT;
  if (lot.bidder === bidderId || isTooHigh) return;
  returnLastBid(bank, lot);
  setHighestBid(bank, lot, bidderId, price);
}

/** Ends the auctions whose time is up. */
export function endAuctions(bank: Bank): void {
  const now = unixTime();
  for (const lot of bank.auctions) {
    if (lot.time <= now) endAuction(bank, lot, bank.game.roles.find(lot.bidder), lot.bidding);
  }
}

function setHighestBid(bank: Bank, lot: Listing, bidder: number, bidding: number): void {
  lot.bidder = bidder;
  lot.bidding = bidding;
  lot.bidders = [...new Set([...lot.bidders, bidder])];
  bank.markChanged(lot);
}

/** Gives the highest bidder his money back. Nothing happens when he is a computer player. */
function returnLastBid(bank: Bank, { bidder, bidding }: Listing): void {
  const lastBidder = bank.game.roles.find(bidder);
  if (lastBidder) bank.addIngots(lastBidder, bidding);
}

/** Removes an auction, shares its proceeds, and sends the lot to the winner. `winner` is `undefined` for computer players. */
function endAuction(bank: Bank, lot: Listing, winner: Role | undefined, price: number): void {
  bank.remove(lot);
  if (lot.sharedBy && price > 0) shareProceeds(bank, lot, lot.sharedBy, price);
  if (!winner) return;
  bank.recordTrade(winner, 'bought', lot, price);
  const body = `恭喜您以${price}元宝拍得##thing${lot.entry}##（${lot.count}件），请及时领取。`;
  bank.sendLetter(winner, { title: '竞拍成功', body, items: [[lot.entry, lot.count]] });
  const client = bank.game.clientOf(winner.id);
  if (client) say(client, '已购得，请到邮件领取');
}

/** Sends the players of a guild their part of the proceeds. Computer players in the guild get a part, too. */
function shareProceeds(bank: Bank, { entry }: Listing, guildId: number, price: number): void {
  const players = bank.game.roles.all.filter(({ guild }) => guild?.id === guildId);
  const memberCount = players[0]?.guild?.members.length ?? 1;
  const ingots = Math.ceil((price * SPOILS_SHARE) / 10_000 / memberCount);
  const body = `##thing${entry}##已拍出，这是您的一份所得。`;
  for (const role of players) bank.sendLetter(role, { title: '攻城分红', body, ingots });
}
